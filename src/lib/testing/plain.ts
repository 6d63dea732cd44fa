/** The text as the user reads it: without direction marks, and with ordinary spaces. */
export const plain = (written: string | null): string =>
  (written ?? "").replace(/[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, "").replaceAll("\u00a0", " ");
