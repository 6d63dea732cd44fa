/*
 * Builds the styles from which the app can compose songs. Public templates are made once, when the
 * module loads, and are the same for all accounts, while older styles are kept in a list per
 * account that starts empty. Both kinds carry a snapshot from compiledStyle, which joins the style
 * text with the model settings.
 */
import { perAccount } from "../state/accounts";

const COMPILER = "music-v6-composition-1";

interface Settings {
  instrumental?: boolean;
  voiceGender?: "auto" | "male" | "female" | "duet";
}

/** A style from which the app can compose a song. */
export function compiledStyle(style: string, summaryAr: string, settings: Settings = {}) {
  // The given settings are spread after the defaults: the calm template gets instrumental: true
  // beside model "V6" and the weights.
  return {
    version: 1,
    compilerVersion: COMPILER,
    style,
    negativeTags: "distorted vocals, low quality",
    settings: { model: "V6", variety: 0, styleWeight: 0.7, weirdnessConstraint: 0.3, ...settings },
    summaryAr,
  };
}

/**
 * The label also becomes the snapshot's Arabic summary. The country is empty for a style that
 * belongs to none.
 */
type Template = [label: string, country: string, character: string, style: string, settings?: Settings];

/**
 * The position determines the id, from template-1 to template-10, so inserting a row in the middle
 * changes the ids of those after it.
 */
const TEMPLATES: readonly Template[] = [
  ["دان حضرمي", "اليمن", "حضرموت، طرب هادئ", "Hadhrami dan, oud, light percussion, warm male voice"],
  ["لحجي راقص", "اليمن", "لحج، إيقاع سريع", "Lahji folk dance, oud, handclaps, lively percussion"],
  ["صنعاني بالعود", "اليمن", "صنعاء، غناء تقليدي", "Sanaani song, solo oud, copper tray rhythm"],
  ["عدني خفيف", "اليمن", "عدن، الستينيات", "Adeni classic, violin section, oud, tabla, nostalgic"],
  ["زامل حماسي", "اليمن", "جماعي، قوي", "Yemeni zamil, male choir, frame drums, powerful chant"],
  ["شيلة حماسية", "الخليج", "إيقاع قوي", "Gulf sheilat, layered male vocals, driving percussion"],
  ["خليجي رومانسي", "الخليج", "هادئ، وتريات", "Khaleeji ballad, strings, oud, soft percussion"],
  ["طرب مصري", "مصر", "تخت شرقي", "Egyptian tarab, takht ensemble, qanun, expressive voice"],
  ["إعلان تجاري مرح", "", "محل، قصير", "Cheerful commercial jingle, claps, bright synth, catchy hook"],
  ["موسيقى هادئة", "", "بدون غناء", "Calm ambient instrumental, piano, soft pads", { instrumental: true }],
];

/** The templates for all accounts. */
export const STYLE_TEMPLATES = TEMPLATES.map(([label, country, character, style, settings], index) => ({
  id: `template-${index + 1}`,
  version: 1,
  scope: "public",
  label,
  country,
  character,
  favorite: false,
  snapshot: compiledStyle(style, label, settings),
}));

/** An account's styles from the time when the server stored them. */
export const oldStylesOf = perAccount<object[]>(() => []);

/**
 * Counts from zero, so index 0 gives "old-1". It only builds the record and doesn't add it to an
 * account's list.
 */
export function oldStyle(index: number) {
  const label = `نمط قديم ${index + 1}`;
  return {
    id: `old-${index + 1}`,
    version: 1,
    scope: "local",
    label,
    snapshot: compiledStyle(`Old style ${index + 1}, oud`, label),
  };
}
