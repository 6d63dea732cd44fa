/*
 * Checks which compiled styles are accepted, which form settings they turn into, and which styles
 * a search finds. The tables pair an input with the expected outcome, and most rows change just
 * one detail, so a failure points at one rule.
 */
import { compositionRecipe, compositionResultApplicable } from "./compositionRecipe";
import { filterCompositionPresets } from "./filterCompositionPresets";

/**
 * Valid as it stands; the tests spread their changes over it.
 */
const style = {
  version: 1,
  compilerVersion: "music-v6-composition-1",
  style: "Yemeni pop",
  negativeTags: "",
};

// The limit of 1000 characters is inclusive. The tags may be empty but the style may not, and the
// reviewed compiler name counts only together with its `kind`.
test.each([
  [{}, true],
  [{ version: "1" }, false],
  [{ style: "s".repeat(1000), negativeTags: "n".repeat(1000) }, true],
  [{ style: "s".repeat(1001) }, false],
  [{ style: "" }, false],
  [{ negativeTags: undefined }, false],
  [{ compilerVersion: "suno-v6-composition-1" }, true],
  [{ compilerVersion: "reviewed-golden-v1" }, false],
  [{ compilerVersion: "reviewed-golden-v1", kind: "reviewed_golden" }, true],
])("a compiled style with %j can be used: %s", (fields, isApplicable) => {
  expect(compositionResultApplicable({ ...style, ...fields })).toBe(isApplicable);
});

test("a style without settings gets the defaults, and an instrumental one no voice", () => {
  const usual = {
    model: "V6",
    mode: "vocal",
    voice: "auto",
    variety: 0,
    audioWeight: null,
    styleWeight: 0.7,
    weirdnessConstraint: 0.3,
  };
  expect(compositionRecipe(style)).toEqual(usual);
  // For an instrumental, the unknown voice and the weight of 5 are ignored instead of rejected.
  // The empty model falls back to "V6".
  const settings = { instrumental: true, voiceGender: "choir", audioWeight: 5, model: "" };
  expect(compositionRecipe({ ...style, settings })).toEqual({ ...usual, mode: "instrumental" });
  expect(() => compositionRecipe(null)).toThrow("تعذّر اعتماد النمط.");
});

// Weights are whole hundredths: 0.29 × 100 is 28.999999999999996, which is within the rounding
// error, but 0.555 × 100 is half a unit away from a whole number.
test.each([
  [{ styleWeight: 0.29, audioWeight: 0, weirdnessConstraint: 1, variety: 4, model: "V6_WILD" }, true],
  [{ styleWeight: 0.57 }, true],
  [{ styleWeight: 0.555 }, false],
  [{ weirdnessConstraint: 1.01 }, false],
  [{ audioWeight: -0.1 }, false],
  [{ audioWeight: "0.5" }, false],
  [{ variety: 5 }, false],
  [{ variety: 2.5 }, false],
  [{ variety: "2" }, false],
  [{ model: "V5" }, false],
  [{ voiceGender: "child" }, false],
])("the settings %j are within bounds: %s", (settings, isValid) => {
  const recipe = () => compositionRecipe({ ...style, settings });
  // Compares just the settings of the row; the defaults have their own test.
  if (isValid) expect(recipe()).toMatchObject(settings);
  else expect(recipe).toThrow("إعدادات النمط غير صالحة.");
});

// A query of spaces or of a lone vowel mark leaves no words and so finds everything.
test.each([
  ["اغنية", "أغنية", true],
  ["أُغْنِيـة", "اغنية", true],
  ["آلات", "ا\u0653لات", true],
  ["لا", "\uFEFB", true],
  ["موسيقى", "موسيقي", true],
  ["POP ٣", "Ｐop ٣", true],
  ["صنعا عود", "جلسة عود", true],
  ["  ", "جلسة", true],
  ["\u064E", "جلسة", true],
  ["اغنيه", "اغنية", false],
  ["٣", "3", false],
  ["عود كمان", "عود", false],
])("the search for %j finds %j: %s", (query, label, isFound) => {
  // The country lets "صنعا عود" match: one word is found there, the other in the label.
  const item = { label, country: "صنعاء" };
  expect(filterCompositionPresets([item], query)).toEqual(isFound ? [item] : []);
});
