import type { MusicOperation } from "../replies/musicOrders";
import type { PickedAudio } from "../replies/readReply";

/** A file from the phone, as a working copy. */
export interface PhoneRecording extends PickedAudio {
  kind?: undefined;
  /** Seconds, measured on the phone. */
  duration: number;
}

/** A finished track or an earlier upload, which the server already has. */
export interface LibrarySource {
  kind: "generated";
  sourceOrderId: string;
  /** The track; "original_upload" for an earlier upload. */
  sourceAudioId: string;
  fileName: string;
  /** Bytes of a recording that this phone has uploaded. Picked again, it is recognised by its name and size. */
  fileSize?: number;
  duration: number | null;
  originalUpload?: boolean;
  originalUploadId?: string;
  canCover?: boolean;
  canSeparate?: boolean;
  canConvertWav?: boolean;
  /** The operation that made the track. */
  sourceOperation?: MusicOperation;
}

export type MusicSourceAudio = PhoneRecording | LibrarySource;

/** Returns the fields with which requests name their source. */
export function musicSourcePayload(audio: MusicSourceAudio | null) {
  if (audio?.kind === "generated") {
    return { sourceOrderId: audio.sourceOrderId, sourceAudioId: audio.sourceAudioId };
  }
  return { fileName: audio?.fileName, mimeType: audio?.mimeType, fileSize: audio?.fileSize || 0 };
}
