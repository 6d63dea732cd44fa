import { prepareLyricDisplayWords } from "../words/displayWords";

/** What a song sings first, divided into lines and written as its video does it; "" where that can't be told. */
export function sampleOf(lyrics: string): string {
  // As the provider's timing holds them, of which one piece may not be longer.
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
