import { refuse } from "./replies";

export type Body = Record<string, unknown>;

/** Parses a request's body. Without one, returns an empty record. */
export function readBody(bodyText: unknown): Body {
  if (typeof bodyText !== "string" || !bodyText) return {};
  try {
    const value: unknown = JSON.parse(bodyText);
    if (typeof value === "object" && value !== null && !Array.isArray(value)) return value as Body;
  } catch {
    // refused below
  }
  return refuse("بيانات الطلب غير مقروءة.", {}, 400);
}

export function text(value: unknown): string {
  return typeof value === "string" || typeof value === "number" ? String(value).trim() : "";
}

/** Reads a number or its text. Anything else is 0. */
export function number(value: unknown): number {
  const read = typeof value === "number" ? value : Number(text(value));
  return Number.isFinite(read) ? read : 0;
}
