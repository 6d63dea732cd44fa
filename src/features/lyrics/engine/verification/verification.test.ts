/*
 * Tests the verification from its entry point, with the real renderers. RESULTS holds one accepted
 * result for each kind of contract that is tested, and isAccepted puts a test's changes over it.
 * The refusals mostly change a few fields and keep the others consistent, so that the rule in
 * question has to catch them. The last tests look at limits and at the final ta marbuta.
 */
import type { AssistantResult } from "../result/assistantResult";
import { assistantOutputLimit } from "../result/reviewPolicies";
import { canApplyMusicAssistantResult } from "./canApplyMusicAssistantResult";

const ORIGINAL = "قال احمد لي\n\nفي المدرسة،\nيا ليل";
const CORRECTED = "قال أحمد لي\n\nفي المدرسة،\nيا ليل";
/**
 * Only the form of the alef changes, which foldHamza treats as the same letter, so the spelling
 * review allows it, too.
 */
const AHMAD = {
  lineId: 0,
  tokenIndex: 1,
  original: "احمد",
  replacement: "أحمد",
  kind: "spelling",
  confidence: "high",
};
const PLAN = {
  performance: { lead: "auto", backing: "none" },
  arrangement: { sections: [{ lineId: 3, tag: "Chorus", role: "lead", direction: "soft" }] },
};
/**
 * Contracts 9 and 11 also open with a label for the lead voice. Contract 8 doesn't, so its entry
 * below removes that line.
 */
const LABELLED = "[Lead Vocal]\nقال أحمد لي\n\nفي المدرسة،\n[Chorus - Lead Vocal - soft]\nيا ليل";
const DIRECT = {
  reviewPolicy: "direct-v3",
  qualityTier: "economy",
  suggestions: [],
  reviewedLineIds: [0, 2, 3],
};

/** One accepted result of each contract. */
const RESULTS: Readonly<Record<string, AssistantResult>> = {
  none: { lyrics: "قالَ احمدُ لي\n\nفي المدرسة،\nيا ليل" },
  2: { lyrics: "قالَ أحمد لي\n\nفي المدرسة،\nيا ليل" },
  3: {
    lyrics: "[Verse 1]\nقال أحمد لي\n\n[Verse 2]\n[Pre-Chorus]\nفي المدرسة،\nيا ليل\n[Outro]",
    sections: [
      { beforeLine: 0, kind: "verse" },
      { beforeLine: 2, kind: "verse" },
      { beforeLine: 2, kind: "pre_chorus" },
      { beforeLine: 4, kind: "outro" },
    ],
  },
  5: { lyrics: "قال أحمد لي\n\nفي المدرسة، يا ليل", joinAfterLine: [2], stanzaBeforeLine: [] },
  6: { lyrics: "كلمات أخرى", stylePrompt: "pop" },
  7: { lyrics: `[Verse 12 - Duet]\n${CORRECTED}`, stylePrompt: "pop" },
  8: { ...PLAN, lyrics: LABELLED.replace("[Lead Vocal]\n", ""), stylePrompt: "pop", styleMode: "suggest" },
  9: { ...PLAN, lyrics: LABELLED, stylePrompt: "pop" },
  11: { ...PLAN, ...DIRECT, lyrics: LABELLED, stylePrompt: "", styleMode: "preserve" },
};

function isAccepted(contract: string, changes: AssistantResult = {}, original = ORIGINAL): boolean {
  // Later spreads win: first the shared fields, then the contract's entry, then the test's
  // changes. Number("none") is NaN, which becomes undefined and so stands for a result without a
  // contract.
  const result: AssistantResult = {
    textContractVersion: Number(contract) || undefined,
    corrections: [AHMAD],
    bodyLyrics: CORRECTED,
    ...RESULTS[contract],
    ...changes,
  };
  return canApplyMusicAssistantResult(original, result.lyrics, assistantOutputLimit(result), result);
}

it.each(Object.keys(RESULTS))(
  "accepts a sound result of contract %s, for its own lyrics alone",
  (contract) => {
    expect(isAccepted(contract)).toBe(true);
    // Without a contract, the texts are compared with their line breaks as they are, so CRLF would
    // make a difference. The other contracts that read the original split it into lines first.
    if (contract !== "none") expect(isAccepted(contract, {}, ORIGINAL.replace(/\n/g, "\r\n"))).toBe(true);
    // A blank original is refused before the contract is looked at.
    expect(isAccepted(contract, {}, " \n")).toBe(false);
    // Contract 6 doesn't compare the lyrics with the original, so another original changes
    // nothing.
    if (contract !== "6") expect(isAccepted(contract, {}, ORIGINAL.replace("قال", "قالت"))).toBe(false);
  },
);

/** A result that writes the name otherwise, and does so everywhere. */
function written(name: string, lyrics = CORRECTED): AssistantResult {
  // Correction, body and lyrics all get the same name. The texts therefore agree, and only the
  // rule for the word itself can refuse the result.
  return {
    corrections: [{ ...AHMAD, replacement: name }],
    bodyLyrics: CORRECTED.replace("أحمد", name),
    lyrics: lyrics.replace("أحمد", name),
  };
}

// Where a form is refused, the lyrics are often written as the change would produce them. The
// headings out of order, for example, stand in the lyrics where their markers put them, so a
// comparison of texts alone would not find the error.
it.each<[string, string, AssistantResult]>([
  ["12", "another text of an unknown contract", { lyrics: CORRECTED }],
  ["2", "a letter that no correction names", { lyrics: CORRECTED.replace("ليل", "ليلي") }],
  ["2", "a word corrected twice", { corrections: [AHMAD, AHMAD] }],
  ["2", "another word", written("محمد")],
  ["2", "a word cut in two", written("أح مد")],
  [
    "3",
    "headings out of order",
    {
      lyrics: CORRECTED.replace("يا", "[Verse 1]\nيا").replace("في", "[Intro]\nفي"),
      sections: [
        { beforeLine: 3, kind: "verse" },
        { beforeLine: 2, kind: "intro" },
      ],
    },
  ],
  [
    "3",
    "a closing verse",
    { lyrics: `${CORRECTED}\n[Verse 1]`, sections: [{ beforeLine: 4, kind: "verse" }] },
  ],
  ["5", "a join with an empty line", { joinAfterLine: [1], lyrics: CORRECTED.replace("\n\n", "\n ") }],
  ["5", "a stanza that begins inside a joined line", { stanzaBeforeLine: [3] }],
  ["6", "no style", { stylePrompt: " " }],
  ["6", "a style that is kept", { stylePrompt: "", styleMode: "preserve" }],
  ["7", "a heading of another form", { lyrics: `[verse 1]\n${CORRECTED}` }],
  ["7", "a 25th heading", { lyrics: "[Intro]\n".repeat(25) + CORRECTED }],
  ["7", "a missing line", { lyrics: CORRECTED.slice(0, CORRECTED.lastIndexOf("\n")) }],
  ["8", "unknown voices", { performance: { lead: "auto", backing: "auto" } }],
  ["7", "a word in Latin letters", written("Ahmad")],
  ["9", "another word", written("محمد", LABELLED)],
  ["9", "labels that the plan doesn't give", { lyrics: LABELLED.replace("soft", "loud") }],
  ["11", "a style beside the one that is kept", { stylePrompt: "pop" }],
  ["11", "no list of suggestions", { suggestions: undefined }],
  ["11", "something left to choose", { suggestions: [AHMAD] }],
  ["11", "a line that was not reviewed", { reviewedLineIds: [0, 2] }],
  ["11", "an empty line that was reviewed", { reviewedLineIds: [0, 1, 2, 3] }],
  ["11", "no tier", { qualityTier: undefined }],
  ["11", "an original that differs by a vowel mark", { corrections: [{ ...AHMAD, original: "احمدَ" }] }],
  ["11", "a word corrected twice", { corrections: [AHMAD, AHMAD] }],
  ["11", "four words for one", written("يا أحمد يا أحمد", LABELLED)],
  ["11", "a body without its correction", { bodyLyrics: ORIGINAL }],
  ["11", "corrections that aren't a list", { corrections: { length: 0 } }],
  ["11", "a correction that isn't a record", { corrections: [AHMAD, null] }],
])("refuses a result of contract %s: %s", (contract, _, changes) => {
  // Contract 12 has no entry in RESULTS, so it gets the shared fields and the row's changes only.
  // Its lyrics differ from the original by a hamza, which is more than a vowel mark.
  expect(isAccepted(contract, { textContractVersion: Number(contract), ...changes })).toBe(false);
});

it("sings a final ta marbuta as heh, since contract 8 also before a comma", () => {
  const correction = {
    ...AHMAD,
    lineId: 2,
    original: "المدرسة،",
    replacement: "المدرسه\u0652،",
    kind: "pronunciation",
  };
  const body = ORIGINAL.replace(correction.original, correction.replacement);
  const changes = { corrections: [correction], bodyLyrics: body, arrangement: {} };
  // The word ends in a comma, not in the ta marbuta, and contract 7 looks at the last character
  // only.
  expect(isAccepted("7", { ...changes, lyrics: body })).toBe(false);
  expect(isAccepted("8", { ...changes, lyrics: body })).toBe(true);
  // Even with an empty arrangement, contract 9 expects the opening label; contract 8 expects none.
  expect(isAccepted("9", { ...changes, lyrics: `[Lead Vocal]\n${body}` })).toBe(true);
});

it("accepts joined lines of at most 160 characters", () => {
  // With the joining space, the lengths are 80 + 1 + 80 = 161, which is refused, and 80 + 1 + 79 =
  // 160, which is accepted.
  for (const length of [80, 79]) {
    const lines = ["ا".repeat(80), "ب".repeat(length)];
    const changes = {
      corrections: [],
      bodyLyrics: lines.join("\n"),
      lyrics: lines.join(" "),
      joinAfterLine: [0],
    };
    expect(isAccepted("5", changes, lines.join("\n"))).toBe(length === 79);
  }
});

it("accepts only the result's own lyrics, up to the caller's limit", () => {
  const result = { textContractVersion: 6, lyrics: "كلمات أخرى", stylePrompt: "pop" };
  // The lyrics have exactly 10 characters, so a limit of 10 still admits them and 9 doesn't.
  expect(canApplyMusicAssistantResult(ORIGINAL, result.lyrics, 10, result)).toBe(true);
  expect(canApplyMusicAssistantResult(ORIGINAL, result.lyrics, 9, result)).toBe(false);
  // This text is within the limit, but it isn't the one in the result.
  expect(canApplyMusicAssistantResult(ORIGINAL, "كلمات", 10, result)).toBe(false);
});

it("accepts longer lyrics only from a direct review", () => {
  // 1000 lines of 6 characters and 999 line breaks make 6999. With the label and its line break,
  // the lyrics have 7012 characters, between the limits of 5000 and 10,000.
  const long = Array.from({ length: 1000 }, () => "يا ليل").join("\n");
  const changes = {
    corrections: [],
    bodyLyrics: long,
    arrangement: {},
    lyrics: `[Lead Vocal]\n${long}`,
    reviewedLineIds: long.split("\n").map((_, lineId) => lineId),
  };
  expect(isAccepted("11", changes, long)).toBe(true);
  expect(isAccepted("11", { ...changes, reviewPolicy: "direct-v2" }, long)).toBe(true);
  // Under another policy, the limit is 5000, so the length alone refuses the result.
  expect(isAccepted("11", { ...changes, reviewPolicy: "careful" }, long)).toBe(false);
});
