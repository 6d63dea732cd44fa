/** A text that became too long elsewhere is shown whole; it can only be shortened then. */
export const room = (text: string, limit: number): number => Math.max(limit, text.length);
