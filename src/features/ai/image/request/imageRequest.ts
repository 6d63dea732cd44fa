import { text } from "../../../../lib/text";
import { asList, asRecord, parseJson } from "../../../../lib/values";
import { describePicture, type PickedImage } from "../../shared/pickedImage";
import {
  AI_IMAGE_FAMILY_TYPES,
  getAiImageVariant,
  normalizeAiImageFamily,
  type AiImageVariant,
} from "./imageModels";

export interface AiImageInput {
  familyId: string;
  /** Null for a family without versions. */
  selectedVariant: AiImageVariant | null;
  /** As typed. */
  prompt: string;
  /** Pictures to edit or to use as examples. */
  images: readonly PickedImage[];
}

/** In characters. */
export const PROMPT_LIMIT = 1500;
export const MAX_IMAGES = 3;

/** Why the input can't be ordered; empty if it can. */
export function validateAiImageInput({ prompt, images }: Pick<AiImageInput, "prompt" | "images">): string {
  const { length } = prompt.trim();
  if (!length && !images.length) return "اكتب المطلوب أو أرفق صورة أولًا.";
  return length > PROMPT_LIMIT ? `الوصف طويل جدًا. الحد ${PROMPT_LIMIT} حرف.` : "";
}

/** Equal for equal orders, also if the keyboard has added a space to the prompt. */
export function inputKeyOf({ familyId, selectedVariant, prompt, images }: AiImageInput): string {
  return JSON.stringify({
    familyId,
    selectedVariantId: selectedVariant?.id ?? null,
    prompt: prompt.trim(),
    images,
  });
}

/** The input that `inputKeyOf` was called with. */
export function inputOfKey(inputKey: string): AiImageInput {
  const { familyId, selectedVariantId, prompt, images } = asRecord(parseJson(inputKey));
  return {
    familyId: text(familyId),
    selectedVariant: getAiImageVariant(familyId, selectedVariantId),
    prompt: text(prompt),
    images: asList(images) as PickedImage[],
  };
}

/** The server's price and result depend on this. The pictures themselves are uploaded. */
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
