import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import type { LibrarySource, PhoneRecording } from "./musicSource";

/** The track id that requests use for the recording that was uploaded for an order. */
const ORIGINAL_UPLOAD = "original_upload";

/** Returns a finished track as the source of a cover, or null if that isn't allowed. */
export function generatedMusicSource(order: MusicOrder, track: MusicTrack): LibrarySource | null {
  return track.canCover === true ? trackSource(order, track) : null;
}

/** Returns a finished track as the source of any operation, or null if none is allowed. */
export function ownedTrackSource(order: MusicOrder, track: MusicTrack): LibrarySource | null {
  const canCover = track.canCover === true;
  const canSeparate = track.canSeparate === true;
  const canConvertWav = track.canConvertWav === true;
  const source = trackSource(order, track);
  if (!source || !(canCover || canSeparate || canConvertWav)) return null;
  return { ...source, canCover, canSeparate, canConvertWav, sourceOperation: order.operation };
}

function trackSource(order: MusicOrder, track: MusicTrack): LibrarySource | null {
  const isAvailable = order.status === "completed" && !order.mediaExpired && order.orderId && track.id;
  if (!isAvailable) return null;
  return {
    kind: "generated",
    sourceOrderId: order.orderId,
    sourceAudioId: track.id,
    fileName: track.title || order.title,
    duration: track.duration || null,
  };
}

/** Returns the recording that was uploaded for an order, or null if it can't be used again. */
export function originalUploadSource(order: MusicOrder): LibrarySource | null {
  if (!order.canReuseOriginalUpload || !order.orderId || order.mediaExpired) return null;
  return uploadSource({
    originalUploadId: order.originalUpload?.id ?? "",
    sourceOrderId: order.orderId,
    fileName: order.originalUploadName || order.title,
    duration: null,
  });
}

/** Returns the server's copy of a recording of the phone, after it was uploaded for an order. */
export const adoptedUpload = (
  { fileName, fileSize, duration }: PhoneRecording,
  sourceOrderId: string,
  originalUploadId = "",
): LibrarySource => uploadSource({ originalUploadId, sourceOrderId, fileName, fileSize, duration });

const uploadSource = (
  upload: Pick<LibrarySource, "originalUploadId" | "sourceOrderId" | "fileName" | "fileSize" | "duration">,
): LibrarySource => ({
  ...upload,
  kind: "generated",
  originalUpload: true,
  sourceAudioId: ORIGINAL_UPLOAD,
  canCover: true,
  canSeparate: true,
  canConvertWav: false,
});

/** True if the server has refused the recording because of its copyright. */
export function isRecordingRefused(
  audio: Pick<LibrarySource, "originalUpload" | "originalUploadId" | "sourceOrderId">,
  history: readonly MusicOrder[],
): boolean {
  const { originalUpload, originalUploadId, sourceOrderId } = audio;
  if (!originalUpload) return false;
  return history.some(
    ({ failureCode, orderId, rejectedSourceOrderId, rejectedOriginalUploadId }) =>
      failureCode === "413" &&
      (orderId === sourceOrderId ||
        rejectedSourceOrderId === sourceOrderId ||
        (Boolean(originalUploadId) && rejectedOriginalUploadId === originalUploadId)),
  );
}
