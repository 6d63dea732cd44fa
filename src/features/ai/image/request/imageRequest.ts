import { asList, asRecord, parseJson } from "../../../../lib/values";
import { describePicture, type PickedImage } from "../../shared/pickedImage";
import { AI_IMAGE_FAMILY_TYPES, normalizeAiImageFamily, type AiImageVariant } from "./imageModels";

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

/**
 * Identifies an input's photos; empty without any. Each time a photo is picked, its copy on the phone gets another address.
 * A photo without a size keeps the address, as nothing else identifies it.
 */
function photosOf(inputKey: string): string {
  const photos = asList(asRecord(parseJson(inputKey)).images).map(asRecord);
  return photos
    .map(({ uri, ...photo }) => JSON.stringify(photo.fileSize ? photo : { ...photo, uri }))
    .sort()
    .join();
}

/** False for inputs without photos. */
export const hasSamePhotos = (oneKey = "", otherKey = ""): boolean =>
  photosOf(oneKey) !== "" && photosOf(oneKey) === photosOf(otherKey);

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
