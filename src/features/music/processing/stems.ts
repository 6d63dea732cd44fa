/*
 * Holds the choices for splitting a track: the separation modes and the Arabic names of the stems.
 * A search goes through the same translation that the user sees, so what can be found is what can
 * be read on the screen.
 */
import { ownValue } from "../../../lib/values";
import type { SVIconName } from "../../../ui";
import type { MusicSeparationMode } from "../catalog/coverCatalog";

/** In the order in which they are shown. */
export const SEPARATION_MODES: readonly { id: MusicSeparationMode; title: string; icon: SVIconName }[] = [
  { id: "separate_vocal", title: "الغناء والموسيقى", icon: "mic-outline" },
  { id: "split_stem", title: "جميع الآلات", icon: "layers-outline" },
  { id: "split_stem_advanced", title: "آلة محددة", icon: "options-outline" },
];

/**
 * Keys are the server's stem names, matched exactly, including case and spaces. Translate only the
 * values.
 */
const STEM_LABELS: Readonly<Record<string, string>> = {
  "Lead Vocal": "الغناء الرئيسي",
  "Backing Vocals": "الغناء الخلفي",
  Bass: "البيس",
  Piano: "البيانو",
  "Electric Guitar": "الجيتار الكهربائي",
  Guitar: "الجيتار",
  "Acoustic Guitar": "الجيتار الصوتي",
  "Drum Kit": "الطبول",
  Kick: "الركلة",
  Snare: "السنير",
  Percussion: "الإيقاع",
  "String Section": "الوتريات",
  Woodwinds: "آلات النفخ",
  Flute: "الناي",
  Violin: "الكمان",
  Harp: "القيثارة",
  Trumpet: "البوق",
  Accordion: "الأكورديون",
  Choir: "الكورال",
};

const MAX_STEMS = 16;

/** A stem without a translation keeps the server's name. */
export const stemLabel = (name: string): string => ownValue(STEM_LABELS, name) ?? name;

export function findStems(names: readonly string[], search: string): string[] {
  // An empty search stays empty here, and every label includes an empty text, so the first 16
  // names are returned. A translated stem is found only by its label: "bass" doesn't find `Bass`,
  // which is shown as "البيس".
  const wanted = search.trim().toLowerCase();
  return names.filter((name) => stemLabel(name).toLowerCase().includes(wanted)).slice(0, MAX_STEMS);
}
