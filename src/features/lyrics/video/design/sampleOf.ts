import { displayForm } from "../words/wordForms";

/** What a song sings first, without the labels of its parts, and written as its video writes it. */
export function sampleOf(lyrics: string): string {
  const [firstLine = ""] = lyrics
    .replace(/\[[^\]]*\]/g, "")
    .trim()
    .split("\n");
  return displayForm(firstLine);
}
