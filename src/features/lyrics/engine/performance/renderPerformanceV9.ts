import { asList, asRecord } from "../../../../lib/values";
import type { RenderedPerformance } from "../result/assistantResult";
import { OUTPUT_MAX_CHARS } from "../result/reviewPolicies";
import { replacementsOf } from "../text/words";
import { distinctResponses, placeRepetitions } from "./echoes";
import { MAX_SECTIONS } from "./keptPlan";
import { createPlacement } from "./placement";
import { renderPerformance } from "./renderPerformance";
import { readSungBody } from "./sungBody";
import { readPerformance } from "./voices";

export interface PlacementOptions {
  /** The plan wins over headings that the user typed. Off by default; the other options are on. */
  preferPlan?: boolean;
  /** If a line repeats the previous one, the backing group sings it. */
  inferRepeatedRoles?: boolean;
  /** After a backing group, the lead sings again. */
  inferLeadReturn?: boolean;
}

/** Labels the lyrics from three sources: headings that the user typed, the plan, and repeated lines. */
export function renderPerformanceV9(
  lyrics: string,
  arrangement: unknown,
  performance: unknown,
  limit = OUTPUT_MAX_CHARS,
  originalLyrics = lyrics,
  corrections: readonly unknown[] = [],
  options: PlacementOptions = {},
): RenderedPerformance {
  const voices = readPerformance(performance);
  const plan = asRecord(arrangement);
  const body = readSungBody(lyrics);
  const hasBacking = voices.backing !== "none";
  const preferPlan = options.preferPlan === true;
  const placement = createPlacement(body, { hasBacking, preferPlan });

  body.headings.forEach((heading, lineId) => heading && placement.place({ ...heading, lineId }, true));
  // If the user has typed where the backing group sings, the plan's voices aren't used.
  const typedBacking = !preferPlan && body.headings.some((heading) => heading?.role === "backing");
  for (const section of asList(plan.sections).slice(0, MAX_SECTIONS).map(asRecord)) {
    if (!typedBacking || section.role === "instrumental") placement.place(section);
  }
  const opening = body.nextSung(0);
  if (!placement.hasVoice(opening)) placement.placeLead(opening);

  const responses = typedBacking
    ? []
    : distinctResponses(plan.responses, body, originalLyrics, replacementsOf(corrections));
  if (hasBacking && !typedBacking && options.inferRepeatedRoles !== false) placeRepetitions(body, placement);
  if (options.inferLeadReturn !== false) {
    for (const lineId of placement.untypedBacking()) {
      const next = body.nextSung(lineId + 1);
      if (!placement.hasSection(next)) placement.placeLead(next);
    }
  }
  for (const { afterLineId } of responses) {
    const next = body.nextSung(afterLineId + 1);
    if (!placement.hasVoice(next)) placement.placeLead(next);
  }

  const sections = placement.sections().slice(0, MAX_SECTIONS);
  const rendered = renderPerformance(
    body.withoutHeadings,
    { sections, responses },
    voices,
    limit,
    originalLyrics,
    corrections,
  );
  return {
    ...rendered,
    lyrics: rendered.structureOmitted ? lyrics : rendered.lyrics.replace(/\n{3,}/g, "\n\n").trim(),
  };
}
