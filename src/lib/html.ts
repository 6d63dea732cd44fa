import { text } from "./text";

const ENTITIES: Record<string, string> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#039;",
};

export function escapeHtml(value?: unknown): string {
  return text(value).replace(/[&<>"']/g, (character) => ENTITIES[character] ?? character);
}

/** A number, date, phone number or reference that keeps its order inside a right-to-left page; needs `NUMBER_STYLE`. */
export function numberSpan(value?: unknown): string {
  return `<span class="num">${escapeHtml(value)}</span>`;
}

/** `isolate`, as `bidi-override` would also reverse the Arabic letters of a unit or name beside the digits. */
export const NUMBER_STYLE = ".num { direction: ltr; unicode-bidi: isolate; display: inline-block; }";
