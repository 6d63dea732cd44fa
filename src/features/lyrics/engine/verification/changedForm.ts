/*
 * Writes again the form that a result claims for its lyrics, so that the caller can compare the
 * two texts. Contracts 3 and 5 send their changes as line indexes, from which the whole text is
 * built, or null if a change breaks a rule. Contract 7 sends no such list, so its lyrics are read
 * line by line against the body instead.
 */
import { asRecord, ownValue } from "../../../../lib/values";
import { isBlank } from "../text/lyricText";
import { isInteger } from "../text/words";

/** How contracts 3, 5 and 7 change the form of corrected lyrics: headings, joined lines and stanzas. */

const MAX_CHANGES = 24;
const MAX_JOINED_LINE_LENGTH = 160;
/**
 * Case counts, and verse numbers run from 1 to 99.
 */
const SIMPLE_HEADING = /^\[(?:Verse [1-9]\d?|Chorus|Bridge|Intro|Outro)(?: - (?:Male|Female|Duet))?\]$/;

const HEADINGS: Readonly<Record<string, string>> = {
  intro: "Intro",
  verse: "Verse",
  pre_chorus: "Pre-Chorus",
  chorus: "Chorus",
  bridge: "Bridge",
  interlude: "Interlude",
  final_chorus: "Final Chorus",
  outro: "Outro",
};

/** Contract 3: the body with its headings; null if one of them isn't allowed at its place. */
export function withHeadings(lines: readonly string[], sections: unknown): string | null {
  if (!Array.isArray(sections) || sections.length > MAX_CHANGES) return null;
  const headings = lines.map((): string[] => []);
  // Headings at the index after the last line have no entry in the list above and are collected
  // here.
  const closing: string[] = [];
  const seen = new Set<string>();
  let previousLine = 0;
  let verses = 0;
  for (const { beforeLine, kind } of sections.map(asRecord)) {
    const heading = typeof kind === "string" ? ownValue(HEADINGS, kind) : undefined;
    if (!heading || !isInteger(beforeLine)) return null;
    // Equal indexes may follow each other, so one line can have several headings, in the order
    // sent. Starting from 0 also refuses negative indexes.
    if (beforeLine < previousLine || beforeLine > lines.length) return null;
    if (beforeLine === lines.length && kind !== "outro") return null;
    if (seen.has(`${beforeLine}:${kind}`)) return null;
    seen.add(`${beforeLine}:${kind}`);
    previousLine = beforeLine;
    if (kind === "verse") verses += 1;
    // A marker carries no verse number; verses are counted in their order.
    (headings[beforeLine] ?? closing).push(kind === "verse" ? `[Verse ${verses}]` : `[${heading}]`);
  }
  return [...lines.flatMap((line, lineId) => [...(headings[lineId] ?? []), line]), ...closing].join("\n");
}

const isListOfChanges = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.length <= MAX_CHANGES && new Set(value).size === value.length;

/**
 * Contract 5: the body with some lines joined and others divided into stanzas; null if one of these changes isn't
 * allowed.
 */
export function inStanzas(
  lines: readonly string[],
  joinAfterLine: unknown,
  stanzaBeforeLine: unknown,
): string | null {
  if (!isListOfChanges(joinAfterLine) || !isListOfChanges(stanzaBeforeLine)) return null;
  // Gives undefined for a blank line and for an index outside the lyrics.
  const written = (lineId: unknown) =>
    isInteger(lineId) && !isBlank(lines[lineId] ?? "") ? lines[lineId] : undefined;
  for (const lineId of joinAfterLine) {
    const line = written(lineId);
    const next = isInteger(lineId) ? written(lineId + 1) : undefined;
    if (line === undefined || next === undefined) return null;
    // The 1 is the joining space: 80 + 1 + 79 is allowed, 80 + 1 + 80 is not.
    if (line.length + 1 + next.length > MAX_JOINED_LINE_LENGTH) return null;
  }
  for (const lineId of stanzaBeforeLine) {
    if (!isInteger(lineId) || written(lineId) === undefined || written(lineId - 1) === undefined) return null;
    // A join takes precedence in gapBefore, so this stanza break would be lost without notice.
    if (joinAfterLine.includes(lineId - 1)) return null;
  }
  const gapBefore = (lineId: number) => {
    if (joinAfterLine.includes(lineId - 1)) return " ";
    return stanzaBeforeLine.includes(lineId) ? "\n\n" : "\n";
  };
  return lines.map((line, lineId) => (lineId === 0 ? line : gapBefore(lineId) + line)).join("");
}

/** Contract 7: the body, line for line, with a few simple headings between its lines. */
export function isBodyWithHeadings(body: string, lyrics: string): boolean {
  const bodyLines = body.split("\n");
  let matched = 0;
  let headings = 0;
  for (const line of lyrics.split("\n")) {
    // Body lines are tried first, so a body line that itself reads [Chorus] isn't taken for an
    // added heading.
    if (matched < bodyLines.length && line === bodyLines[matched]) matched += 1;
    else if (SIMPLE_HEADING.test(line)) headings += 1;
    else return false;
  }
  // If the lyrics end too early, some body lines are still unmatched.
  return matched === bodyLines.length && headings <= MAX_CHANGES;
}
