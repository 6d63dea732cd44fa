/** The choices that the music studio always offers. The server's catalogue has the others. */

export const AI_MUSIC_COVER_FEATURE = { title: "استوديو الموسيقى" } as const;

/** The server's names of its music models. */
export const DEFAULT_AI_MUSIC_COVER_MODELS = ["V6", "V6_WILD", "V6_MINI"] as const;

export type MusicModel = (typeof DEFAULT_AI_MUSIC_COVER_MODELS)[number];

export const AI_MUSIC_COVER_VOICES = [
  { id: "auto", title: "تلقائي" },
  { id: "male", title: "صوت رجالي" },
  { id: "female", title: "صوت نسائي" },
] as const;

export type MusicVoice = (typeof AI_MUSIC_COVER_VOICES)[number]["id"];

/** How close a cover stays to its source. */
export const AI_MUSIC_COVER_FIDELITY = [
  { id: "faithful", title: "أقرب للأصل", description: "يحافظ أكثر على اللحن والبنية" },
  { id: "balanced", title: "متوازن", description: "توازن بين الأصل والأسلوب الجديد" },
  { id: "creative", title: "إعادة تصور", description: "مساحة أوسع لإعادة التوزيع والأداء" },
] as const;

export type MusicFidelity = (typeof AI_MUSIC_COVER_FIDELITY)[number]["id"];

/** How much the results of one order differ. */
export const AI_MUSIC_COVER_VARIETY = [
  { id: 0, title: "قريب جدًا", description: "أقل اختلاف ممكن" },
  { id: 1, title: "طبيعي", description: "التوازن الافتراضي" },
  { id: 2, title: "متنوع", description: "اختلاف أوضح بين النتائج" },
  { id: 3, title: "جريء", description: "استكشاف أوسع" },
  { id: 4, title: "أقصى تنوع", description: "أكبر مساحة للاختلاف" },
] as const;
