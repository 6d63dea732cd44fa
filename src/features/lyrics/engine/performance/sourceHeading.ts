/*
 * Reads a bracketed line such as "[Verse 2 - soft]" as a section with a tag, a role, a direction
 * and, if named, a singer. The role is settled first, because the tag and the direction depend on
 * it. A bracketed line that doesn't start with a known English word gives null, like ordinary
 * text.
 */
import type { LyricSection } from "../result/assistantResult";

const HEADING = /^\s*\[([A-Za-z][A-Za-z0-9 ,'-]{0,160})\]\s*$/;
const KNOWN =
  /^(?:Intro|Verse|Chorus|Pre-Chorus|Bridge|Interlude|Outro|End|Lead|Female|Male|Mixed|Instrumental|Backing|Short|Very Short)\b/i;
const INSTRUMENTAL = /^(?:Intro|Interlude|Outro|End|Instrumental|Short|Very Short)\b/i;
const BACKING = /(?:^| - )(?:Mixed|Male|Female) (?:Chorus|Choir)|^Backing\b/i;
const VOICE = /\b(?:male|female|men|women|mixed|duet|lead|chorus|choir)\b/i;
const BARE_INSTRUMENTAL = /^(?:Intro|End|Outro|Interlude)$/i;

type HeadingSection = Omit<LyricSection, "lineId">;

function roleOf(label: string): HeadingSection["role"] {
  // This test comes first, so "Intro - Male Chorus" is instrumental although it names a chorus.
  if (INSTRUMENTAL.test(label)) return "instrumental";
  return BACKING.test(label) ? "backing" : "lead";
}

function tagOf(label: string, role: HeadingSection["role"]): HeadingSection["tag"] {
  if (role === "instrumental") {
    if (/^(?:End|Outro)/i.test(label)) return "End";
    return /^Intro/i.test(label) ? "Intro" : "Interlude";
  }
  if (role === "backing") return "Lead";
  // The tag must open the label: "Verse 2" gives "Verse", but "Pre-Chorus" gives "Lead".
  return (
    (["Verse", "Chorus", "Bridge"] as const).find((tag) => new RegExp(`^${tag}`, "i").test(label)) ?? "Lead"
  );
}

/** The heading's instructions for the performance, without its part and its voices. */
function directionOf(label: string, role: HeadingSection["role"]): string {
  const [, ...details] = label.split(" - ");
  // A detail with a voice word is dropped whole, so "Verse - Male Lead - soft" leaves "soft".
  if (details.length) return details.filter((detail) => !VOICE.test(detail)).join(" - ");
  // A label such as "Short Drum Fill" becomes the direction itself, or its wording would be lost
  // behind the tag "Interlude".
  return role === "instrumental" && !BARE_INSTRUMENTAL.test(label) ? label : "";
}

function performerOf(label: string): HeadingSection["performer"] {
  // "Female Lead" also contains "male lead", so it must be tested first.
  if (/Female Lead/i.test(label)) return "female";
  return /Male Lead/i.test(label) ? "male" : undefined;
}

/** The section that a typed heading starts; null if the line is sung. */
export function sourceHeading(line: string): HeadingSection | null {
  const label = HEADING.exec(line)?.[1];
  if (!label || !KNOWN.test(label)) return null;
  const role = roleOf(label);
  return {
    tag: tagOf(label, role),
    role,
    direction: directionOf(label, role).slice(0, 80),
    performer: performerOf(label),
  };
}
