const SAMPLE_WORDS = 6;

/** The first words that a song sings, without the labels of its parts. */
export function sampleOf(lyrics: string): string {
  const sung = lyrics.replace(/\[[^\]]*\]/g, " ");
  return (sung.match(/\S+/g) ?? []).slice(0, SAMPLE_WORDS).join(" ");
}
