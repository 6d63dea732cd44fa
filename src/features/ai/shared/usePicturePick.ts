import { useState } from "react";
import { deleteFileQuietly } from "../../../files/workingFiles";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { pickImages } from "../../../platform/pickers";
import { lightPicture } from "./lightPicture";
import { normalizePickedAsset, type PickedImage } from "./pickedImage";

/** Lets the person pick pictures for an AI order, and makes them light enough to be sent. */
export function usePicturePick() {
  const [preparing, setPreparing] = useState(0);
  const capture = useOwnerCapture();
  return {
    isPreparing: preparing > 0,
    /** None for who chose nothing or has left meanwhile. */
    async pickPictures(limit: number): Promise<PickedImage[]> {
      const isStillHere = capture();
      const files = await pickImages({ limit, quality: 1 });
      const picked = files.map(normalizePickedAsset).filter(({ uri }) => uri);
      setPreparing((count) => count + 1);
      const pictures: PickedImage[] = [];
      // One after another: a large photo takes much of a small phone's memory.
      for (const picture of picked.slice(0, limit)) {
        const light = await lightPicture(picture);
        if (light !== picture) await deleteFileQuietly(picture.uri);
        pictures.push(light);
      }
      setPreparing((count) => count - 1);
      return isStillHere() ? pictures : [];
    },
  };
}
