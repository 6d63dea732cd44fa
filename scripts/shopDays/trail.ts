/*
 * Turns a played order into a few lines of text for people to read.
 */
import type { Played } from "./play";

/**
 * "A\n  B" becomes "A / B", which is then cut to the length.
 */
const inOneLine = (text: string, length: number) =>
  text
    .split(/\s*\n\s*/)
    .join(" / ")
    .slice(0, length);

/** The questions with their answers, then the outcome. */
export function describePlayed({ questions, verdict, shown }: Played): string {
  const asked = questions.map(({ text, answer }) => `${inOneLine(text, 250)} -> ${answer}`);
  return [...asked, `${verdict ?? "nothing seen"} ${inOneLine(shown, 200)}`].join("\n            ");
}
