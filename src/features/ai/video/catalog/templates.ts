/*
 * Reads the loosely typed template records of the server. A value may stand under several field
 * names, so the getters try their candidates in a fixed order and turn the first usable one into a
 * text or number for the screens. The image limits build on each other: the minimum is at least 1,
 * the maximum is at least the minimum, and the text is made from both.
 */
import { positiveNumber, toNumber } from "../../../../lib/numbers";
import { firstText, text } from "../../../../lib/text";
import { asRecord, firstNonEmpty, firstPresent, type Values } from "../../../../lib/values";

/** A ready-made video for the customer's pictures, as the server lists it. */
export type AiVideoTemplate = Values;

export function getTemplateId({ id, code, templateCode, template, slug }: AiVideoTemplate): string {
  return firstText(id, code, templateCode, template, slug);
}

export function getTemplateTitle({ shortTitle, title, name }: AiVideoTemplate): string {
  return firstText(shortTitle, title, name) || "قالب فيديو";
}

export function getTemplateDescription({ description, subtitle, imageGuide }: AiVideoTemplate): string {
  return firstText(description, subtitle, imageGuide) || "قالب جاهز لإنشاء فيديو من صورك.";
}

export function getTemplateCategory({ categoryId, category, group }: AiVideoTemplate): string {
  return firstText(categoryId, category, group) || "all";
}

export function getTemplateThumb(template: AiVideoTemplate): string {
  const { thumbnailUrl, thumbUrl, coverUrl, imageUrl, previewImageUrl } = template;
  return firstText(thumbnailUrl, thumbUrl, coverUrl, imageUrl, previewImageUrl);
}

/** The address of its sample video. */
export function getTemplatePreview({ previewVideoUrl, videoUrl, previewUrl }: AiVideoTemplate): string {
  return firstText(previewVideoUrl, videoUrl, previewUrl);
}

/**
 * The length inside request is the last resort. A duration of 5 gives "5 ث"; without a positive
 * number the text is empty.
 */
export function getTemplateDuration({ duration, durationSec, seconds, request }: AiVideoTemplate): string {
  const length = positiveNumber(firstNonEmpty(duration, durationSec, seconds, asRecord(request).duration));
  return length ? `${length} ث` : "";
}

/**
 * Only a real true counts, not 1 or "true". A bgmDefault of false does not override a request.bgm
 * of true.
 */
export function hasMusicAtFirst({ bgmDefault, request }: AiVideoTemplate): boolean {
  return bgmDefault === true || asRecord(request).bgm === true;
}

/**
 * The sale prices stand before the ordinary ones, so they win when both are present.
 */
const PRICE_FIELDS = ["salePriceYER", "salePriceYer", "priceYER", "priceYer"];

/** In rials; 0 without a price. The first price that is present counts, even if it is 0. */
export function getTemplatePriceValue(template: AiVideoTemplate): number {
  // The template's own fields come before those in pricing: with a priceYER of 900 and a
  // pricing.saleYER of 700, the result is 900.
  const pricing = asRecord(template.pricing);
  const own = ["price", ...PRICE_FIELDS].map((field) => template[field]);
  const nested = ["saleYER", ...PRICE_FIELDS].map((field) => pricing[field]);
  return toNumber(firstPresent(...own, ...nested));
}

/**
 * Fractions are cut off before the lower limit applies: 2.7 gives 2, and 0.5 gives 1.
 */
export function getTemplateMinImages(template: AiVideoTemplate): number {
  const { requiredImages, requiresImages, minImages, imageCount } = template;
  const min = positiveNumber(firstNonEmpty(requiredImages, requiresImages, minImages, imageCount));
  return Math.max(1, Math.floor(min));
}

/**
 * A maximum that is missing or too small becomes the minimum: 3 and 2 give 3, so exactly three
 * pictures are asked for.
 */
export function getTemplateMaxImages(template: AiVideoTemplate): number {
  const max = positiveNumber(firstNonEmpty(template.maxImages, template.imagesMax));
  return Math.max(getTemplateMinImages(template), Math.floor(max));
}

export function getTemplateImageText(template: AiVideoTemplate): string {
  return getImageRangeText(getTemplateMinImages(template), getTemplateMaxImages(template));
}

export function getImageRangeText(min: number, max: number): string {
  if (min !== max) return `${min}-${max} صور`;
  return min === 1 ? "صورة واحدة" : `${min} صور`;
}

/**
 * Templates without a category appear only under "all", unless a category with that very id is
 * asked for by another name.
 */
export function templatesIn(templates: readonly AiVideoTemplate[], categoryId: string) {
  if (categoryId === "all") return templates;
  return templates.filter((template) => getTemplateCategory(template) === text(categoryId));
}
