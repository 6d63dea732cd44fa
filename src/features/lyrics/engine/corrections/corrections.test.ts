/*
 * Checks the three rules that decide whether a correction may replace a word, with a table of
 * cases for each and a last test for the fallback of the older direct policy. The rows pass
 * through one helper that fills in a confident correction, so they vary only what their rule looks
 * at.
 */
import type { SentCorrection } from "./correctionRule";
import { safeContextualEdit } from "./safeContextualEdit";
import { safeDirectReviewEdit } from "./safeDirectReviewEdit";
import { safePerformanceEdit } from "./safePerformanceEdit";

/**
 * writesFinalHeh wants this mark right after the heh and before any punctuation, so "مدرسه"
 * without it fails as a pronunciation.
 */
const SUKUN = "\u0652";

const edit = (original: string, replacement: string, kind: string, more: SentCorrection = {}) => ({
  lineId: 0,
  tokenIndex: 0,
  original,
  replacement,
  kind,
  confidence: "high",
  ...more,
});

// Spaces are ignored when letters are compared, so "يا ليت" passes. "علا" to "على" differs in its
// last letter, which only the kind "spelling" may change.
it.each([
  ["مدرسة", `مدرسه${SUKUN}`, "pronunciation", true],
  ["مدرسة", "مدرسه", "pronunciation", false],
  ["مدرسة،", `مدرسه${SUKUN}،`, "pronunciation", true],
  ["مدرسة،", `مدرسه${SUKUN}`, "pronunciation", false],
  ["مدرسة", `مدرسه${SUKUN}`, "grammar", false],
  ["كتب", "كَتَبَ", "pronunciation", true],
  ["ياليت", "يا ليت", "spelling", true],
  ["امس", "أمس", "grammar", true],
  ["علا", "على", "spelling", true],
  ["علا", "على", "grammar", false],
  ["يالطيف", "يا ل ط يف", "spelling", false],
  ["كتب", "كتبx", "spelling", false],
  ["كتب", "كتـب", "spelling", false],
  ["كتب", "كتب", "style", false],
])("the word %s as %s for its %s: %p", (token, replacement, kind, allowed) => {
  expect(safePerformanceEdit(token, edit(token, replacement, kind))).toBe(allowed);
});

// "مدرسة" before "البنات" fails even as dialect, while "المدرسة" passes because it is definite
// itself. A pause needs the last word of the line or a punctuation mark on the word.
it.each([
  ["مدرسة البنات", 0, "dialect", false],
  ["المدرسة الكبيرة", 0, "dialect", true],
  ["مدرسة كبيرة", 0, "dialect", true],
  ["مدرسة كبيرة", 0, "pause", false],
  ["مدرسة، كبيرة", 0, "pause", true],
  ["في مدرسة", 1, "pause", true],
  ["في مدرسة", 1, "", false],
])("heh at the end of a word of %p (word %p, %s): %p", (line, tokenIndex, endingContext, allowed) => {
  const token = line.split(" ")[tokenIndex] ?? "";
  const correction = edit(token, token.replace("ة", "ه"), "pronunciation", {
    tokenIndex,
    endingSound: "heh",
    endingContext,
  });
  expect(safeContextualEdit(token, correction, [line])).toBe(allowed);
});

// With a fallback that refuses everything, the direct-v2 rows depend on the one-letter check
// alone. For "مستفشى" the words first differ at index 3, where ش and ف are swapped and the rest
// agrees. "سمتشفى" is a swap too, but it changes the first two letters.
it.each([
  ["direct-v3", "كتب", "قال له نعم", true],
  ["direct-v3", "كتب", " قال", false],
  ["direct-v3", "كتب", "قال له نعم نعم", false],
  ["direct-v2", "مستشفى", "مستفشى", true],
  ["direct-v2", "مستشفى", "مستفى", true],
  ["direct-v2", "مستشفى", "مستششفى", true],
  ["direct-v2", "مستشفى", "مستكفى", true],
  ["direct-v2", "مستشفى", "مسشتفا", false],
  ["direct-v2", "مستشفى", "سمتشفى", false],
  ["direct-v1", "كتب", "كتب", false],
])("%s: %s as %s: %p", (policy, token, replacement, allowed) => {
  const explained = edit(token, replacement, "spelling", { reason: "حرف زائد" });
  expect(safeDirectReviewEdit(token, explained, [], () => false, policy)).toBe(allowed);
});

it("the older direct policy requires a reason, unless the fallback rule allows the correction", () => {
  const unexplained = edit("مستشفى", "مستفشى", "spelling", { reason: " " });
  expect(safeDirectReviewEdit("مستشفى", unexplained, [], () => false)).toBe(false);
  expect(safeDirectReviewEdit("مستشفى", unexplained, [], () => true)).toBe(true);
});
