import { prepareLyricDisplayWords } from "../words/displayWords";

/** The song's first line, as its video shows it; empty if there is none. */
export function sampleOf(lyrics: string): string {
  // Divides the lyrics like the provider's timing, whose pieces have at most 200 characters.
  const pieces = lyrics.match(/[^]{1,200}/g) ?? [];
  try {
    const words = prepareLyricDisplayWords(pieces.map((word) => ({ word, startS: 0, endS: 0 })));
    return words
      .slice(0, words.findIndex(({ lineEnd }) => lineEnd) + 1)
      .map(({ word }) => word)
      .join(" ");
  } catch {
    return "";
  }
}
