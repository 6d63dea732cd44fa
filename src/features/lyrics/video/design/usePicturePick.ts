/*
 * Takes a picture from the picker through the checks to the form. The file is checked first, then
 * the renderer must be able to encode it, and its measured size goes into the patch. One pick runs
 * at a time, and a failure ends as a text in `error`.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { deleteFileQuietly } from "../../../../files/workingFiles";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../../frame/useOwnerCapture";
import { errorText } from "../../../../lib/errors";
import { pickImages } from "../../../../platform/pickers";
import { previewLyricImageAsync } from "../renderer";
import type { LyricVideoOptions } from "../videoOptions";
import { assertUsablePicture } from "./pictureRules";

type Picture = Pick<LyricVideoOptions, "imageUri" | "imageWidth" | "imageHeight">;

/** Lets the user pick the video's picture, and deletes the file of the previous one. */
export function usePicturePick(
  pictureUri: string,
  onPicked: (picture: Picture) => void,
  onBusy: (isBusy: boolean) => void,
) {
  const [error, setError] = useState("");
  const [isPicking, runAlone] = useOneAtATime();
  const capture = useOwnerCapture();

  const reportBusy = useEffectEvent(onBusy);
  useEffect(() => {
    if (!isPicking) return undefined;
    reportBusy(true);
    // Also runs if the form is closed first. Otherwise the caller would wait for the pick forever.
    return () => reportBusy(false);
  }, [isPicking]);

  async function pick(isHere: () => boolean): Promise<void> {
    // Closing the picker without a choice leaves the form as it is, without an error.
    const [picked] = await pickImages({ limit: 1, quality: 1 });
    if (!picked?.uri) return;
    assertUsablePicture(picked);
    const { canEncode, width, height } = await previewLyricImageAsync(picked.uri);
    if (!canEncode) throw new Error("جهازك لا يدعم ترميز هذه الصورة. لم يتم تنفيذ طلب مدفوع.");
    // The owner may have gone during the awaits; its form must not be changed then.
    if (!isHere()) return;
    onPicked({ imageUri: picked.uri, imageWidth: width, imageHeight: height });
    // The old file goes after the form has the new address. Picking the same file again must not
    // delete it.
    if (pictureUri !== picked.uri) await deleteFileQuietly(pictureUri);
  }

  return {
    error,
    isPicking,
    pickImage: () =>
      runAlone(async () => {
        // Captured before the first await, so it stands for the owner who started the pick.
        const isHere = capture();
        setError("");
        await pick(isHere).catch((failure) => {
          if (isHere()) setError(errorText(failure, "تعذر اختيار الصورة. جرّب صورة أخرى."));
        });
      }),
  };
}
