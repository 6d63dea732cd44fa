/*
 * Holds the models, movement choices and template categories that are built into the app.
 * normalizeCatalogResponse puts them in place of lists that the server leaves out, and the getters
 * in models.ts look up the text and image models here by id to fill single missing fields. An id
 * must therefore equal the server's, or its values no longer serve as a fallback.
 */
import type { AiVideoModel } from "./models";

/** Shown until the server's catalogue is loaded. It has no prices, so nothing can be ordered. */

interface BuiltInModel extends AiVideoModel {
  id: string;
  title: string;
  durations: number[];
  resolutions: string[];
  aspectRatios?: string[];
}

/**
 * A tuple with at least one entry, so the type guarantees a model at index 0, on which the two
 * default getters rely.
 */
type BuiltInModels = readonly [BuiltInModel, ...BuiltInModel[]];

export interface Choice {
  id: string;
  title: string;
}

const FIVE_TO_TEN_SECONDS = [5, 6, 7, 8, 9, 10];

export const AI_VIDEO_TEXT_MODELS: BuiltInModels = [
  {
    id: "runware_veo_31_lite_t2v",
    title: "فيو ثري Veo3",
    durations: [4, 6, 8],
    resolutions: ["720p", "1080p"],
    aspectRatios: ["9:16", "16:9"],
  },
];

export const AI_VIDEO_IMAGE_MODELS: BuiltInModels = [
  {
    id: "img2video_q2_pro_fast",
    title: "سريع وموفر ⚡",
    durations: FIVE_TO_TEN_SECONDS,
    resolutions: ["720p", "1080p"],
  },
  {
    id: "img2video_q2_turbo",
    title: "احترافي 🔥",
    durations: FIVE_TO_TEN_SECONDS,
    resolutions: ["540p", "720p", "1080p"],
  },
];

/** The models with which the studio starts, wherever the server lists them. */
export const getDefaultTextModel = () => AI_VIDEO_TEXT_MODELS[0];
export const getDefaultImageModel = () => AI_VIDEO_IMAGE_MODELS[0];

export const DEFAULT_REFERENCE_MODELS: readonly BuiltInModel[] = [
  {
    id: "reference_q2",
    title: "ثبات اقتصادي ⚡",
    durations: FIVE_TO_TEN_SECONDS,
    resolutions: ["540p", "720p", "1080p"],
  },
];

export const AI_VIDEO_MOVEMENT_OPTIONS: readonly Choice[] = [
  { id: "auto", title: "تلقائي" },
  { id: "small", title: "خفيف" },
  { id: "medium", title: "متوسط" },
  { id: "large", title: "قوي" },
];

/**
 * The id "all" is special: templatesIn returns the whole list for it, and a template without a
 * category is counted under it.
 */
export const AI_VIDEO_TEMPLATE_CATEGORIES: readonly Choice[] = [
  { id: "all", title: "الكل" },
  { id: "products", title: "المنتجات" },
  { id: "food_drinks", title: "مطاعم ومشروبات" },
  { id: "people", title: "الأشخاص" },
  { id: "entertainment", title: "ترفيه" },
  { id: "relationships", title: "العلاقات" },
];
