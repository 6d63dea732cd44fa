/*
 * Checks the display helpers at their edges: loosely typed flags, names without two plain words,
 * and empty values.
 */
import { bidiLtr, getInitials, normalizeBool } from "./display";

test.each([true, 1, " 1 ", " True "])("%p is on", (value) => {
  expect(normalizeBool(value)).toBe(true);
});

test.each([false, 0, 2, "0", "false", "yes", "11", "", null, undefined])("%p is off", (value) => {
  expect(normalizeBool(value)).toBe(false);
});

// The emoji takes two UTF-16 units but must stay whole. A blank name, 0 and null give the
// fallback.
test.each([
  ["sarah ali noor", "SA"],
  ["sarah", "SA"],
  ["s", "S"],
  ["🌟 النور", "🌟ا"],
  ["  محمد   عبدالله ", "مع"],
  ["  ", "سارفو"],
  [0, "سارفو"],
  [null, "سارفو"],
])("the initials of %p are %p", (name, initials) => {
  expect(getInitials(name)).toBe(initials);
});

test("a number is isolated from the text around it; only an empty value gives the fallback", () => {
  // 0 is falsy but still a value, so it must be shown.
  expect(bidiLtr(0)).toBe("\u20660\u2069");
  expect(bidiLtr(" -1,250.00 ")).toBe("\u2066-1,250.00\u2069");
  expect(bidiLtr("  ")).toBe("---");
  expect(bidiLtr(null, "")).toBe("");
});
