/*
 * Pins down which lines get an invisible mark, and when the text decides the direction instead of
 * the style.
 */
import { directionOf, markDirection } from "./textDirection";

/**
 * Written as escapes, since the marks can't be seen.
 */
const RTL = "\u200F";
const LTR = "\u200E";

test.each([
  ["rtl", "رصيد USD متاح", "رصيد USD متاح"],
  ["rtl", "USD متاح", `${RTL}USD متاح`],
  ["rtl", "771 234 567", `${RTL}771 234 567`],
  ["rtl", "الاسم\nSarvo من عدن\n\nرقم", `الاسم\n${RTL}Sarvo من عدن\n\nرقم`],
  ["rtl", "", ""],
  ["ltr", "SV-7K2M", "SV-7K2M"],
  ["ltr", "- 1,500 ر.ي", `${LTR}- 1,500 ر.ي`],
] as const)("%s: %j is written as %j", (direction, text, marked) => {
  expect(markDirection(text, direction)).toBe(marked);
});

// Only "auto" looks at the text. A fixed or absent direction is returned as it is.
test.each([
  ["auto", "Sarvo للاتصالات", "rtl"],
  ["auto", "Netflix", "auto"],
  ["ltr", "- 1,500 ر.ي", "ltr"],
  [undefined, "رصيد", undefined],
] as const)("a text of the direction %s, such as %j, reads %s", (writingDirection, children, direction) => {
  expect(directionOf({ style: { writingDirection }, children })).toBe(direction);
});
