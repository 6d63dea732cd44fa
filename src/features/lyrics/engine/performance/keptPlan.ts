/*
 * Reduces an unchecked plan to the sections and echoes that can be rendered with the given lyrics
 * and voices. Entries are judged one by one: an invalid one is skipped without harming the rest,
 * and if two compete for the same place, the earlier one stays. Line ids count from 0 in the given
 * lines, while the word positions of an echo refer to what the caller's sourceWords returns.
 */
import { asList, asRecord, firstPresent } from "../../../../lib/values";
import {
  isOneOf,
  type LyricArrangement,
  type LyricPerformance,
  type LyricResponse,
  type LyricSection,
  SECTION_ROLES,
  SECTION_TAGS,
} from "../result/assistantResult";
import { hasArabicLetter } from "../text/arabic";
import { isInteger } from "../text/words";

export const MAX_SECTIONS = 48;
export const MAX_RESPONSES = 12;
const FARTHEST_ECHO = 8;

/** A direction becomes part of the lyrics, so it may only have plain Latin words. */
function cleanDirection(direction: unknown): string {
  // The pattern is tested before the trim, so "soft " becomes "soft", but " soft", Arabic text or
  // more than 80 characters give an empty direction. Brackets and line breaks can't pass, so a
  // direction can't break out of its label.
  return typeof direction === "string" && /^[A-Za-z][A-Za-z ,'-]{0,79}$/.test(direction)
    ? direction.trim()
    : "";
}

function keptSections(sections: unknown, lineCount: number, performance: LyricPerformance): LyricSection[] {
  const kept: LyricSection[] = [];
  // The cap comes before the checks, so invalid entries use up places too.
  for (const entry of asList(sections).slice(0, MAX_SECTIONS)) {
    const { lineId, tag, role, direction, performer } = asRecord(entry);
    if (!isInteger(lineId) || lineId < 0 || lineId > lineCount) continue;
    if (!isOneOf(SECTION_TAGS, tag) || !isOneOf(SECTION_ROLES, role)) continue;
    // The id lineCount is one past the last line. With two lines, id 2 may hold "End" but not
    // "Verse", as no line follows that it could introduce.
    if (lineId === lineCount && tag !== "End" && tag !== "Outro") continue;
    if (role === "backing" && performance.backing === "none") continue;
    const sameLine = kept.filter((section) => section.lineId === lineId);
    // A line has room for two sections, and their roles must differ.
    if (sameLine.length === 2 || sameLine.some((section) => section.role === role)) continue;
    const isOneOfDuet = performance.lead === "duet" && (performer === "male" || performer === "female");
    kept.push({ lineId, tag, role, direction: cleanDirection(direction), ...(isOneOfDuet && { performer }) });
  }
  return kept;
}

/** The echoed words of a line. An empty record means the whole line, and null an invalid entry. */
function echoedWords(startToken: unknown, endToken: unknown, wordCount: number) {
  if (firstPresent(startToken, endToken) === undefined) return {};
  if (!isInteger(startToken) || !isInteger(endToken)) return null;
  // The end is exclusive: of three words, 1 and 3 select the second and the third. Equal bounds
  // would select nothing and are invalid.
  return startToken >= 0 && startToken < endToken && endToken <= wordCount ? { startToken, endToken } : null;
}

function keptResponses(
  responses: unknown,
  lines: readonly string[],
  sourceWords: (lineId: number) => readonly string[],
): LyricResponse[] {
  const kept: LyricResponse[] = [];
  for (const entry of asList(responses).slice(0, MAX_RESPONSES)) {
    const { afterLineId, sourceLineId, startToken, endToken, direction } = asRecord(entry);
    if (!isInteger(afterLineId) || afterLineId < 0 || afterLineId >= lines.length) continue;
    if (!isInteger(sourceLineId) || sourceLineId < 0 || sourceLineId > afterLineId) continue;
    if (afterLineId - sourceLineId > FARTHEST_ECHO || !hasArabicLetter(lines[sourceLineId] ?? "")) continue;
    if (kept.some((response) => response.afterLineId === afterLineId)) continue;
    const words = echoedWords(startToken, endToken, sourceWords(sourceLineId).length);
    if (!words) continue;
    const manner = cleanDirection(direction) || "Unified Response - Unison";
    kept.push({ afterLineId, sourceLineId, direction: manner, ...words });
  }
  return kept;
}

/** The part of an unchecked plan that fits these lyrics and voices. */
export function keptPlan(
  arrangement: unknown,
  performance: LyricPerformance,
  lines: readonly string[],
  sourceWords: (lineId: number) => readonly string[],
): LyricArrangement {
  const { sections, responses } = asRecord(arrangement);
  return {
    sections: keptSections(sections, lines.length, performance),
    responses: performance.backing === "none" ? [] : keptResponses(responses, lines, sourceWords),
  };
}
