import type { AsSent, LyricSection } from "../result/assistantResult";
import { isInteger } from "../text/words";
import type { SungBody } from "./sungBody";

type PlacedSection = AsSent<LyricSection> & Pick<LyricSection, "lineId" | "role">;

/**
 * Places the sections of a song. A sung line can have one instrumental section and one section with a voice. If two of
 * a kind belong to the same line, this decides which one stays.
 */
export function createPlacement(
  body: SungBody,
  { hasBacking, preferPlan }: { hasBacking: boolean; preferPlan: boolean },
) {
  const instrumentals = new Map<number, PlacedSection>();
  const voices = new Map<number, PlacedSection>();
  const typedVoices = new Set<number>();

  function placeVoice(section: AsSent<LyricSection>, lineId: number, isTyped: boolean): void {
    if (lineId === body.lines.length) return;
    if (typedVoices.has(lineId) && !isTyped && !preferPlan) return;
    const isBacking = section.role === "backing" && hasBacking;
    if (isBacking && !isTyped && !preferPlan && voices.has(lineId)) return;
    voices.set(lineId, {
      ...section,
      lineId,
      role: isBacking ? "backing" : "lead",
      tag: isBacking ? "Lead" : section.tag,
    });
    if (isTyped) typedVoices.add(lineId);
  }

  /** `isTyped`: the section comes from a heading in the lyrics. */
  function place(section: AsSent<LyricSection>, isTyped = false): void {
    if (!isInteger(section.lineId) || section.lineId < 0 || section.lineId > body.lines.length) return;
    const lineId = body.nextSung(section.lineId);
    if (section.role !== "instrumental") placeVoice(section, lineId, isTyped);
    else if (!instrumentals.has(lineId) || (preferPlan && !isTyped)) {
      instrumentals.set(lineId, { ...section, lineId, role: "instrumental" });
    }
  }

  return {
    place,
    placeLead: (lineId: number) => place({ lineId, tag: "Lead", role: "lead", direction: "" }),
    hasVoice: (lineId: number) => voices.has(lineId),
    hasSection: (lineId: number) => voices.has(lineId) || instrumentals.has(lineId),
    /** The lines that a backing group sings although no heading says so. */
    untypedBacking: () =>
      [...voices.values()].flatMap(({ role, lineId }) =>
        role === "backing" && !typedVoices.has(lineId) ? [lineId] : [],
      ),
    /** Sorted by line. An instrumental section comes before the voice of the same line. */
    sections: () =>
      [...instrumentals.values(), ...voices.values()].sort((one, other) => one.lineId - other.lineId),
  };
}

export type Placement = ReturnType<typeof createPlacement>;
