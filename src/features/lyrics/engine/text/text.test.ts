/*
 * Checks how vowel marks are taken off, how easily confused letters are folded, and how lines are
 * split and rebuilt with replaced words.
 */
import { bare, foldHamza, lyricLetters, withoutArabicDiacritics } from "./arabic";
import { lyricLines } from "./lyricText";
import { rebuildLyrics } from "./words";

const HAMZA_ABOVE = "\u0654";

// After a dal, the hamza mark stays separate through NFC, so only lyricLetters keeps it.
it.each([
  ["vowel marks", "مُحَمَّدٌ", "محمد", "محمد"],
  ["a hamza mark that its letter takes in", `ا${HAMZA_ABOVE}مر`, "أمر", "أمر"],
  ["a hamza mark that no letter takes in", `د${HAMZA_ABOVE}ر`, "در", `د${HAMZA_ABOVE}ر`],
])("%s", (_, written, without, letters) => {
  expect([bare(written), withoutArabicDiacritics(written), lyricLetters(written)]).toEqual([
    without,
    without,
    letters,
  ]);
});

it("treats forms of a letter as the same", () => {
  expect(foldHamza("أإآٱ ؤ ئى ة")).toBe("اااا و يي ة");
});

it("replaces words and keeps the white space between them", () => {
  const lines = lyricLines("\ta  b \rc\r\n\r\n");
  expect(lines).toEqual(["\ta  b ", "c", "", ""]);
  // The $& must come out literally, which String.replace with a text wouldn't do.
  const replacements = new Map([
    ["0:1", "x $& y"],
    ["1:0", "z"],
  ]);
  expect(rebuildLyrics(lines, replacements)).toBe("\ta  x $& y \nz\n\n");
});
