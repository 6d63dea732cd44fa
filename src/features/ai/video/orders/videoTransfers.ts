/*
 * Turns a finished order into a file for the phone's gallery or share sheet. Both actions run
 * under the same `runAlone` key and first pass through `withCopy`, which pins the order in the
 * library and ends the action if the session captured at the start is over. The order then goes to
 * `withVideoFile`, which hands its link and local path to `withMediaFile` and runs the save or
 * share step on the resulting file.
 */
import { withMediaFile, type MediaFile } from "../../../../files/mediaFile";
import { saveMediaToPhone, shareMediaFile } from "../../../../files/mediaSaveShare";
import { firstText, text } from "../../../../lib/text";
import type { VideoOrdersOwner, VideoOrdersStore } from "./ordersState";
import { extractVideoUrl, type AiVideoOrderRecord } from "./videoRecords";

/** Saves videos to the phone and shares them, one at a time. */
export function createVideoTransfers(
  { capture, showToast, runAlone }: VideoOrdersStore,
  { library }: Pick<VideoOrdersOwner, "library">,
) {
  /** Waits for a running download, too. Returns null if the user has left, so that no dialog opens over the next screen. */
  async function withCopy(order: AiVideoOrderRecord): Promise<AiVideoOrderRecord | null> {
    // Taken before the first await; captured after the download, it would describe the screen the
    // user has moved to, and the check below would mean nothing.
    const isStillHere = capture();
    // A failed pin doesn't end the action: the order goes on as it came, and `withVideoFile` works
    // from its link and `localUri`.
    const copied = await library.pin({ ...order, url: extractVideoUrl(order) }).catch(() => order);
    return isStillHere() ? copied : null;
  }

  return {
    saveActiveVideoToPhone: (order: AiVideoOrderRecord) =>
      runAlone(
        "downloading",
        async () => {
          const video = await withCopy(order);
          if (!video) return;
          const { saved, message } = await saveAiVideoResult(video);
          if (saved) showToast(message, "success");
        },
        "تعذر حفظ الفيديو. تحقق من الاتصال والمساحة المتاحة.",
      ),
    shareActiveVideo: (order: AiVideoOrderRecord) =>
      runAlone(
        "downloading",
        async () => {
          const video = await withCopy(order);
          if (video) await shareAiVideoResult(video);
        },
        "تعذر مشاركة الفيديو.",
      ),
  };
}

/**
 * `orderId` is offered before `taskId` for the file name, so a video whose order has only a task
 * still gets a recognisable name.
 */
export const saveAiVideoResult = (order: AiVideoOrderRecord) =>
  withVideoFile(order, ({ uri, extension }) =>
    saveMediaToPhone(uri, getSafeDownloadName(firstText(order.orderId, order.taskId), extension)),
  );

export const shareAiVideoResult = (order: AiVideoOrderRecord) =>
  withVideoFile(order, ({ uri, mimeType }) => shareMediaFile(uri, mimeType));

function withVideoFile<T>(order: AiVideoOrderRecord, task: (file: MediaFile) => Promise<T>): Promise<T> {
  // The link is worked out again from the order, because after a failed pin the order lacks the
  // `url` that `withCopy` adds for the library.
  const video = { url: extractVideoUrl(order), localUri: text(order.localUri) };
  return withMediaFile(video, { category: "ai-videos", extension: "mp4" }, task);
}

export function getSafeDownloadName(orderId: string, extension: string): string {
  // Keeps only characters that can't form a path or a second extension: "ab/12.x" becomes "ab12x".
  // Longer ids are cut to 40 characters.
  const name = orderId.replace(/[^A-Za-z0-9_-]/g, "").slice(0, 40);
  // An id with nothing left after the filter, such as one in Arabic letters, is replaced by the
  // current time in milliseconds, so the name never ends in a bare hyphen.
  return `sarvo-ai-video-${name || Date.now()}.${extension}`;
}
