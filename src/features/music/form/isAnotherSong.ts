/** With fewer words it isn't known yet which song is being entered. */
const MIN_WORDS = 3;

/** True if the entered lyrics are those of another song: less than half of the shorter text's words are in the other. */
export function isAnotherSong(known: string, entered: string): boolean {
  const knownWords = wordsOf(known);
  const enteredWords = wordsOf(entered);
  const common = [...enteredWords].filter((word) => knownWords.has(word)).length;
  return enteredWords.size >= MIN_WORDS && common < Math.min(knownWords.size, enteredWords.size) / 2;
}

/** Without vowel marks and without labels such as "[Female Lead]", which many songs have. */
const wordsOf = (lyrics: string): ReadonlySet<string> =>
  new Set(
    lyrics
      .replace(/\[[^\]]*\]/g, " ")
      .normalize("NFC")
      .replace(/\p{M}/gu, "")
      .match(/[\p{L}\p{N}]+/gu),
  );
