import bidiFactory from "bidi-js";

/** A part of a word that reads in one direction. */
export interface WordPart {
  /** The word's place in its line. */
  word: number;
  text: string;
  rightToLeft: boolean;
}

/** A row consists of the parts of its words, with a space between two words. */
export type RowItem = WordPart | "space";

const ARABIC_OR_HEBREW = /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFC]/;
const LETTER = /\p{L}/u;

const bidi = bidiFactory();

/**
 * Puts the words of one line into reading order, even if Latin words or digits are among Arabic ones. The returned
 * function lists the words from `first` to before `end` as they appear from left to right.
 */
export function orderWords(words: readonly string[]): (first: number, end: number) => RowItem[] {
  const text = words.join(" ");
  const isLeftToRight = LETTER.test(text) && !ARABIC_OR_HEBREW.test(text);
  const { levels } = bidi.getEmbeddingLevels(text, isLeftToRight ? "ltr" : "rtl");

  let at = 0;
  const itemsOfWords = words.map((word, index) => {
    const parts = splitByLevel(word, levels.subarray(at, at + word.length)).map((part) => ({
      item: { word: index, text: part.text, rightToLeft: part.level % 2 === 1 },
      level: part.level,
    }));
    at += word.length + 1;
    return { parts, levelOfSpace: levels[at - 1] ?? 0 };
  });

  return (first, end) => {
    const row = itemsOfWords
      .slice(first, end)
      .flatMap(({ parts, levelOfSpace }, index, { length }): { item: RowItem; level: number }[] =>
        index === length - 1 ? parts : [...parts, { item: "space", level: levelOfSpace }],
      );
    return fromLeftToRight(row).map(({ item }) => item);
  };
}

function splitByLevel(word: string, levels: Uint8Array): { text: string; level: number }[] {
  const parts: { text: string; level: number }[] = [];
  for (let index = 0; index < word.length; index += 1) {
    const level = levels[index] ?? 0;
    const last = parts.at(-1);
    if (last?.level === level) last.text += word[index];
    else parts.push({ text: word[index] ?? "", level });
  }
  return parts;
}

/** Rule L2 of Unicode's bidi algorithm: from the highest level down, reverses runs at that level or above. */
function fromLeftToRight<T extends { level: number }>(items: readonly T[]): T[] {
  const ordered = [...items];
  const highest = Math.max(0, ...items.map(({ level }) => level));
  for (let level = highest; level > 0; level -= 1) {
    for (let start = 0; start < ordered.length; start += 1) {
      let end = start;
      while ((ordered[end]?.level ?? -1) >= level) end += 1;
      if (end > start) ordered.splice(start, end - start, ...ordered.slice(start, end).reverse());
      start = end;
    }
  }
  return ordered;
}
