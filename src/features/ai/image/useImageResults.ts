/*
 * Saves and shares finished pictures, or puts one back into the order form. Each action first asks
 * the library to pin the picture, which gives its address on the phone, and then passes that on to
 * the media functions or the form. The actions share one runner, so they don't overlap, and their
 * errors become notices. Since the user can leave or change accounts during the waits, the hook
 * checks again before it shows anything or fills the form.
 */
import { withMediaFile } from "../../../files/mediaFile";
import { saveMediaToPhone, shareMediaFile } from "../../../files/mediaSaveShare";
import { mediaExtension } from "../../../files/mediaTypes";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { errorText } from "../../../lib/errors";
import { toNumber } from "../../../lib/numbers";
import { lightPicture } from "../shared/lightPicture";
import type { PickedImage } from "../shared/pickedImage";
import type { AiImageResultRecord } from "./orders/imageRecords";
import type { AiImageGeneration } from "./orders/useAiImageGeneration";

const download = ({ url }: AiImageResultRecord) => ({
  category: "ai-images",
  extension: mediaExtension(url, "jpg"),
});

export const saveAiImageResult = (image: AiImageResultRecord) =>
  withMediaFile(image, download(image), ({ uri, extension }) =>
    saveMediaToPhone(uri, `Sarvo_image.${extension}`),
  );

export const shareAiImageResult = (image: AiImageResultRecord) =>
  withMediaFile(image, download(image), ({ uri, mimeType }) => shareMediaFile(uri, mimeType));

/** The actions for a finished picture. One runs at a time. */
export function useImageResults(
  { library, busy, showNotice }: AiImageGeneration,
  onReuse: (picture: PickedImage) => void,
) {
  const [saving, runAlone] = useOneAtATime();
  const captureCurrent = useOwnerCapture();

  /** Waits for a running download, too. Returns null if the user has left, so that no dialog opens over the next screen. */
  async function withCopy(image: AiImageResultRecord): Promise<AiImageResultRecord | null> {
    // Has to be taken before the wait. Taken afterwards, it would describe whoever is there by
    // then, and the check would prove nothing.
    const isStillHere = captureCurrent();
    // A failed pin doesn't end the action: it goes on with the address that the record already
    // has, if any.
    const { localUri } = await library.pin(image).catch(() => image);
    return isStillHere() ? { ...image, localUri } : null;
  }

  function run(task: () => Promise<void>): void {
    // The error is caught inside the task, so the runner sees a task that has ended normally.
    void runAlone(() => task().catch((error) => showNotice(errorText(error, ""))));
  }

  return {
    saving,
    save: (image: AiImageResultRecord) =>
      run(async () => {
        const picture = await withCopy(image);
        if (!picture) return;
        const { saved, message } = await saveAiImageResult(picture);
        // Without a save, no success notice appears.
        if (saved) showNotice(message, "تم الحفظ.");
      }),
    share: (image: AiImageResultRecord) =>
      run(async () => {
        const picture = await withCopy(image);
        if (picture) await shareAiImageResult(picture);
      }),
    /** Puts the picture into the form, to edit it or to use it as an example. */
    reuse(image: AiImageResultRecord): void {
      if (busy) return;
      run(async () => {
        // Unlike saving and sharing, this can't go on without a copy, so a failed pin ends the
        // action with its own message.
        const { localUri, mimeType, width, height } = await library.pin(image).catch(() => {
          throw new Error("تعذر تجهيز الصورة المرجعية.");
        });
        if (!localUri) return;
        // A width or height of 0 becomes null, which stands for an unknown size.
        const picture = await lightPicture({
          uri: localUri,
          fileName: "reference.png",
          mimeType: mimeType ?? "image/png",
          width: toNumber(width) || null,
          height: toNumber(height) || null,
          fileSize: null,
        });
        // Pinning and shrinking take time. If the library no longer belongs to the current
        // account, the picture is dropped instead of landing in another account's form.
        if (library.isCurrent()) onReuse(picture);
      });
    },
  };
}
