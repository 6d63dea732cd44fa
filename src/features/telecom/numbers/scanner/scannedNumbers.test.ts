/*
 * Pins down the scores by which numbers in scanned text are ranked, and how a scanner reply
 * becomes a result. Most cases need no camera; the last one launches a scan with the native module
 * taken away.
 */
import { changeSandboxSettings } from "../../../../platform/web/sandboxControls";
import { launchTelecomCameraOcr, normalizeLiveScannerOcrResult } from "./numberScanner";
import { extractTelecomOcrPhonesFromText, shouldShowTelecomOcrPicker } from "./scannedNumbers";

const found = (text: string) =>
  extractTelecomOcrPhonesFromText(text).matches.map(({ phone, score }) => [phone, score]);

// The score tells which rule won. Groups of 3, 3 and 3 give 190, or 100 beside a unit such as a
// package size, unless a word for a phone is there too. Groups of 4, 3 and 3 or 5 and 4 fit no
// line rule and get the 150 of a written number.
test.each([
  ["00967 771 234 567", 220],
  ["967 771 234 567", 220],
  ["+967 77 123 4567", 214],
  ["+967 771234567", 212],
  ["771234567", 200],
  ["باقة 500 ميجا 771234567", 200],
  ["771 234 567", 190],
  ["رقم الباقة 500 ميجا 771 234 567", 190],
  ["77 123 4567", 184],
  ["باقة 500 ميجا 771 234 567", 100],
  ["500MB 771 234 567", 190],
  ["٧٧١٢٣٤٥٦٧", 200],
  ["0771 234 567", 150],
  ["77123 4567", 150],
])("%j gives the number with the score %d", (text, score) => {
  expect(found(text)).toEqual([["771234567", score]]);
});

test("text without a number returns none, and the user chooses between two numbers", () => {
  // One digit too many, an unknown prefix, another country's code, and no text at all.
  expect(["7712345678", "991234567", "+971 50 123 4567", ""].flatMap(found)).toEqual([]);
  // The size 100 joins the next two groups into a number with a valid prefix. Both score 190 - 90
  // = 100, so the smaller one comes first.
  expect(found("باقة 100 ميجا 771 234 567")).toEqual([
    ["100771234", 100],
    ["771234567", 100],
  ]);
  // The reply claims success with one number, but its text holds two, and the text decides.
  const result = normalizeLiveScannerOcrResult({
    rawText: "733111222\n771 234 567",
    phone: "733111222",
    ok: true,
  });
  expect(result).toMatchObject({ ok: false, errorCode: "MULTIPLE_PHONES_FOUND", phone: "" });
  expect(shouldShowTelecomOcrPicker(result)).toBe(true);
});

test("the scanner's own choice only counts if there is no text", () => {
  expect(normalizeLiveScannerOcrResult({ rawText: " ", phone: "771234567" })).toMatchObject({
    ok: true,
    phone: "771234567",
  });
  expect(normalizeLiveScannerOcrResult({ cancelled: true })).toMatchObject({
    ok: false,
    cancelled: true,
    errorCode: "NO_PHONE_FOUND",
  });
});

test("a phone without the scanner says so", async () => {
  changeSandboxSettings({ missingModules: ["SarvoNumberScanner"] });
  expect(await launchTelecomCameraOcr()).toMatchObject({
    ok: false,
    errorCode: "SCANNER_NOT_AVAILABLE",
    message: "ماسح الأرقام المباشر غير متاح على هذا الجهاز",
  });
});
