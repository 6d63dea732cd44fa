import { asList, asRecord, type Values } from "../../../../lib/values";
import type { RenderedPerformance } from "../result/assistantResult";
import { OUTPUT_MAX_CHARS } from "../result/reviewPolicies";
import { textOf } from "../text/lyricText";
import { renderPerformanceV9 } from "./renderPerformanceV9";

const MANNER = "(?:(?:shout|scream|rush|robotic|nasal)\\w*|male|female|men|women)";
const SEPARATOR = "(?:\\s*,\\s*(?:(?:and|or)\\s+)?|\\s+(?:and|or)\\s+)";
/** Finds what a direction excludes, such as "no shouting" or "without any female or male voices". */
const NEGATED = new RegExp(
  `\\b(?:no|not|never|without)\\s+(?:(?:any|too|excessive)\\s+)?${MANNER}(?:${SEPARATOR}${MANNER})*\\b`,
  "gi",
);
const VOICES = /\b(?:male|female|men|women|mixed|lead|choir|chorus|duet)\b/gi;

/**
 * True if the direction asks for another voice than the one that sings, or for a manner that the performance excludes.
 */
function contradicts(direction: string, role: unknown, performance: Values): boolean {
  const wanted = direction.replace(NEGATED, "");
  const voice = role === "backing" ? performance.backing : performance.lead;
  return (
    ((voice === "male" || voice === "men") && /\b(?:female|women)\b/i.test(wanted)) ||
    ((voice === "female" || voice === "women") && /\b(?:male|men)\b/i.test(wanted)) ||
    (performance.strength === "powerful" && /\b(?:shout|scream)/i.test(wanted)) ||
    (!!performance.vocalPace && performance.vocalPace !== "brisk" && /\brush/i.test(wanted))
  );
}

function withoutVoices(direction: string): string {
  return direction
    .replace(VOICES, "")
    .replace(/\s{2,}/g, " ")
    .replace(/^[- ,]+|[- ,]+$/g, "")
    .slice(0, 80);
}

/** Labels the lyrics by the plan alone. */
export function renderContextualPerformance(
  body: string,
  arrangement: unknown,
  performance: unknown,
  limit = OUTPUT_MAX_CHARS,
  originalLyrics = body,
  corrections: readonly unknown[] = [],
  /** `retainDirections`: directions stay as written unless they contradict the performance. */
  options: { retainDirections?: boolean } = {},
): RenderedPerformance {
  const voices = asRecord(performance);
  const plan = asRecord(arrangement);
  const sections = asList(plan.sections)
    .map(asRecord)
    .map((section) => {
      const direction = textOf(section.direction);
      const retained = contradicts(direction, section.role, voices) ? "" : direction;
      return { ...section, direction: options.retainDirections ? retained : withoutVoices(direction) };
    });
  return renderPerformanceV9(body, { ...plan, sections }, performance, limit, originalLyrics, corrections, {
    preferPlan: true,
    inferRepeatedRoles: false,
    inferLeadReturn: false,
  });
}
