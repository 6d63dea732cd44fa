/*
 * Defines the voice and rhythm preferences once, for the selects on the screen and for the texts
 * sent with a description. Ids are the stored values, and titles are what the user reads.
 */
import { asRecord } from "../../../../lib/values";
import type { CompositionFormValues, CompositionPreferences } from "../compositionForm";

type PreferenceKey = keyof CompositionPreferences;

interface Preference {
  key: PreferenceKey;
  label: string;
  items: readonly { id: string; title: string }[];
}

/**
 * Keeps the order in which the titles are written, which is the order in the select.
 */
const choices = (titles: Record<string, string>) =>
  Object.entries(titles).map(([id, title]) => ({ id, title }));

/** The preferences for voice and rhythm, with the server's names. */
export const PREFERENCES: readonly Preference[] = [
  {
    key: "lead",
    label: "المغني",
    items: choices({ auto: "تلقائي", female: "امرأة", male: "رجل", duet: "ثنائي" }),
  },
  {
    key: "backing",
    label: "المرددون",
    items: choices({ none: "بدون", men: "رجال", women: "نساء", mixed: "مختلط" }),
  },
  {
    key: "energy",
    label: "الطاقة",
    items: choices({ soft: "هادئة", moderate: "متوازنة", high: "قوية" }),
  },
  {
    key: "rhythm",
    label: "الإيقاع",
    items: choices({ free: "حر", steady: "منتظم", dance: "راقص", syncopated: "متداخل" }),
  },
  {
    key: "vocalPace",
    label: "إلقاء الكلمات",
    items: choices({ relaxed: "متمهّل", balanced: "متوازن", brisk: "سريع واضح" }),
  },
];

/** The preferences that are sent with a description, such as "المغني: امرأة". */
export const preferenceTexts = (preferences: CompositionPreferences): string[] =>
  PREFERENCES.flatMap(({ key, label, items }) => {
    // A preference that is unset, or whose id isn't in the list, adds no text at all.
    const choice = items.find(({ id }) => id === preferences[key]);
    return choice ? `${label}: ${choice.title}` : [];
  });

/** The user's choice, else what the server understood from the last description. */
export function shownPreference(
  { preferences, result }: Pick<CompositionFormValues, "preferences" | "result">,
  key: PreferenceKey,
): string {
  // `result` is null before the first description, so the brief is read through `asRecord`.
  const understood = asRecord(result?.brief)[key];
  // The rhythm is nested one level deeper than the others: a brief of { lead: "male", rhythm: {
  // value: "dance" } } gives "male" and "dance". The user's own choice wins over both.
  const value = preferences[key] ?? (key === "rhythm" ? asRecord(understood).value : understood);
  // Anything but a string counts as no choice, since the brief comes from the server unchecked.
  return typeof value === "string" ? value : "";
}
