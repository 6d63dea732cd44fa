/*
 * Holds the fixed list of image families with their versions and resolves loose values against it.
 * A family value is first reduced to one of the known ids, which selects a list of versions; a
 * version is then picked from that list. Unknown values don't raise an error: they end at the
 * smart family or at the family's default version.
 */
import { text } from "../../../../lib/text";

export const AI_IMAGE_FAMILY_TYPES = {
  SMART: "smart",
  NANO: "nano",
  GROK: "grok",
  OPENAI: "openai",
} as const;

export type AiImageFamilyId = (typeof AI_IMAGE_FAMILY_TYPES)[keyof typeof AI_IMAGE_FAMILY_TYPES];

export interface AiImageFamily {
  id: AiImageFamilyId;
  title: string;
}

/** A version of a family. */
export interface AiImageVariant {
  id: string;
  title: string;
  /** Selected until the user chooses another one. */
  default: boolean;
  /**
   * Set only for the OpenAI versions.
   */
  quality?: string;
}

const { SMART, NANO, GROK, OPENAI } = AI_IMAGE_FAMILY_TYPES;

export const AI_IMAGE_FAMILIES: readonly AiImageFamily[] = [
  { id: SMART, title: "إنشاء وتعديل الصور" },
  { id: NANO, title: "نانو بنانا" },
  { id: GROK, title: "جروك" },
  { id: OPENAI, title: "GPT Image 2" },
];

/**
 * Each family needs an entry, even an empty one, because the lookup below uses the list without
 * checking that it exists.
 */
export const AI_IMAGE_FAMILY_VARIANTS: Readonly<Record<AiImageFamilyId, readonly AiImageVariant[]>> = {
  [SMART]: [],
  [NANO]: [
    { id: "nano_banana", title: "Nano 1", default: false },
    { id: "nano_banana_2", title: "Nano 2", default: true },
    { id: "nano_banana_pro", title: "Nano Pro", default: false },
  ],
  [GROK]: [],
  [OPENAI]: [
    { id: "gpt_image_2_low", title: "Low", default: false, quality: "low" },
    { id: "gpt_image_2_medium", title: "Medium", default: true, quality: "medium" },
    { id: "gpt_image_2_high", title: "High", default: false, quality: "high" },
  ],
};

/**
 * Names are compared whole and after lower-casing, so an entry with a capital letter would never
 * match. The smart family needs no entry, as it is the fallback.
 */
const NAMES: readonly [AiImageFamilyId, readonly string[]][] = [
  [NANO, ["nano", "nano_banana", "banana", "نانو", "نانو بنانا"]],
  [GROK, ["grok", "grok_pro", "xai", "جروك"]],
  [OPENAI, ["openai", "gpt", "gpt-image", "gpt image", "open ai", "اوبن اي", "أوبن آي"]],
];

/** The family that the text names, else the smart one. */
export function normalizeAiImageFamily(family: unknown): AiImageFamilyId {
  const name = text(family).toLowerCase();
  return NAMES.find(([, names]) => names.includes(name))?.[0] ?? SMART;
}

export function getAiImageFamilyVariants(family: unknown): readonly AiImageVariant[] {
  return AI_IMAGE_FAMILY_VARIANTS[normalizeAiImageFamily(family)];
}

/** Null for a family without versions. */
export function getAiImageVariant(family: unknown, variantId: unknown): AiImageVariant | null {
  const variants = getAiImageFamilyVariants(family);
  const chosen = variants.find(({ id }) => id === variantId);
  // For "nano", the id "nano_banana_pro" finds Nano Pro, while "unknown" falls back to Nano 2,
  // which is marked as default. The first version would only serve a list without a default, and
  // an empty list gives null.
  return chosen ?? variants.find((variant) => variant.default) ?? variants[0] ?? null;
}

export function getDefaultVariantForFamily(family: unknown): string | null {
  // No version has the id null, so the search goes straight to the default.
  return getAiImageVariant(family, null)?.id ?? null;
}
