import { positiveNumber, roundTo } from "../../../lib/numbers";
import { singleSpaced } from "../../../lib/text";
import type { Values } from "../../../lib/values";
import { normalizeDigits } from "./quickRechargeRules";

/** How many gigabytes a Yemen 4G package holds, from its size fields or its texts. */

const MAX_GB = 10_000;

// One-letter units must be separate words: "م ب" also occurs across two words, as in "حجم باقة".
const unit = (words: string, first: string, second: string) =>
  `(?:${words}|(?<![\\u0621-\\u064A])${first}\\s*${second}(?![\\u0621-\\u064A]))`;
const GB = unit("gb(?:yte)?|جيجا(?:بايت)?", "ج", "ب");
const MB = unit("mb(?:yte)?|ميجا(?:بايت)?", "م", "ب");
const KB = unit("kb|كيلو(?:بايت)?", "ك", "ب");
/** The name of the network, not a size. */
const TECHNOLOGY = /(?<![\d.])4\s?(?:g|جي)(?![a-z\u0621-\u064A])/g;
const NUMBER = "(\\d+(?:\\.\\d+)?)";
/** Follows a number that isn't a size: "نت 7 ايام" is how long the package is valid. */
const NO_OTHER_UNIT = `(?![\\d.]*\\s*(?:${MB}|${KB}|يوم|ايام|ساع|اسبوع|اسابيع|شهر|شهور|اشهر|day|hour|week|month))`;

const GB_PATTERNS = [
  new RegExp(`${NUMBER}\\s*${GB}`),
  new RegExp(`${GB}\\s*${NUMBER}${NO_OTHER_UNIT}`),
  new RegExp(`(?:حجم|سعه|سعة|بيانات|انترنت|نت)\\s*[:-]?\\s*${NUMBER}${NO_OTHER_UNIT}`),
];
const MB_PATTERNS = [new RegExp(`${NUMBER}\\s*${MB}`), new RegExp(`${MB}\\s*${NUMBER}${NO_OTHER_UNIT}`)];

/** The words for each unit, with the number of units in a gigabyte. */
const UNITS_PER_GB: readonly (readonly [RegExp, number])[] = [
  [new RegExp(MB), 1024],
  [new RegExp(KB), 1024 * 1024],
  [new RegExp(GB), 1],
];

const SIZE_FIELDS: readonly (readonly [unitsPerGb: number, fields: readonly string[]])[] = [
  [1, ["sizeGb", "size_gb", "dataGb", "data_gb", "quotaGb", "quota_gb", "volumeGb", "volume_gb"]],
  [1024, ["sizeMb", "size_mb", "dataMb", "data_mb", "quotaMb", "quota_mb", "volumeMb", "volume_mb"]],
];

const isSize = (gigabytes: number) => gigabytes > 0 && gigabytes < MAX_GB;

function normalizeCatalogText(value: unknown): string {
  return singleSpaced(
    normalizeDigits(value)
      .toLowerCase()
      .replace(/[،,٫]/g, ".")
      .replace(/[أإآ]/g, "ا")
      .replace(/غيغا/g, "جيجا")
      .replace(/ميغا/g, "ميجا"),
  );
}

/** A unit in the value takes precedence over the field's unit. */
function sizeFromExplicitValue(value: unknown, fieldUnitsPerGb: number): number {
  if (typeof value === "number") return roundTo(positiveNumber(value) / fieldUnitsPerGb, 3);
  const written = normalizeCatalogText(value);
  const amount = positiveNumber(new RegExp(NUMBER).exec(written)?.[1]);
  const unitsPerGb = UNITS_PER_GB.find(([word]) => word.test(written))?.[1] ?? fieldUnitsPerGb;
  return roundTo(amount / unitsPerGb, 3);
}

function firstMatch(
  patterns: readonly RegExp[],
  source: string,
  accepts: (amount: number) => boolean,
): number {
  return patterns.map((pattern) => positiveNumber(pattern.exec(source)?.[1])).find(accepts) ?? 0;
}

/** 0 when no size can be read. */
export function extractYemen4gPackageSizeGb(entry: Values): number {
  const explicit = SIZE_FIELDS.flatMap(([unitsPerGb, fields]) =>
    fields.map((field) => sizeFromExplicitValue(entry[field], unitsPerGb)),
  ).find(isSize);
  if (explicit) return explicit;

  const { name, offer_name, title, details, description } = entry;
  const texts = [name, offer_name, title, details, description].filter(Boolean);
  const words = normalizeCatalogText(texts.join(" ")).replace(TECHNOLOGY, "");
  const gigabytes = firstMatch(GB_PATTERNS, words, isSize);
  return roundTo(gigabytes || firstMatch(MB_PATTERNS, words, (megabytes) => megabytes > 0) / 1024, 3);
}
