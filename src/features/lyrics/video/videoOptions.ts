import { asRecord } from "../../../lib/values";

/*
 * The design options of a lyric video. The renderer knows their ids. The lists are in the order in which the app shows
 * them.
 */

export const LYRIC_VIDEO_COLORS = [
  { id: "#FF4D6D", label: "مرجاني" },
  { id: "#C7F464", label: "ليموني" },
  { id: "#00D4FF", label: "أزرق مضيء" },
  { id: "#B295FF", label: "بنفسجي" },
  { id: "#FF9F43", label: "برتقالي" },
  { id: "#32E6A1", label: "زمردي" },
] as const;

export const LYRIC_VIDEO_PLACEMENTS = [
  // The renderer picks the place from the picture.
  { id: "auto", label: "تلقائي حسب الصورة" },
  { id: "top", label: "أعلى الوسط" },
  { id: "center", label: "وسط" },
  { id: "bottom", label: "أسفل الوسط" },
  { id: "rightTop", label: "أعلى اليمين" },
  { id: "rightCenter", label: "وسط اليمين" },
  { id: "rightBottom", label: "أسفل اليمين" },
  { id: "leftTop", label: "أعلى اليسار" },
  { id: "leftCenter", label: "وسط اليسار" },
  { id: "leftBottom", label: "أسفل اليسار" },
] as const;

export const LYRIC_VIDEO_FONTS = [
  { id: "modern", label: "عريض عصري" },
  { id: "classic", label: "كلاسيكي" },
  { id: "compact", label: "متراص واضح" },
  { id: "heavy", label: "عريض جريء" },
  { id: "light", label: "رقيق أنيق" },
  { id: "naskh", label: "نسخي عربي" },
] as const;

export const LYRIC_VIDEO_STYLES = [
  { id: "karaoke", label: "تمييز الكلمة" },
  { id: "fade", label: "تلاشي ناعم" },
  { id: "rise", label: "صعود هادئ" },
  { id: "step", label: "كلمة بكلمة" },
  { id: "pop", label: "نبضة خفيفة" },
  { id: "line", label: "السطر الهادئ" },
] as const;

export const LYRIC_VIDEO_BACKDROPS = [
  { id: "none", label: "بدون خلفية" },
  { id: "soft", label: "خلفية شفافة خفيفة" },
  { id: "pill", label: "كبسولة صغيرة" },
] as const;

export const LYRIC_VIDEO_SIZES = [
  { id: "small", label: "صغير" },
  { id: "medium", label: "متوسط" },
  { id: "large", label: "كبير" },
] as const;

type IdOf<List extends readonly { id: string }[]> = List[number]["id"];

/** The design, as the renderer needs it. */
export interface LyricVideoDesign {
  color: IdOf<typeof LYRIC_VIDEO_COLORS>;
  placement: IdOf<typeof LYRIC_VIDEO_PLACEMENTS>;
  font: IdOf<typeof LYRIC_VIDEO_FONTS>;
  /** How the words appear in time: one of `LYRIC_VIDEO_STYLES`. */
  effect: IdOf<typeof LYRIC_VIDEO_STYLES>;
  size: IdOf<typeof LYRIC_VIDEO_SIZES>;
  /** What is drawn behind the words. */
  backdrop: IdOf<typeof LYRIC_VIDEO_BACKDROPS>;
  /** The app's icon and name on the video. */
  watermark: boolean;
  /** The picked picture, a working file of the app; "" when there is none. */
  imageUri: string;
}

export interface LyricVideoOptions extends LyricVideoDesign {
  /** Pixels, as the renderer reports them; 0 without a picture. */
  imageWidth: number;
  imageHeight: number;
}

export const LYRIC_VIDEO_DEFAULTS: Readonly<LyricVideoOptions> = Object.freeze({
  color: "#C7F464",
  placement: "auto",
  font: "modern",
  effect: "karaoke",
  size: "medium",
  backdrop: "soft",
  watermark: true,
  imageUri: "",
  imageWidth: 0,
  imageHeight: 0,
});

const LISTS: Readonly<Record<string, readonly { id: string }[]>> = {
  color: LYRIC_VIDEO_COLORS,
  placement: LYRIC_VIDEO_PLACEMENTS,
  font: LYRIC_VIDEO_FONTS,
  effect: LYRIC_VIDEO_STYLES,
  size: LYRIC_VIDEO_SIZES,
  backdrop: LYRIC_VIDEO_BACKDROPS,
};

/** Why the design can't be ordered; empty if it can. */
export function validateLyricVideoOptions(options: unknown): string {
  const design = asRecord(options);
  const isListed = Object.entries(LISTS).every(([field, list]) =>
    list.some(({ id }) => id === design[field]),
  );
  if (!isListed) return "تحقق من خيارات تصميم فيديو الكلمات.";
  if (typeof design.watermark !== "boolean") return "خيار العلامة المائية غير صالح.";
  const hasPicture = String(design.imageUri).startsWith("file://");
  return hasPicture ? "" : "اختر صورة من المعرض قبل عرض السعر.";
}

/** Only the design's own fields, from a record that has more. */
export function lyricVideoDesign(options: LyricVideoDesign): LyricVideoDesign {
  const { color, placement, font, effect, size, backdrop, watermark, imageUri } = options;
  return { color, placement, font, effect, size, backdrop, watermark, imageUri };
}
