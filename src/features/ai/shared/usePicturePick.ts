import { useState } from "react";
import { deleteFileQuietly } from "../../../files/workingFiles";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { createSerialQueue } from "../../../lib/serialQueue";
import { pickImages } from "../../../platform/pickers";
import { lightPicture } from "./lightPicture";
import { normalizePickedAsset, type PickedImage } from "./pickedImage";
import { useGalleryDraft, type EnteredForm } from "./useGalleryDraft";

/** Lets the user pick pictures for an AI order, and makes them small enough to be sent. */
export function usePicturePick(form: EnteredForm) {
  const [preparing, setPreparing] = useState(0);
  // One at a time, as a large photo needs much memory, and pictures must arrive in the order in which they were picked.
  const [inTurn] = useState(createSerialQueue);
  const capture = useOwnerCapture();
  const inGallery = useGalleryDraft(form);
  return {
    isPreparing: preparing > 0,
    /** Returns an empty list if the user picked nothing or has left the screen. */
    async pickPictures(limit: number): Promise<PickedImage[]> {
      const isStillHere = capture();
      const files = await inGallery(() => pickImages({ limit, quality: 1 }));
      // Android reports a negative width for a file that it can't read as a picture.
      if (files.some(({ width = 0 }) => width < 0)) throw new Error("تعذرت قراءة الصورة. اختر صورة أخرى.");
      const picked = files.map(normalizePickedAsset).filter(({ uri }) => uri);
      setPreparing((count) => count + 1);
      const pictures = await inTurn(() => makeAllLight(picked.slice(0, limit)));
      setPreparing((count) => count - 1);
      return isStillHere() ? pictures : [];
    },
  };
}

async function makeAllLight(picked: readonly PickedImage[]): Promise<PickedImage[]> {
  const pictures: PickedImage[] = [];
  for (const picture of picked) {
    const light = await lightPicture(picture);
    if (light !== picture) await deleteFileQuietly(picture.uri);
    pictures.push(light);
  }
  return pictures;
}
