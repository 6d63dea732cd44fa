import type { Reply } from "./replies";

const AMOUNTS = /amount|price|balance|total|fee|cost|yer/i;

/**
 * The same reply as another server may write it: `RC` alone and as text, amounts as text, empty and unknown fields. The
 * journeys in the browser get this shape, all other tests the usual one.
 */
export function inOtherShape({ success, RC, ...fields }: Reply): Reply {
  const outcome = RC === undefined ? { success } : { RC: String(RC) };
  return { error: null, unknownField: {}, ...(amountsAsText(fields) as Reply), ...outcome };
}

function amountsAsText(value: unknown, name = ""): unknown {
  if (Array.isArray(value)) return value.map((entry) => amountsAsText(entry, name));
  if (value && typeof value === "object") {
    return Object.fromEntries(Object.entries(value).map(([key, entry]) => [key, amountsAsText(entry, key)]));
  }
  return typeof value === "number" && AMOUNTS.test(name) ? String(value) : value;
}
