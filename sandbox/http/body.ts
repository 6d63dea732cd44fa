import { refuse } from "./replies";

export type Body = Record<string, unknown>;

/** What a request's text holds; a request without one holds nothing. */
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

/** A finite number, given as a number or as its text; anything else is 0. */
export function number(value: unknown): number {
  const read = typeof value === "number" ? value : Number(text(value));
  return Number.isFinite(read) ? read : 0;
}
