/*
 * Holds the video models, their price tables and the ready-made templates, and joins them into the
 * catalogue that a client reads. Prices are worked out once, when the module loads, from a rate
 * per second and a factor for each model. Only the links in the catalogue depend on the request,
 * through its origin.
 */
import { resultFiles } from "./files";

/** Video prices by resolution and duration. */
const RIALS_PER_SECOND: Record<string, number> = { "540p": 60, "720p": 90, "1080p": 150 };

/**
 * Keyed by duration. At 720p, 4 seconds with factor 1.6 cost 90 * 4 * 1.6 = 576. A resolution
 * without a rate would get the price 0 instead of an error, so add its rate first.
 */
const pricesBySecond = (resolution: string, durations: readonly number[], factor: number) =>
  Object.fromEntries(
    durations.map((seconds) => [
      seconds,
      { price: Math.round((RIALS_PER_SECOND[resolution] ?? 0) * seconds * factor) },
    ]),
  );

/**
 * Prices are looked up as `prices[resolution][seconds].price`.
 */
function model(id: string, title: string, factor: number, resolutions = ["540p", "720p", "1080p"]) {
  const durations = [5, 6, 7, 8, 9, 10];
  const prices = Object.fromEntries(
    resolutions.map((resolution) => [resolution, pricesBySecond(resolution, durations, factor)]),
  );
  return { id, title, durations, resolutions, prices };
}

/**
 * Here the table has one more level, `prices[resolution][ratio][seconds].price`, although both
 * ratios cost the same.
 */
function textModel(id: string, title: string, factor: number) {
  const durations = [4, 6, 8];
  const resolutions = ["720p", "1080p"];
  const aspectRatios = ["9:16", "16:9"];
  const prices = Object.fromEntries(
    resolutions.map((resolution) => [
      resolution,
      Object.fromEntries(aspectRatios.map((ratio) => [ratio, pricesBySecond(resolution, durations, factor)])),
    ]),
  );
  return { id, title, durations, resolutions, aspectRatios, prices };
}

/**
 * The position in this list chooses the thumbnail, so moving a template changes its picture.
 */
const TEMPLATES = [
  {
    id: "product_spin",
    title: "المنتج يدور",
    description: "منتجك يدور ببطء تحت إضاءة استوديو.",
    category: "products",
    duration: 5,
    price: 600,
    requiredImages: 1,
    maxImages: 1,
    bgmDefault: true,
  },
  {
    id: "hot_meal",
    title: "وجبة ساخنة",
    description: "بخار يتصاعد من الطبق وكاميرا تقترب منه.",
    category: "food_drinks",
    duration: 6,
    price: 750,
    requiredImages: 1,
    maxImages: 3,
    bgmDefault: false,
  },
  {
    id: "two_friends",
    title: "لقاء الأصدقاء",
    description: "صورتان لشخصين يلتقيان في مشهد واحد.",
    category: "people",
    duration: 8,
    price: 980,
    requiredImages: 2,
    maxImages: 2,
    bgmDefault: false,
  },
];

/** The models differ from those built into the app, so that an order with an outdated model id is noticed. */
export const VIDEO_MODELS = {
  text2videoModels: [textModel("veo_3_2_fast", "فيو ثري سريع", 1), textModel("veo_3_2", "فيو ثري دقيق", 1.6)],
  img2videoModels: [
    model("img2video_q3_fast", "سريع وموفر ⚡", 1, ["720p", "1080p"]),
    model("img2video_q3_turbo", "احترافي 🔥", 1.4),
  ],
  startEndModels: [model("startend_q3_fast", "انتقال سريع ⚡", 1.1)],
  referenceModels: [model("reference_q3", "ثبات اقتصادي ⚡", 1.2)],
};

/**
 * Gives the bare template, without the links that `videoCatalog` adds, or undefined for an unknown
 * code.
 */
export const findTemplate = (code: string) => TEMPLATES.find(({ id }) => id === code);

/**
 * The seeds of the thumbnails start at 1: the first template gets `/sandbox/results/1.png`. All
 * previews share one video.
 */
export const videoCatalog = (origin: string) => ({
  categories: [
    { id: "all", title: "الكل" },
    { id: "products", title: "المنتجات" },
    { id: "food_drinks", title: "مطاعم ومشروبات" },
    { id: "people", title: "الأشخاص" },
    { id: "relationships", title: "العلاقات" },
  ],
  templates: TEMPLATES.map((template, index) => ({
    ...template,
    thumbnailUrl: resultFiles.picture(origin, index + 1),
    previewVideoUrl: resultFiles.video(origin),
  })),
  ...VIDEO_MODELS,
});
