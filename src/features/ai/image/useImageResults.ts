import { withMediaFile } from "../../../files/mediaFile";
import { saveMediaToPhone, shareMediaFile } from "../../../files/mediaSaveShare";
import { mediaExtension } from "../../../files/mediaTypes";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { errorText } from "../../../lib/errors";
import { toNumber } from "../../../lib/numbers";
import type { PickedImage } from "../shared/pickedImage";
import type { AiImageResultRecord } from "./orders/imageRecords";
import type { AiImageGeneration } from "./orders/useAiImageGeneration";

const download = ({ url }: AiImageResultRecord) => ({
  category: "ai-images",
  extension: mediaExtension(url, "jpg"),
});

const saveAiImageResult = (image: AiImageResultRecord) =>
  withMediaFile(image, download(image), ({ uri, extension }) =>
    saveMediaToPhone(uri, `Sarvo_image.${extension}`),
  );

const shareAiImageResult = (image: AiImageResultRecord) =>
  withMediaFile(image, download(image), ({ uri, mimeType }) => shareMediaFile(uri, mimeType));

/** What can be done with a finished picture, one thing at a time. */
export function useImageResults(
  { library, busy, showNotice }: AiImageGeneration,
  onReuse: (picture: PickedImage) => void,
) {
  const [saving, runAlone] = useOneAtATime();

  /** A copy that is on its way serves here, too. */
  const withCopy = (image: AiImageResultRecord) =>
    library.pin(image).then(
      ({ localUri }) => ({ ...image, localUri }),
      () => image,
    );

  function run(task: () => Promise<void>): void {
    void runAlone(() => task().catch((error) => showNotice(errorText(error, ""))));
  }

  return {
    saving,
    save: (image: AiImageResultRecord) =>
      run(async () => {
        const { saved, message } = await saveAiImageResult(await withCopy(image));
        if (saved) showNotice(message, "تم الحفظ.");
      }),
    share: (image: AiImageResultRecord) =>
      run(async () => {
        await shareAiImageResult(await withCopy(image));
      }),
    /** The picture is to be changed, or taken as an example. */
    reuse(image: AiImageResultRecord): void {
      if (busy) return;
      run(async () => {
        const { localUri, mimeType, width, height } = await library.pin(image).catch(() => {
          throw new Error("تعذر تجهيز الصورة المرجعية.");
        });
        if (!library.isCurrent() || !localUri) return;
        onReuse({
          uri: localUri,
          // The name tells one order from a like one.
          fileName: `reference_${image.id.replace(/[^\w-]+/g, "_")}.png`,
          mimeType: mimeType ?? "image/png",
          width: toNumber(width) || null,
          height: toNumber(height) || null,
          fileSize: null,
        });
      });
    },
  };
}
