export interface LyricOrder {
  lyrics: string;
  qualityTier: string;
  /** "preserve" or "suggest". */
  styleMode: string;
}

/** The only words that the sandbox's assistant knows to be wrong. */
const CORRECTIONS: Record<string, string> = { لاكن: "لكن", هاذا: "هذا", انشاءالله: "إن شاء الله" };
/** It is not sure of these, and leaves them to the person. */
const DOUBTS: Record<string, string> = { ذالك: "ذلك", الذى: "الذي" };

/**
 * Improved lyrics as the phone accepts them: it checks every letter, so that this writes them by itself and shares
 * none of the phone's rules.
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
  const bodyLyrics = lines
    .map((line) => line.replace(/\S+/g, (word) => CORRECTIONS[word] ?? word))
    .join("\n");
  return {
    lyrics: `[Lead Vocal]\n${bodyLyrics
      .replace(/^\n+/, "")
      .trimEnd()
      .replace(/\n{3,}/g, "\n\n")}`,
    bodyLyrics,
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
