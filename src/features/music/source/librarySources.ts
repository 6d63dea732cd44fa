import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import type { LibrarySource, PhoneRecording } from "./musicSource";

/** How a request names the recording that an order uploaded. */
const ORIGINAL_UPLOAD = "original_upload";

/** A finished track for a new cover; null when it allows none. */
export function generatedMusicSource(order: MusicOrder, track: MusicTrack): LibrarySource | null {
  return track.canCover === true ? trackSource(order, track) : null;
}

/** A finished track for whatever it allows; null when that is nothing. */
export function ownedTrackSource(order: MusicOrder, track: MusicTrack): LibrarySource | null {
  const canCover = track.canCover === true;
  const canSeparate = track.canSeparate === true;
  const canConvertWav = track.canConvertWav === true;
  const source = trackSource(order, track);
  if (!source || !(canCover || canSeparate || canConvertWav)) return null;
  return { ...source, canCover, canSeparate, canConvertWav, sourceOperation: order.operation };
}

function trackSource(order: MusicOrder, track: MusicTrack): LibrarySource | null {
  const isThere = order.status === "completed" && !order.mediaExpired && order.orderId && track.id;
  if (!isThere) return null;
  return {
    kind: "generated",
    sourceOrderId: order.orderId,
    sourceAudioId: track.id,
    fileName: track.title || order.title,
    duration: track.duration || null,
  };
}

/** The recording that was uploaded for an order; null when it cannot serve again. */
export function originalUploadSource(order: MusicOrder): LibrarySource | null {
  if (!order.canReuseOriginalUpload || !order.orderId || order.mediaExpired) return null;
  return uploadSource({
    originalUploadId: order.originalUpload?.id ?? "",
    sourceOrderId: order.orderId,
    fileName: order.originalUploadName || order.title,
    duration: null,
  });
}

/** The phone's recording, once an order has brought it to the server. */
export const adoptedUpload = (
  { fileName, duration }: PhoneRecording,
  sourceOrderId: string,
  originalUploadId = "",
): LibrarySource => uploadSource({ originalUploadId, sourceOrderId, fileName, duration });

const uploadSource = (
  upload: Pick<LibrarySource, "originalUploadId" | "sourceOrderId" | "fileName" | "duration">,
): LibrarySource => ({
  ...upload,
  kind: "generated",
  originalUpload: true,
  sourceAudioId: ORIGINAL_UPLOAD,
  canCover: true,
  canSeparate: true,
  canConvertWav: false,
});

/** Whether the server has refused the recording over its rights since it was chosen. */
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
