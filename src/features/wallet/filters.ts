/**
 * Holds the choices of the wallet report's filters as pairs of key and label, and turns the
 * server's category words into the keys used here. A row of chips shows a table's labels and hands
 * back the chosen key. `normalizeReportCategory` gives a key that `labelFor` can then look up in
 * the category table.
 */
interface FilterEntry {
  key: string;
  label: string;
}

export type FilterTable = readonly FilterEntry[];

export const CATEGORY_FILTERS: FilterTable = [
  { key: "all", label: "كل التصنيفات" },
  { key: "telecom", label: "اتصالات" },
  { key: "ai_image", label: "صور AI" },
  { key: "ai_video", label: "فيديو AI" },
  { key: "ai_voice", label: "إعلان صوتي" },
  { key: "ai_music", label: "موسيقى AI" },
  { key: "digital", label: "خدمات رقمية" },
  { key: "virtual_numbers", label: "أرقام افتراضية" },
  { key: "smm", label: "السوشيال" },
  { key: "wallet", label: "إدارة الرصيد" },
];

/** The financial effect of an operation. */
export const KIND_FILTERS: FilterTable = [
  { key: "all", label: "كل العمليات" },
  { key: "debit", label: "خصم من الرصيد" },
  { key: "credit", label: "إضافة إلى الرصيد" },
  { key: "refund", label: "استرجاع إلى الرصيد" },
  { key: "adjust", label: "تسوية رصيد" },
  { key: "neutral", label: "بدون أثر مالي" },
];

/** The statuses by which the server's report can be filtered. */
export const STATUS_FILTERS: FilterTable = [
  { key: "all", label: "كل الحالات" },
  { key: "success", label: "ناجحة" },
  { key: "pending", label: "معلقة" },
  { key: "failed", label: "فاشلة" },
  { key: "refunded", label: "مسترجعة" },
  { key: "cancelled", label: "ملغاة" },
];

/** Periods that end today; `days` counts today. */
export const RECENT_PERIODS = [
  { key: "today", label: "اليوم", days: 1 },
  { key: "7days", label: "7 أيام", days: 7 },
  { key: "30days", label: "30 يوم", days: 30 },
  { key: "90days", label: "90 يوم", days: 90 },
];

const CATEGORY_OF_SERVER_WORD = new Map([
  ["virtual_number", "virtual_numbers"],
  ["ai_music_assistant", "ai_music"],
  ["deposit", "wallet"],
  ["manual", "wallet"],
  ["", "all"],
]);

/**
 * Lowercases before the lookup, so the words and keys in the tables must be lowercase: "DEPOSIT"
 * becomes "deposit" and then "wallet". A word outside the map passes through, lowercased.
 */
export function normalizeReportCategory(category?: unknown): string {
  const word = String(category ?? "").toLowerCase();
  return CATEGORY_OF_SERVER_WORD.get(word) ?? word;
}

/**
 * A key that the table lacks is shown as it is, and an empty one as "---".
 */
export function labelFor(table: FilterTable, key: string): string {
  return table.find((entry) => entry.key === key)?.label ?? (key || "---");
}
