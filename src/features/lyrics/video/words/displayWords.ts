import { joinProviderTiming, type LyricDisplayWord, type LyricTimingWord } from "./providerTiming";
import { repairTimes } from "./repairTimes";
import { displayForm, matchingKey } from "./wordForms";

export type { LyricDisplayWord, LyricTimingWord } from "./providerTiming";

const MAX_WORDS = 2500;
const MAX_WORDS_PER_LINE = 10;
const PAUSE_S = 2.5;
const LYRICS_LIMIT = 10_000;
/** A word may start this much earlier than the previous one. */
const DISORDER_S = 0.02;

const FAILURE =
  "تعذر تجهيز توقيت الكلمات من استجابة المزود. يمكنك إعادة التصدير من التوقيت المحفوظ دون شراء توقيت جديد.";

/**
 * Turns the provider's timing into the words that the video shows, line by line. If the lyrics have exactly the same
 * words, their spelling and their lines are used. Throws a text for the user.
 */
export function prepareLyricDisplayWords(
  timing: readonly LyricTimingWord[],
  sourceLyrics = "",
): LyricDisplayWord[] {
  const joined = isWordCount(timing) ? joinProviderTiming(timing) : null;
  if (!joined || !isWordCount(joined.words)) throw new Error(FAILURE);
  const lines = joined.hasLineBreaks ? joined.words : breakLines(joined.words);
  const words = withSourceSpelling(lines, sourceLyrics);
  if (words.some(({ startS }, index) => startS + DISORDER_S < (words[index - 1]?.startS ?? 0))) {
    throw new Error(FAILURE);
  }
  return repairTimes(words);
}

/** Whether it is a list with at least one word and not too many to draw. */
export function isWordCount(words: unknown): boolean {
  return Array.isArray(words) && words.length >= 1 && words.length <= MAX_WORDS;
}

/** For timing without any line break: lines end at pauses, at punctuation, and before they get too long. */
function breakLines(words: readonly LyricDisplayWord[]): LyricDisplayWord[] {
  let lineStart = 0;
  return words.map((word, index) => {
    const next = words[index + 1];
    const lineEnd =
      !next ||
      index - lineStart + 1 === MAX_WORDS_PER_LINE ||
      /[.!؟،؛]$/.test(word.word) ||
      next.startS - word.endS > PAUSE_S;
    if (lineEnd) lineStart = index + 1;
    return { ...word, lineEnd };
  });
}

function withSourceSpelling(words: LyricDisplayWord[], sourceLyrics: string): LyricDisplayWord[] {
  const tokens = sourceLyrics
    .slice(0, LYRICS_LIMIT)
    .split(/\r\n|\r|\n/)
    .flatMap((line) => {
      const sung = line.replace(/\[[^\]]{0,200}\]/gu, " ").split(/\s+/);
      const written = sung.filter((token) => matchingKey(token));
      return written.map((token, index) => ({ token, lineEnd: index === written.length - 1 }));
    });
  const isSameText =
    tokens.length === words.length &&
    tokens.every(({ token }, index) => matchingKey(token) === matchingKey(words[index]?.word ?? ""));
  if (!isSameText) return words;
  return words.map((word, index) => {
    const { token = word.word, lineEnd = word.lineEnd } = tokens[index] ?? {};
    return { ...word, word: displayForm(token), lineEnd };
  });
}
