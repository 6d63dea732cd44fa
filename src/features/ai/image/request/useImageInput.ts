/*
 * Keeps what the user has entered for an image order and derives the `input` that is validated,
 * priced and sent. The family, the versions and the prompt are also handed to the picture picker,
 * which can bring them back through `bringBack`.
 */
import { useState } from "react";
import { useApp } from "../../../../frame/AppContext";
import { text } from "../../../../lib/text";
import { asRecord, type Values } from "../../../../lib/values";
import { getAccountScope } from "../../../../services/session/accountScope";
import type { PickedImage } from "../../shared/pickedImage";
import { usePicturePick } from "../../shared/usePicturePick";
import {
  AI_IMAGE_FAMILY_TYPES,
  getAiImageVariant,
  normalizeAiImageFamily,
  type AiImageFamilyId,
} from "./imageModels";
import { MAX_IMAGES, type AiImageInput } from "./imageRequest";

export type ImageInputForm = ReturnType<typeof useImageInput>;

/** The state of the order form. It remembers the chosen version of each family. */
export function useImageInput() {
  const [familyId, setFamilyId] = useState<AiImageFamilyId>(AI_IMAGE_FAMILY_TYPES.SMART);
  // Maps a family's id to the chosen version's id. A family without an entry gets its default when
  // the version is looked up.
  const [variantIds, setVariantIds] = useState<Values>({});
  const [prompt, setPrompt] = useState("");
  const [images, setImages] = useState<readonly PickedImage[]>([]);
  const { isPreparing, pickPictures } = usePicturePick({
    scope: getAccountScope(useApp().userInfo),
    form: "image",
    entered: { familyId, variantIds, prompt },
    bringBack(earlier) {
      // A prompt that is already in the form wins: then nothing is brought back, not even the
      // family.
      if (prompt) return;
      setFamilyId(normalizeAiImageFamily(earlier.familyId));
      setVariantIds(asRecord(earlier.variantIds));
      setPrompt(text(earlier.prompt));
    },
  });
  const selectedVariant = getAiImageVariant(familyId, variantIds[familyId]);
  const input: AiImageInput = { familyId, selectedVariant, prompt, images };
  return {
    input,
    familyId,
    setFamilyId,
    // Copies the other families' choices. After Nano Pro, choosing High for OpenAI keeps both, so
    // switching back to Nano shows Nano Pro again.
    setVariantId: (id: string) => setVariantIds({ ...variantIds, [familyId]: id }),
    setPrompt,
    setImages,
    /** Picked pictures are being prepared. */
    isPreparing,
    /** The picked pictures replace the earlier ones. */
    async pickImages(): Promise<void> {
      const picked = await pickPictures(MAX_IMAGES);
      // If nothing was picked, the earlier pictures stay.
      if (picked.length) setImages(picked);
    },
    // The family and the versions stay chosen for the next order.
    clear() {
      setPrompt("");
      setImages([]);
    },
  };
}
