/*
 * Checks which voices a performance has and words the bracketed labels for sections and echoes.
 * The keys of the two label tables are also the values that readPerformance accepts, so a new
 * voice needs an entry there. The label functions expect a checked performance, as they look up
 * its voices without a fallback.
 */
import { asRecord } from "../../../../lib/values";
import { isOneOf, type LyricPerformance, type LyricSection } from "../result/assistantResult";

const LEAD_LABELS: Readonly<Record<LyricPerformance["lead"], string>> = {
  auto: "Lead Vocal",
  male: "Male Lead",
  female: "Female Lead",
  duet: "Male and Female Duet",
};

const CHORUS_LABELS: Readonly<Record<LyricPerformance["backing"], string>> = {
  none: "",
  men: "Male Chorus",
  women: "Female Chorus",
  mixed: "Mixed Chorus - Men and Women Together",
};

function isPerformance(performance: unknown): performance is LyricPerformance {
  const { lead, backing } = asRecord(performance);
  return isOneOf(Object.keys(LEAD_LABELS), lead) && isOneOf(Object.keys(CHORUS_LABELS), backing);
}

/** The voices of a plan. Throws if they are unknown, as nothing can be labelled without them. */
export function readPerformance(performance: unknown): LyricPerformance {
  if (!isPerformance(performance)) throw new Error("MUSIC_ASSIST_PERFORMANCE_INVALID");
  return performance;
}

function voiceLabel({ role, performer }: LyricSection, { lead, backing }: LyricPerformance): string {
  if (role === "instrumental") return "";
  if (role === "backing") return CHORUS_LABELS[backing];
  // A performer counts only in a duet; a duet section without one is labelled for both singers.
  return LEAD_LABELS[(lead === "duet" && performer) || lead];
}

/**
 * Empty parts vanish together with their separator, so callers can pass "" for what doesn't apply.
 */
function label(...parts: string[]): string {
  return `[${parts.filter(Boolean).join(" - ")}]`;
}

export function performanceSectionLabel(
  section: LyricSection,
  performance: LyricPerformance,
  verseNumber: number,
): string {
  const { tag, direction } = section;
  const part = tag === "Verse" ? `Verse ${verseNumber}` : tag;
  // Verse 2 with a male lead and the direction "soft" gives "[Verse 2 - Male Lead - soft]". The
  // tag "Lead" is left out, as the voice label already says who sings.
  return label(tag === "Lead" ? "" : part, voiceLabel(section, performance), direction);
}

export function responseLabel(direction: string, { backing }: LyricPerformance): string {
  return label(CHORUS_LABELS[backing], direction);
}
