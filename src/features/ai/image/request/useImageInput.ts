import { useState } from "react";
import type { PickedImage } from "../../shared/pickedImage";
import { AI_IMAGE_FAMILY_TYPES, getAiImageVariant, type AiImageFamilyId } from "./imageModels";
import type { AiImageInput } from "./imageRequest";

export type ImageInputForm = ReturnType<typeof useImageInput>;

/** What the person enters. Each family keeps the version that was chosen for it. */
export function useImageInput() {
  const [familyId, setFamilyId] = useState<AiImageFamilyId>(AI_IMAGE_FAMILY_TYPES.SMART);
  const [variantIds, setVariantIds] = useState<Partial<Record<AiImageFamilyId, string>>>({});
  const [prompt, setPrompt] = useState("");
  const [images, setImages] = useState<readonly PickedImage[]>([]);
  const selectedVariant = getAiImageVariant(familyId, variantIds[familyId]);
  const input: AiImageInput = { familyId, selectedVariant, prompt, images };
  return {
    input,
    familyId,
    setFamilyId,
    setVariantId: (id: string) => setVariantIds({ ...variantIds, [familyId]: id }),
    setPrompt,
    setImages,
    clear() {
      setPrompt("");
      setImages([]);
    },
  };
}
