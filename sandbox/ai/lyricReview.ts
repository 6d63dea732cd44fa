export interface LyricOrder {
  lyrics: string;
  qualityTier: string;
  /** "preserve" or "suggest". */
  styleMode: string;
}

/** The only mistakes that the sandbox's assistant corrects. */
const CORRECTIONS: Record<string, string> = { لاكن: "لكن", هاذا: "هذا", انشاءالله: "إن شاء الله" };
/** The assistant isn't sure about these words and asks the user. */
const DOUBTS: Record<string, string> = { ذالك: "ذلك", الذى: "الذي" };

/**
 * Improved lyrics as the phone accepts them. The phone checks every letter, so this code has its own rules and shares none
 * with the phone.
 */
export function improveLyrics({ lyrics, qualityTier, styleMode }: LyricOrder) {
  const lines = lyrics.split(/\r\n?|\n/);
  const words = lines.flatMap((line, lineId) =>
    line
      .split(/\s+/)
      .filter(Boolean)
      .map((original, tokenIndex) => ({ lineId, tokenIndex, original })),
  );
  const corrections = words.flatMap((word) => {
    const replacement = CORRECTIONS[word.original];
    if (!replacement) return [];
    return [{ ...word, replacement, kind: "spelling", confidence: "high", reason: "خطأ إملائي شائع" }];
  });
  const rejectedEdits = words.flatMap((word) => {
    const replacement = DOUBTS[word.original];
    return replacement ? [{ ...word, replacement, code: "not_applied" }] : [];
  });
  const body = lines.map((line) => line.replace(/\S+/g, (word) => CORRECTIONS[word] ?? word));
  return {
    lyrics: withLabels(body),
    bodyLyrics: body.join("\n"),
    corrections,
    suggestions: [],
    reviewedLineIds: lines.flatMap((line, lineId) => (/[\u0621-\u064A]/.test(line) ? [lineId] : [])),
    arrangement: {},
    performance: { lead: "auto", backing: "none" },
    stylePrompt: styleMode === "preserve" ? "" : "Yemeni pop, warm oud, soft percussion, heartfelt vocal",
    styleMode,
    negativeTags: styleMode === "preserve" ? "" : "heavy metal, distorted guitar",
    textContractVersion: 11,
    reviewPolicy: "direct-v3",
    qualityTier,
    languageReview: {
      status: rejectedEdits.length ? "partial" : "reviewed",
      rejectedEdits,
      rejectedEditCount: rejectedEdits.length,
    },
  };
}

const HEADING =
  /^\s*\[(Intro|Interlude|Outro|End|Verse|Chorus|Pre-Chorus|Bridge|Lead Vocal)(?:[ -][^\]]*)?\]\s*$/i;
const WITHOUT_VOICE: Record<string, string> = {
  intro: "[Intro]",
  interlude: "[Interlude]",
  outro: "[End]",
  end: "[End]",
};
const PARTS: Record<string, string> = { chorus: "Chorus - ", bridge: "Bridge - " };

/** Puts the singer's name before each part, and removes headings that were typed or came with an earlier result. */
function withLabels(lines: readonly string[]): string {
  let verses = 0;
  let music = "";
  let voice = "[Lead Vocal]";
  const written: string[] = [];
  for (const line of lines) {
    const heading = HEADING.exec(line)?.[1]?.toLowerCase();
    if (heading && WITHOUT_VOICE[heading]) {
      music = WITHOUT_VOICE[heading];
    } else if (heading) {
      if (heading === "verse") verses += 1;
      voice = `[${heading === "verse" ? `Verse ${verses} - ` : (PARTS[heading] ?? "")}Lead Vocal]`;
    } else if (line.trim()) {
      written.push(...[music, voice].filter(Boolean), line);
      music = "";
      voice = "";
      continue;
    }
    written.push(heading ? "" : line);
  }
  if (music === "[End]") written.push(music);
  return written
    .join("\n")
    .replace(/\n{3,}/g, "\n\n")
    .trim();
}
