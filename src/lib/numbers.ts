/** The value as a number; 0 when it is absent or no number. */
export function toNumber(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}

/** The value as a number above 0, else 0. */
export function positiveNumber(value: unknown): number {
  return Math.max(0, toNumber(value));
}

/** Halves go up, also where the product lies just below one as a binary number. */
export function roundTo(value: number, decimals: number): number {
  if (!Number.isFinite(value)) return 0;
  const scale = 10 ** decimals;
  return Math.round((value + Number.EPSILON) * scale) / scale;
}

const formats = new Map<string, Intl.NumberFormat>();

/** Making a format takes far longer than using it, and long lists are full of amounts. */
function numberFormat(minimumFractionDigits: number, maximumFractionDigits: number): Intl.NumberFormat {
  const key = `${minimumFractionDigits}-${maximumFractionDigits}`;
  const format =
    formats.get(key) ?? new Intl.NumberFormat("en-US", { minimumFractionDigits, maximumFractionDigits });
  formats.set(key, format);
  return format;
}

/** With commas between thousands; what is no number shows as 0. */
export function formatNumber(value: unknown, maxDecimals: number, minDecimals = 0): string {
  return numberFormat(minDecimals, maxDecimals).format(roundTo(toNumber(value), maxDecimals));
}
