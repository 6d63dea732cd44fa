/**
 * A record as the server sent it. Until it has been checked, any field may be missing or have another type than the
 * named one.
 */
export type AsSent<Fields> = { readonly [Field in keyof Fields]?: unknown };

/** The result of a paid order, with the lyrics that it was made for. */
export type AssistantResult = AsSent<{
  /** The lyrics to sing; since contract 8 with bracketed labels. */
  lyrics: string;
  originalLyrics: string;
  /** The corrected lyrics before headings, joins, stanza breaks or labels. */
  bodyLyrics: string;
  corrections: LyricCorrection[];
  /** Readings of single words from which the user can choose. */
  suggestions: unknown[];
  /** The lines with Arabic letters, ascending. */
  reviewedLineIds: number[];
  /** Contract 3. */
  sections: SectionMarker[];
  /** Contract 5. */
  joinAfterLine: number[];
  /** Contract 5. */
  stanzaBeforeLine: number[];
  arrangement: LyricArrangement;
  performance: LyricPerformance;
  stylePrompt: string;
  /** "suggest" or "preserve". If it is missing, "suggest" is meant. */
  styleMode: string;
  negativeTags: string;
  /** The version of the result's format, 2 to 11. It decides how the result is verified. */
  textContractVersion: number;
  reviewPolicy: string;
  qualityTier: "economy" | "professional";
  languageReview: LanguageReview;
  withheldEditCount: number;
  warnings: string[];
  changes: string[];
  assistantMode: string;
}>;

export const CORRECTION_KINDS = ["spelling", "grammar", "pronunciation"] as const;

/** The replacement of one word in the original lyrics. */
export interface LyricCorrection {
  lineId: number;
  tokenIndex: number;
  /** The word exactly as in the original lyrics. */
  original: string;
  replacement: string;
  kind: (typeof CORRECTION_KINDS)[number];
  confidence: "high";
  reason?: string;
  /** Only for a pronunciation that depends on the words around it. */
  endingSound?: "heh";
  endingContext?: "pause" | "dialect";
}

/** The assistant's report about its review. */
export type LanguageReview = AsSent<{
  status: "partial" | "reviewed" | "unconfirmed";
  /** Only the first 20 are ever shown or offered. */
  rejectedEdits: RejectedReviewEdit[];
  rejectedEditCount: number;
  appliedEditCount: number;
  /** The list doesn't contain all withheld edits. */
  rejectionsTruncated: boolean;
  /** The result reached its length limit. */
  budgetLimited: boolean;
}>;

/** An edit that the assistant withheld, and why. */
export type RejectedReviewEdit = AsSent<{
  lineId: number;
  tokenIndex: number;
  original: string;
  replacement: string;
  code: string;
}>;

/** Contract 3: a heading to write before a line of the body. */
export interface SectionMarker {
  beforeLine: number;
  kind: string;
}

export const SECTION_TAGS = [
  "Lead",
  "Verse",
  "Chorus",
  "Bridge",
  "Intro",
  "Interlude",
  "Outro",
  "End",
] as const;
export const SECTION_ROLES = ["lead", "backing", "instrumental"] as const;

export interface LyricSection {
  /** The line of the body that follows the label. A closing section has the index after the last line. */
  lineId: number;
  tag: (typeof SECTION_TAGS)[number];
  role: (typeof SECTION_ROLES)[number];
  /** How to perform it, in Latin letters. */
  direction: string;
  /** The singer, if there is a duet. */
  performer?: "male" | "female";
}

/** A backing group that echoes a line, or some words of it. */
export interface LyricResponse {
  afterLineId: number;
  sourceLineId: number;
  startToken?: number;
  /** The index after the last echoed word. */
  endToken?: number;
  direction: string;
}

export interface LyricArrangement {
  sections: LyricSection[];
  responses: LyricResponse[];
}

export interface LyricPerformance {
  lead: "auto" | "male" | "female" | "duet";
  backing: "none" | "men" | "women" | "mixed";
  strength?: unknown;
  vocalPace?: unknown;
}

export interface RenderedPerformance {
  lyrics: string;
  /** The part of the plan that was used. */
  arrangement: LyricArrangement;
  /** The lyrics have no labels, as they would be too long with them. */
  structureOmitted: boolean;
}

/** Narrows an unchecked value to one of a closed list. */
export function isOneOf<Option extends string>(options: readonly Option[], value: unknown): value is Option {
  return (options as readonly unknown[]).includes(value);
}
