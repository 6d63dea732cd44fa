/*
 * Checks both cleaned forms of a pasted text, one for display and one for ids.
 */
import { visibleText, withoutSpaces } from "./text";

test.each([
  ["\u200F\u2066512 345\u00A067\u2069\u200F ", "512 345 67", "51234567"],
  ["\u202Bhttps://x.com/a\u200B\nb\u202C", "https://x.com/a\nb", "https://x.com/ab"],
  ["ali\u200E@example.com\uFEFF", "ali@example.com", "ali@example.com"],
  ["می\u200Cخواهم 👨\u200D👩", "می\u200Cخواهم 👨\u200D👩", "میخواهم👨👩"],
  [undefined, "", ""],
])("the visible text of %j is %j, and as an id it is %j", (pasted, visible, id) => {
  expect(visibleText(pasted)).toBe(visible);
  // Only the id loses U+200C and U+200D, as it drops all format characters.
  expect(withoutSpaces(pasted)).toBe(id);
});
