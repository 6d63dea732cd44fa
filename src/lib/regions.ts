import { text } from "./text";

export type Region = "north" | "south";

/** Whatever doesn't name the north means the south. */
export function normalizeUserRegion(value: unknown): Region {
  return text(value).toLowerCase() === "north" ? "north" : "south";
}
