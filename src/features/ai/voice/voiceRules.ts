/** Whether spoken adverts are offered, and how long their texts may be. */
export const AI_VOICE_FEATURE = Object.freeze({ enabled: true, minChars: 5, maxChars: 1000 });

/** The first one is the default. */
export const AI_VOICE_VOICES = [
  { code: "male_luxury_01", title: "رجالي فخم" },
  { code: "male_energetic_01", title: "رجالي حماسي" },
  { code: "female_elegant_01", title: "نسائي راقٍ" },
  { code: "female_bright_01", title: "نسائي حيوي" },
] as const;

export type AiVoiceCode = (typeof AI_VOICE_VOICES)[number]["code"];

/** As the server counts them, for the limits and for the price. */
export const countVoiceChars = (script?: string | null): number => (script ?? "").trim().length;

export function isScriptValid(script: string): boolean {
  const chars = countVoiceChars(script);
  return chars >= AI_VOICE_FEATURE.minChars && chars <= AI_VOICE_FEATURE.maxChars;
}
