/*
 * Writes the lyrics line by line, with section labels before the lines they introduce and echoes
 * after the lines they follow. The plan goes through keptPlan first, so the loop can rely on its
 * line ids and word ranges. The result is all or nothing: if the labelled text exceeds the limit,
 * the lyrics are returned as they came, with an empty plan.
 */
import type { LyricResponse, RenderedPerformance } from "../result/assistantResult";
import { OUTPUT_MAX_CHARS } from "../result/reviewPolicies";
import { lyricLines } from "../text/lyricText";
import { replacedWords, replacementsOf } from "../text/words";
import { keptPlan } from "./keptPlan";
import { performanceSectionLabel, readPerformance, responseLabel } from "./voices";

/** A label that the user typed. If the plan has labels, it is left out, or the section would have two. */
const TYPED_LABEL = new RegExp(
  "^\\s*\\[(?:Intro|Verse(?: \\d+)?|Chorus|Pre-Chorus|Bridge|Interlude|Outro|End|Female Lead|Male Lead" +
    "|Mixed Chorus|Instrumental|(?:Very )?Short [A-Z -]+ (?:Fill|Ending))(?:[ -][A-Z\\d ,'-]+)?\\]\\s*$",
  "i",
);

/** The corrected lyrics with a label before each section and the echoes of the backing voices. */
export function renderPerformance(
  lyrics: string,
  arrangement: unknown,
  performance: unknown,
  limit = OUTPUT_MAX_CHARS,
  originalLyrics = lyrics,
  corrections: readonly unknown[] = [],
): RenderedPerformance {
  const voices = readPerformance(performance);
  const lines = lyrics.split("\n");
  const originalLines = lyricLines(originalLyrics);
  const replacements = replacementsOf(corrections);
  const sourceWords = (lineId: number) => replacedWords(originalLines[lineId], lineId, replacements);
  const plan = keptPlan(arrangement, voices, lines, sourceWords);
  const hasPlan = plan.sections.length + plan.responses.length > 0;

  // A whole-line echo repeats the line of `lyrics`. A partial one is cut from the original line
  // with the corrections applied, as its positions were checked against those words.
  const echo = ({ sourceLineId, startToken, endToken }: LyricResponse) =>
    startToken === undefined
      ? (lines[sourceLineId] ?? "")
      : sourceWords(sourceLineId).slice(startToken, endToken).join(" ");

  let verses = 0;
  const written: string[] = [];
  // The extra round after the last line writes a closing section such as "[End]".
  for (let lineId = 0; lineId <= lines.length; lineId += 1) {
    for (const section of plan.sections.filter((kept) => kept.lineId === lineId)) {
      // Verses are numbered by their place in the lyrics, so a number that the user typed has no
      // effect.
      if (section.tag === "Verse") verses += 1;
      written.push(performanceSectionLabel(section, voices, verses));
    }
    const line = lines[lineId];
    // Without a plan, the typed labels are the only ones and stay.
    if (line !== undefined && !(hasPlan && TYPED_LABEL.test(line))) written.push(line);
    const response = plan.responses.find((kept) => kept.afterLineId === lineId);
    if (response) written.push(responseLabel(response.direction, voices), echo(response));
  }

  const labelled = written.join("\n");
  return labelled.length <= limit
    ? { lyrics: labelled, arrangement: plan, structureOmitted: false }
    : { lyrics, arrangement: { sections: [], responses: [] }, structureOmitted: true };
}
