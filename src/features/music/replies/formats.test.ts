/*
 * Checks the texts that the studio shows for money, sizes, times, file names and failures. The
 * tables pair a finished text with the expected one, and `plain` is applied first where the
 * formatted text is compared.
 */
import { plain } from "../../../lib/testing/plain";
import {
  formatBytes,
  formatHistoryDate,
  formatMoney,
  formatPlaybackTime,
  safeCoverFileName,
  sanitizeError,
} from "./formats";

// The rows sit on the borders: 10 MB is the first size without a decimal, and 59.9 seconds stay
// 0:59 instead of becoming a minute.
test.each([
  [formatMoney(1234.5), "1,235 ر.ي"],
  [formatMoney("80", "MPT"), "80 نقطة"],
  [formatMoney(0), ""],
  [formatMoney(-5), ""],
  [formatBytes(1_048_576), "1.0 MB"],
  [formatBytes(10_485_760), "10 MB"],
  [formatBytes(1024), "1 KB"],
  [formatBytes("512"), "512 B"],
  [formatBytes(undefined), ""],
  [formatPlaybackTime(59.9), "0:59"],
  [formatPlaybackTime(125), "2:05"],
  [formatPlaybackTime(5400), "90:00"],
  [formatPlaybackTime(-3), "0:00"],
])("%s", (shown, expected) => {
  expect(plain(shown)).toBe(expected);
});

test("a time is shown by Yemen's clock, and anything else as an empty text", () => {
  // The Arabic digits ٠ to ٩ are U+0660 to U+0669, so the low four bits are the digit. 21:07 UTC
  // is 00:07 on the 6th in Yemen, shown as 12:07.
  const shown = formatHistoryDate("2026-03-05T21:07:00Z").replace(/[٠-٩]/g, (digit) =>
    String(digit.charCodeAt(0) & 0xf),
  );
  for (const part of ["2026", "6", "12:07"]) expect(shown).toContain(part);
  expect([null, "", "قريبًا", Infinity, 1e20].map(formatHistoryDate)).toEqual(["", "", "", "", ""]);
});

// Vowel marks aren't letters, so each becomes "_". The long title has 71 characters, and the cut
// at 70 must leave one whole 𝒜, which takes two UTF-16 units.
test.each([
  [{ title: "أغنيتي / النسخة 2", format: "wav" as const }, 0, "Sarvo_أغنيتي_النسخة_2.wav"],
  [{ title: "كَلِمة" }, 0, "Sarvo_ك_ل_مة.mp3"],
  [{ title: "", id: "t-1" }, 0, "Sarvo_t-1.mp3"],
  [{ title: "♪ ♪", id: "t-1" }, 2, "Sarvo_cover_3.mp3"],
  [{ title: `${"ا".repeat(69)}𝒜𝒜` }, 0, `Sarvo_${"ا".repeat(69)}𝒜.mp3`],
  [null, 1, "Sarvo_cover_2.mp3"],
])("the track %j is saved under a valid file name", (track, index, name) => {
  expect(safeCoverFileName(track, index)).toBe(name);
});

test("messages never name the services behind the studio", () => {
  expect(sanitizeError("رصيدك غير كافٍ.")).toBe("رصيدك غير كافٍ.");
  expect(sanitizeError(new Error("Network request failed"))).toBe("تعذر تنفيذ الطلب حاليًا. حاول مرة أخرى.");
});
