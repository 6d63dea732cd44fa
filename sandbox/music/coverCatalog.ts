/** What the music studio offers. */
export const musicCatalog = {
  enabled: true,
  paymentRouting: "points_then_wallet_v1",
  composition: {
    contractVersion: 1,
    enabled: true,
    understanding: { composition_text: { enabled: true }, composition_text_pro: { enabled: true } },
  },
  supportsGeneratedSource: true,
  processing: {
    lyricsTiming: true,
    wav: true,
    uploadSeparation: true,
    editModes: ["replace", "extend"],
    separationModes: ["separate_vocal", "split_stem", "split_stem_advanced"],
    stemNames: [
      "Lead Vocal",
      "Backing Vocals",
      "Drum Kit",
      "Bass",
      "Guitar",
      "Piano",
      "String Section",
      "Oud",
    ],
  },
  models: ["V6", "V6_WILD", "V6_MINI"],
  defaultModel: "V6",
  limits: { titleChars: 80, styleChars: 1000, negativeTagsChars: 200, lyricsChars: 5000 },
  maxFileBytes: 99_614_720,
  maxDurationSeconds: 480,
};

/** Rials by operation. */
export const MUSIC_PRICES: Record<string, number> = {
  cover: 900,
  generate: 700,
  separation: 350,
  wav: 150,
  replace: 500,
  extend: 600,
  lyrics_timing: 250,
};
