const MOST_WORDS = 8;

/** What a song sings first, without the labels of its parts. */
export function sampleOf(lyrics: string): string {
  const [firstLine = ""] = lyrics
    .replace(/\[[^\]]*\]/g, "")
    .trim()
    .split("\n");
  return firstLine.split(/\s+/).slice(0, MOST_WORDS).join(" ");
}
