import { asList, asRecord, type Values } from "../../../../lib/values";
import { bare } from "../text/arabic";
import { isInteger, replacedWords, type Replacements } from "../text/words";
import { MAX_RESPONSES } from "./keptPlan";
import type { Placement } from "./placement";
import type { SungBody } from "./sungBody";

/** Two lines have the same words if these texts are equal. */
const sung = (line: string | undefined) => bare(line).trim();

/** The plan's echoes, without those that have the same words as the next sung line. */
export function distinctResponses(
  responses: unknown,
  body: SungBody,
  originalLyrics: string,
  replacements: Replacements,
): (Values & { afterLineId: number })[] {
  const originalLines = originalLyrics.split("\n");
  return asList(responses)
    .slice(0, MAX_RESPONSES)
    .map(asRecord)
    .flatMap((response) => {
      const { afterLineId, sourceLineId, startToken, endToken } = response;
      if (!isInteger(afterLineId) || !isInteger(sourceLineId)) return [];
      const words = () =>
        replacedWords(originalLines[sourceLineId], sourceLineId, replacements)
          .slice(Number(startToken), isInteger(endToken) ? endToken : undefined)
          .join(" ");
      const isWholeLine = startToken === undefined || startToken === null;
      const echo = sung(isWholeLine ? body.lines[sourceLineId] : words());
      const next = sung(body.lines[body.nextSung(afterLineId + 1)]);
      return echo && echo !== next ? [{ ...response, afterLineId }] : [];
    });
}

/** If a line is sung several times in a row, the backing group and the lead take turns. */
export function placeRepetitions(body: SungBody, placement: Placement): void {
  let repeated = 0;
  let before: string | null = null;
  for (const lineId of body.sungLines) {
    const words = sung(body.lines[lineId]);
    repeated = words === before ? repeated + 1 : 0;
    before = words;
    if (repeated === 0 || placement.hasVoice(lineId)) continue;
    if (repeated % 2 === 0) placement.placeLead(lineId);
    else placement.place({ lineId, tag: "Lead", role: "backing", direction: "Unified Response - Unison" });
  }
}
