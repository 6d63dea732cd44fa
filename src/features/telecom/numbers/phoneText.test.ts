/*
 * Checks what is recognised in free text: phone numbers in many spellings, the amount and tab of a
 * copied message, and whether two texts count as the same. The first two tables pair a text with
 * its whole expected result, so an extra number or amount fails as much as a missing one.
 */
import { analyzeTelecomClipboardText, createClipboardFingerprint } from "./clipboardText";
import { extractYemeniPhonesFromText } from "./phoneText";

// Numbers that begin with 10 need a usual grouping: 100 234 567 is accepted, but 1000 77123 isn't,
// although both have nine digits.
test.each([
  ["771234567", ["771234567"]],
  ["٧٧١٢٣٤٥٦٧", ["771234567"]],
  ["771 234 567", ["771234567"]],
  ["100 234 567", ["100234567"]],
  ["77-123-4567 أو 7 3 3", ["771234567"]],
  ["+967 771 234 567", ["771234567"]],
  ["00967771234567", ["771234567"]],
  ["(967)77 1234567", ["771234567"]],
  ["771 - 234 - 567", ["771234567"]],
  ["\u200F771\u200B234\u200E-567", ["771234567"]],
  ["771234567، 733111222 و 771 234 567", ["771234567", "733111222"]],
  ["771234560 733111220", ["771234560", "733111220"]],
  ["771234560 733111222", ["771234560", "733111222"]],
  ["770 100 234\n771 234 567", ["770100234", "771234567"]],
  // Amounts and longer groups of digits aren't part of a number.
  ["شحن 1000 ريال 771234567", ["771234567"]],
  ["1000 771234567", ["771234567"]],
  ["100 771 234 567", ["771234567"]],
  ["100\n771 234 567\n200\n733 111 222", ["771234567", "733111222"]],
  ["شحن 105 771 234 567", ["771234567"]],
  ["700 771 234 567", ["771234567"]],
  ["771 234 567 700", ["771234567"]],
  ["0771 234 567", ["771234567"]],
  ["77123 4567", ["771234567"]],
  ["0967771234567", ["771234567"]],
  ["+967 (0)771 234 567", ["771234567"]],
  ["+971 50 123 4567", []],
  // Either end may be the amount.
  ["770 780 441 200", []],
  ["770 078 044 1200", []],
  ["0049 771 234567", []],
  ["+49 771 234567\n771234567", ["771234567"]],
  ["1000 77123", []],
  ["حوالة 5771234567890", []],
  ["771 234 56", []],
  ["بتاريخ 10-5-2025 10:30", []],
])("%j contains the numbers %j", (text, phones) => {
  // The comparison covers order and repetition too, so a number written twice must come out once,
  // at its first place.
  expect(extractYemeniPhonesFromText(text)).toEqual(phones);
});

// An amount needs a recharge word and three to six digits: 50 is too short, 1234567 too long, and
// the last text names a currency but has no such word. A text with both kinds of words keeps its
// amount on the packages tab.
test.each([
  ["اشحن 771234567", "", "recharge"],
  ["اشحن 771234567 بمبلغ 500", "500", "recharge"],
  ["سدد ٥٠٠ ريال للرقم 771234567", "500", "recharge"],
  ["شحن رصيد 1,500 ريال", "1500", "recharge"],
  ["شحن رصيد 1.500 ريال", "1500", "recharge"],
  ["تحويل 50", "", "recharge"],
  ["حول 1234567 ريال", "", "recharge"],
  ["771234567 باقة مزايا رصيد 500", "500", "packages"],
  ["771234567 500 ريال", "", ""],
])("%j asks for the amount %j on the tab %j", (text, amount, suggestedTab) => {
  expect(analyzeTelecomClipboardText(text)).toMatchObject({ amount, suggestedTab });
});

test("a clipboard text is recognised however its spaces and digits are written", () => {
  expect(createClipboardFingerprint(" شحن  ١٠٠\n")).toBe(createClipboardFingerprint("شحن 100"));
  // Both texts have seven characters, so the length alone couldn't tell them apart.
  expect(createClipboardFingerprint("شحن 100")).not.toBe(createClipboardFingerprint("شحن 200"));
  // Without the check for blank text, this would be the length 0 and a colon, and so look like a
  // real fingerprint.
  expect(createClipboardFingerprint(" \n ")).toBe("");
});
