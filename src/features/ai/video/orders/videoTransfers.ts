import { withMediaFile, type MediaFile } from "../../../../files/mediaFile";
import { saveMediaToPhone, shareMediaFile } from "../../../../files/mediaSaveShare";
import { firstText, text } from "../../../../lib/text";
import type { VideoOrdersOwner, VideoOrdersStore } from "./ordersState";
import { extractVideoUrl, type AiVideoOrderRecord } from "./videoRecords";

/** Saves videos to the phone and shares them, one at a time. */
export function createVideoTransfers(
  { showToast, runAlone }: VideoOrdersStore,
  { library }: Pick<VideoOrdersOwner, "library">,
) {
  /** A copy that is on its way serves here, too. */
  const withCopy = (order: AiVideoOrderRecord): Promise<AiVideoOrderRecord> =>
    library.pin({ ...order, url: extractVideoUrl(order) }).catch(() => order);

  return {
    saveActiveVideoToPhone: (order: AiVideoOrderRecord) =>
      runAlone(
        "downloading",
        async () => {
          const { saved, message } = await saveAiVideoResult(await withCopy(order));
          if (saved) showToast(message, "success");
        },
        "تعذر حفظ الفيديو. تحقق من الاتصال والمساحة المتاحة.",
      ),
    shareActiveVideo: (order: AiVideoOrderRecord) =>
      runAlone(
        "downloading",
        async () => void (await shareAiVideoResult(await withCopy(order))),
        "تعذر مشاركة الفيديو.",
      ),
  };
}

const saveAiVideoResult = (order: AiVideoOrderRecord) =>
  withVideoFile(order, ({ uri, extension }) =>
    saveMediaToPhone(uri, getSafeDownloadName(firstText(order.orderId, order.taskId), extension)),
  );

const shareAiVideoResult = (order: AiVideoOrderRecord) =>
  withVideoFile(order, ({ uri, mimeType }) => shareMediaFile(uri, mimeType));

function withVideoFile<T>(order: AiVideoOrderRecord, task: (file: MediaFile) => Promise<T>): Promise<T> {
  const video = { url: extractVideoUrl(order), localUri: text(order.localUri) };
  return withMediaFile(video, { category: "ai-videos", extension: "mp4" }, task);
}

export function getSafeDownloadName(orderId: string, extension: string): string {
  const name = orderId.replace(/[^A-Za-z0-9_-]/g, "").slice(0, 40);
  return `sarvo-ai-video-${name || Date.now()}.${extension}`;
}
