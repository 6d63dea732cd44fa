import { describePicture, type PickedImage } from "../../shared/pickedImage";
import { AI_IMAGE_FAMILY_TYPES, normalizeAiImageFamily, type AiImageVariant } from "./imageModels";

/** What the person has entered. */
export interface AiImageInput {
  familyId: string;
  /** Null for a family without versions. */
  selectedVariant: AiImageVariant | null;
  /** As typed. */
  prompt: string;
  /** What is to be changed, or taken as an example. */
  images: readonly PickedImage[];
}

/** Characters. */
export const PROMPT_LIMIT = 1500;
export const MAX_IMAGES = 3;

/** What keeps the input from being ordered; empty when nothing does. */
export function validateAiImageInput({ prompt, images }: Pick<AiImageInput, "prompt" | "images">): string {
  const { length } = prompt.trim();
  if (!length && !images.length) return "اكتب المطلوب أو أرفق صورة أولًا.";
  return length > PROMPT_LIMIT ? `الوصف طويل جدًا. الحد ${PROMPT_LIMIT} حرف.` : "";
}

/** The same text for the same input. */
export function inputKeyOf({ familyId, selectedVariant, prompt, images }: AiImageInput): string {
  return JSON.stringify({ familyId, selectedVariantId: selectedVariant?.id ?? null, prompt, images });
}

/** What the server prices and carries out; the pictures themselves are uploaded. */
export function buildAiImagePayload(input: AiImageInput, orderId: string) {
  const family = normalizeAiImageFamily(input.familyId);
  const { id: model = "", quality = "" } = input.selectedVariant ?? {};
  return {
    prompt: input.prompt.trim(),
    family,
    preferredFamily: family,
    imageCount: input.images.length,
    images: input.images.map(describePicture),
    orderId,
    ...(model &&
      family !== AI_IMAGE_FAMILY_TYPES.SMART && {
        userSelectedModelId: model,
        preferredModelId: model,
        modelVariant: model,
        variant: model,
      }),
    ...(quality &&
      family === AI_IMAGE_FAMILY_TYPES.OPENAI && {
        quality,
        openaiQuality: quality,
        gptQuality: quality,
        modelQuality: quality,
      }),
  };
}

export type AiImageRequest = ReturnType<typeof buildAiImagePayload>;
