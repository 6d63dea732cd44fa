/*
 * Tests the assistant's changes through the same actions that the form uses, with a small
 * in-memory draft in place of React state. `openForm` keeps the draft in a closure, and
 * `assistant()` builds new actions from it on each call, so every step sees the result of the one
 * before. The cases cover applying, undoing and redoing, older result contracts, refused results,
 * the length limit of exclusions, and single suggestions.
 */
import type { AssistantResult } from "../../lyrics/engine";
import { musicAssistantActions } from "./assistantActions";
import { musicFormActions } from "./formActions";
import { musicFormLimits } from "./formLimits";
import { firstDraft, formOf, type MusicCoverDraft } from "./musicDraft";

const LYRICS = "يا ليل\nكلم طيب";
const LABELLED = `[Female Lead]\n${LYRICS}`;

/** The server's result for these lyrics, in its newest format. */
const result: AssistantResult = {
  lyrics: LABELLED,
  bodyLyrics: LYRICS,
  originalLyrics: LYRICS,
  corrections: [],
  suggestions: [],
  reviewedLineIds: [0, 1],
  arrangement: {},
  performance: { lead: "female", backing: "none" },
  stylePrompt: " warm oud ",
  negativeTags: "metal",
  textContractVersion: 11,
  reviewPolicy: "direct-v3",
  qualityTier: "economy",
};

/**
 * Changes are merged into a new draft object, never written into the old one. That is why a test
 * can keep `draft()` as a snapshot and later compare it by identity.
 */
function openForm(changes: Partial<MusicCoverDraft> = {}) {
  let draft: MusicCoverDraft = { ...firstDraft(), lyrics: LYRICS, ...changes };
  const invalidateQuote = jest.fn();
  const change = (next: Partial<MusicCoverDraft>) => {
    draft = { ...draft, ...next };
  };
  return {
    draft: () => draft,
    form: () => formOf(draft),
    change,
    invalidateQuote,
    // The account is a parameter so that a test can act as a second account on the same draft.
    assistant: (accountScope = "account:1") =>
      musicAssistantActions({
        draft,
        limits: musicFormLimits(draft, null),
        accountScope,
        change,
        invalidateQuote,
      }),
  };
}

test("a result sets lyrics and style, and can be undone and redone", () => {
  // The trailing space and line break differ from the result's `originalLyrics`. The result must
  // still be accepted, and undoing must bring back exactly this text.
  const own = { lyrics: `${LYRICS} \n`, stylePrompt: "jazz", negativeTags: "noise" };
  const { assistant, draft, invalidateQuote } = openForm(own);
  const before = draft();
  assistant().applyAssistantRecommendation(result);
  const improved = {
    lyrics: LABELLED,
    stylePrompt: "warm oud",
    stylePreset: "custom",
    voice: "female",
    negativeTags: "noise, metal",
  };
  expect(draft()).toMatchObject({ ...improved, lyricReview: { lyrics: LABELLED, textContractVersion: 11 } });
  expect(invalidateQuote).toHaveBeenCalledTimes(1);

  // The undo record belongs to account 1, so for account 2 there is nothing to undo and the
  // improved song stays.
  assistant("account:2").undoAssistantRecommendation();
  expect(assistant("account:2").hasAssistantUndo).toBe(false);
  expect(draft()).toMatchObject(improved);

  assistant().undoAssistantRecommendation();
  expect(assistant()).toMatchObject({ hasAssistantUndo: true, assistantIsUndone: true });
  // The undone draft still carries its undo record, which the redo below needs. It is blanked here
  // because the draft had none before.
  expect({ ...draft(), assistantUndo: null }).toEqual(before);
  assistant().undoAssistantRecommendation();
  expect(draft()).toMatchObject(improved);
});

test("the assistant's changes can be undone after an edit or a deletion, but not once another song is in the form", () => {
  const { assistant, draft, change, invalidateQuote } = openForm();
  const enter = (lyrics: string) => {
    const form = formOf(draft());
    musicFormActions({ draft: draft(), form, catalog: null, change, invalidateQuote }).changeLyrics(lyrics);
    return assistant().hasAssistantUndo;
  };
  const another = "[Female Lead]\nصباح عدن\nيا بحر يا ساحل";
  assistant().applyAssistantRecommendation(result);
  // These texts are entered one after another: an added line, single letters, deletions, a partly
  // retyped line. The filter collects those after which the undo was lost, so a failure names the
  // texts concerned.
  const ofSameSong = [`${LABELLED}\nيا عين`, "ي", "", "ص", "", "يا لَيل كلم", LABELLED, ""];
  expect(ofSameSong.filter((lyrics) => !enter(lyrics))).toEqual([]);
  // Both versions survive the deletion.
  for (const restored of [LYRICS, LABELLED, LYRICS]) {
    // With the field emptied, each switch must still bring back a full version. The lyrics
    // alternate between the original and the improved text, starting with the original because the
    // result is applied at this point.
    enter("");
    assistant().undoAssistantRecommendation();
    expect(draft().lyrics).toBe(restored);
  }
  assistant().undoAssistantRecommendation();
  expect(draft().lyrics).toBe(LABELLED);
  // The other song begins with the same section label, so a shared label alone must not keep the
  // undo alive.
  expect(enter(another)).toBe(false);

  enter(LYRICS);
  assistant().applyAssistantRecommendation(result);
  expect(enter(another)).toBe(false);
});

test("undoing a cover's changes while a song is being composed only changes the cover's style", () => {
  const { assistant, draft, change } = openForm({ stylePrompt: "jazz" });
  assistant().applyAssistantRecommendation(result);
  // The user moves on to composing after the result was applied to the cover. The undo has to
  // write to the cover's fields and leave these alone.
  change({ studioOperation: "generate", compositionStylePrompt: "zamil", compositionStyleId: "saved" });
  assistant().undoAssistantRecommendation();
  expect(draft()).toMatchObject({
    lyrics: LYRICS,
    stylePrompt: "jazz",
    compositionStylePrompt: "zamil",
    compositionStyleId: "saved",
  });
});

test("a composed song keeps its style", () => {
  const { assistant, form } = openForm({ studioOperation: "generate", compositionStylePrompt: "zamil" });
  assistant().applyAssistantRecommendation(result);
  // The result asks for a female voice and brings its own style and exclusions, but for a
  // composition only its lyrics are taken.
  expect(form()).toMatchObject({ lyrics: LABELLED, stylePrompt: "zamil", negativeTags: "", voice: "auto" });
});

// Contract 4 is too old to set a style but keeps its review. Contract 9 sets style and exclusions
// but drops the review.
test.each([
  [4, { lyrics: LYRICS }, { stylePrompt: "jazz", lyricReview: { lyrics: LYRICS } }],
  [9, {}, { stylePrompt: "warm oud", negativeTags: "metal", lyricReview: null }],
])("a result of the older contract %i sets less", (textContractVersion, changes, expected) => {
  const { assistant, draft } = openForm({ stylePrompt: "jazz" });
  assistant().applyAssistantRecommendation({ ...result, ...changes, textContractVersion });
  expect(draft()).toMatchObject(expected);
});

test("exclusions are added as long as whole ones fit", () => {
  const own = "a".repeat(150);
  const { assistant, draft } = openForm({ negativeTags: own });
  // The 150 characters plus ", metal" make 157 and fit. The 60 letters would make 219, which is
  // over the limit, so adding stops there. "pop" would fit by itself but comes after the entry
  // that didn't.
  assistant().applyAssistantRecommendation({ ...result, negativeTags: `metal, ${"b".repeat(60)}, pop` });
  expect(draft().negativeTags).toBe(`${own}, metal`);
});

// The first case fails on the mode, the other two on the text check: one has an extra full stop,
// the other has no lyrics at all.
test.each([
  [{ assistantMode: "composition" }, "لم يعد مدعومًا"],
  [{ lyrics: `${LABELLED}.` }, "سلامة النص"],
  [{ lyrics: "" }, "سلامة النص"],
])("%j changes nothing", (changes, message) => {
  const { assistant, draft } = openForm();
  const before = draft();
  expect(() => assistant().applyAssistantRecommendation({ ...result, ...changes })).toThrow(message);
  // Compared by identity: `change` must not have been called even once, not even with equal
  // values.
  expect(draft()).toBe(before);
});

test("suggested edits are applied or dismissed one by one", () => {
  const edit = (tokenIndex: number, original: string, replacement: string) => ({
    lineId: 1,
    tokenIndex,
    original,
    replacement,
  });
  const suggestions = [edit(0, "كلم", "علم"), edit(0, "كلم", "قلم"), edit(1, "طيب", "طبيب")];
  const { assistant, draft } = openForm({
    lyricReview: { lyrics: LYRICS, suggestions, textContractVersion: 11 },
  });
  // Both ids choose a reading for the same word, so nothing is applied and the user gets a notice
  // instead.
  expect(assistant().applySuggestedEdits(["1:0", "1:0:2"])).toBe(false);
  expect(draft().reviewNotice).toMatch(/قراءة واحدة/);
  assistant().dismissSuggestedEdits(["1:0"]);
  expect(draft()).toMatchObject({ reviewNotice: "", lyricReview: { textContractVersion: 11 } });
  expect(assistant().applySuggestedEdits(["1:1"])).toBe(true);
  expect(draft().lyrics).toBe("يا ليل\nكلم طبيب");
  // Applying the edit to the second word must not lose the open suggestion for the first.
  expect(draft().lyricReview?.suggestions).toMatchObject([{ replacement: "قلم" }]);
});
