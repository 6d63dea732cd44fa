const GROUPED_DIGITS = /^[+-]?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/;

/** The value as a number, also from grouped digits such as "250,000.00"; NaN if it is absent or not a number. */
export function readNumber(value: unknown): number {
  const written = typeof value === "string" ? value.trim() : (value ?? "");
  if (written === "") return NaN;
  const isGrouped = typeof written === "string" && GROUPED_DIGITS.test(written);
  const number = Number(isGrouped ? written.replaceAll(",", "") : written);
  return Number.isFinite(number) ? number : NaN;
}

/** The same, but 0 if it is absent or not a number. */
export function toNumber(value: unknown): number {
  return readNumber(value) || 0;
}

/** The value as a number above 0, else 0. */
export function positiveNumber(value: unknown): number {
  return Math.max(0, toNumber(value));
}

/** Rounds halves up, also if floating point puts the product just below the half, as with 1.005. */
export function roundTo(value: number, decimals: number): number {
  if (!Number.isFinite(value)) return 0;
  const scale = 10 ** decimals;
  return Math.round((value + Number.EPSILON) * scale) / scale;
}

/**
 * Groups thousands by commas. A value that isn't a number gives "0". Doesn't use the phone's `Intl.NumberFormat`,
 * which is slow to create and to call, as long lists are full of amounts.
 */
export function formatNumber(value: unknown, maxDecimals: number, minDecimals = 0): string {
  const rounded = roundTo(toNumber(value), maxDecimals);
  const [whole = "0", decimals = ""] = Math.abs(rounded).toFixed(maxDecimals).split(".");
  const shownDecimals = decimals.replace(/0+$/, "").padEnd(minDecimals, "0");
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, ",");
  return `${rounded < 0 ? "-" : ""}${grouped}${shownDecimals && "."}${shownDecimals}`;
}
