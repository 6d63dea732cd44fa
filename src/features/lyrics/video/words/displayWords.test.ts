/*
 * Feeds small provider timings through the whole preparation of display words and checks the
 * resulting lines, spelling and end times. The helpers turn short tuples into timing pieces and
 * the result back into one string, where "|" marks a line's end. Later cases work out by hand how
 * far a long last word is shortened.
 */
import { type LyricDisplayWord, type LyricTimingWord, prepareLyricDisplayWords } from "./displayWords";

type Timed = [word: string, startS: number | string, endS: number | string];

/**
 * Times pass through unconverted, so a case can send numeric strings or text that is no number.
 */
const timing = (...words: Timed[]): LyricTimingWord[] =>
  words.map(([word, startS, endS]) => ({ word, startS, endS }));

/** Words of half a second, one after the other. */
const sung = (text: string, from = 0): Timed[] =>
  text.split(" ").map((word, index) => [`${word} `, from + index / 2, from + index / 2 + 0.4]);

/** Lines as a reader sees them. */
const lines = (words: LyricDisplayWord[]) =>
  words.map(({ word, lineEnd }) => word + (lineEnd ? "|" : " ")).join("");

test.each<[string, Timed[], string]>([
  [
    "without punctuation or pauses a line has ten words",
    sung("أ ب ت ث ج ح خ د ذ ر ز س"),
    "أ ب ت ث ج ح خ د ذ ر|ز س|",
  ],
  [
    "a label is left out; if the timing has line breaks, commas and pauses end no line",
    [
      ["[Verse 1] ", 0, 1],
      ["سلام، ", 1, 2],
      ["عليك\n", 2, 3],
      ["يا ", 9, 10],
      ["يمن", 10, 11],
    ],
    "سلام، عليك|يا يمن|",
  ],
  [
    "a label may close in a later piece",
    [
      ["[Ver", 0, 1],
      ["se] يا ] ", 1, 2],
      ["ليل", 2, 3],
    ],
    "يا ليل|",
  ],
  [
    "a word that was sent in two pieces is joined: only a space ends it",
    [
      ["ال", 0, 1],
      ["سلام ", 1, 2],
      ["لك", 2, 3],
    ],
    "السلام لك|",
  ],
  [
    "a comma between spaces is left out, and a comma after a word ends the line",
    [
      ["يا ، ", 0, 1],
      ["ليل، ", 1, 2],
      ["يا ", 2, 3],
      ["عين", 3, 4],
    ],
    "يا ليل،|يا عين|",
  ],
  [
    "a dash is left out, but the line break after it counts",
    [
      ["يا ", 0, 1],
      ["-\n", 1, 2],
      ["ليل", 2, 3],
    ],
    "يا|ليل|",
  ],
  [
    "a pause ends a line",
    [
      ["يا ", 0, 1],
      ["ليل ", 3.5, 4],
      ["يا ", 6.6, 7],
      ["عين", 7, 8],
    ],
    "يا ليل|يا عين|",
  ],
  ["marks are not shown", [["سَلامٌـ", "3.5", 4]], "سلام|"],
])("%s", (_, words, shown) => {
  expect(lines(prepareLyricDisplayWords(timing(...words)))).toBe(shown);
});

test("the spelling and the lines of the lyrics are used only if they have the same words", () => {
  const words = timing(...sung("اه يا ليل انا هنا"));
  // Hamza forms and vowel marks don't count in the comparison, and the label and blank lines give
  // no words. Both sides therefore have five equal words, and the lyrics' line break replaces the
  // single line of the timing.
  expect(lines(prepareLyricDisplayWords(words, "[Chorus]\r\nآه يا لَيل\r\n\r\nأنا هنا!"))).toBe(
    "آه يا ليل|أنا هنا!|",
  );
  // One extra word makes six against five, so neither spelling nor line breaks are taken over.
  expect(lines(prepareLyricDisplayWords(words, "آه يا ليل\nأنا هنا الآن"))).toBe("اه يا ليل انا هنا|");
});

// Several cases sit just past a limit: 2501 pieces, 201 characters, an end at exactly 600 seconds,
// and a start 0.03 seconds before the previous one, where 0.02 is tolerated.
test.each<[string, Timed[]]>([
  ["holds nothing", []],
  ["holds only a label", [["[Intro]", 0, 1]]],
  ["leaves a label open", [["[Intro يا", 0, 1]]],
  ["has too many pieces", Array.from({ length: 2501 }, () => ["يا ", 1, 1])],
  ["has an endless word", [["ي".repeat(201), 0, 1]]],
  ["ends before it starts", [["يا", 2, 1]]],
  ["starts before the track", [["يا", -1, 1]]],
  ["ends after ten minutes", [["يا", 1, 600]]],
  ["has no time", [["يا", "soon", 1]]],
  [
    "goes back in time",
    [
      ["يا ", 1, 2],
      ["ليل", 0.97, 2],
    ],
  ],
])("timing that %s is rejected as a whole", (_, words) => {
  expect(() => prepareLyricDisplayWords(timing(...words))).toThrow(/^تعذر تجهيز توقيت الكلمات/);
});

test("no word lasts into the next one", () => {
  // The third word starts 0.01 seconds before the second, which is tolerated. The first ends 0.015
  // before 4.99. The second would have to end at 4.965, before its own start, so it ends at 4.99
  // with no duration.
  const words = prepareLyricDisplayWords(timing(["يا ", 4, 5], ["ليل ", 4.99, 5.5], ["يا", 4.98, 6]));
  expect(words.map(({ endS }) => endS.toFixed(3))).toEqual(["4.975", "4.990", "6.000"]);
});

describe("the last word of a line, if its time includes the music after it", () => {
  const endOf = (words: Timed[], index: number) => prepareLyricDisplayWords(timing(...words))[index]?.endS;

  test("ends as in another occurrence of the same line", () => {
    const line = (from: number, end: number): Timed[] => [
      ["في ", from, from + 0.5],
      ["قلبي ", from + 0.5, from + 1],
      ["نار\n", from + 1, end],
    ];
    // Six seconds is a usable duration, but no word before it matches. The occurrence with two
    // matching words before it wins, so 1.2 seconds is the estimate: 1.2 × 1.35 + 0.35 = 1.97,
    // counted from 41.
    const elsewhere: Timed[] = [["نار\n", 60, 66]];
    expect(endOf([...line(10, 12.2), ...line(40, 50), ...elsewhere], 5)).toBeCloseTo(42.97);
    // This line is twice as slow, but at most 1.5 times is used.
    const slow: Timed[] = [
      ["في ", 39, 40],
      ["قلبي ", 40, 41],
      ["نار\n", 41, 50],
    ];
    expect(endOf([...line(10, 12.2), ...slow], 5)).toBeCloseTo(41 + 1.2 * 1.5 * 1.35 + 0.35);
  });

  test("ends by comparison with the words before it if it is sung only once", () => {
    const before: Timed[] = [..."أبتثجح"].map((letter, index) => [`${letter} `, index, index + 0.5]);
    // The six words before it last 0.5 seconds each, so the 12 seconds become 0.5 × 2 + 0.7 = 1.7.
    expect(endOf([...before, ["نار", 10, 22]], 6)).toBeCloseTo(11.7);
    // With no other occurrence to compare, ten seconds is kept: only more than 11 is shortened.
    expect(endOf([...before, ["نار", 10, 20]], 6)).toBe(20);
    // Without words before it, 1.6 seconds is taken as usual: 1.6 × 2 + 0.7 = 3.9.
    expect(endOf([["نار", 10, 22]], 0)).toBeCloseTo(13.9);
  });

  test("stays as it is if its line was timed as one piece", () => {
    const line = "يا عدن يا زينة البلدان يا بحر يا موج يا سفن الميناء";
    // Twelve words share the 24 seconds, so each counts as 2 seconds, far below the 7 from which a
    // word is examined.
    expect(endOf([[line, 10, 34]], 11)).toBe(34);
    // The first line was timed as one piece, so each of its words counts with its share.
    expect(
      endOf(
        [
          ["في قلبي نار\n", 10, 13],
          ["في ", 20, 21],
          ["نار", 21, 30],
        ],
        4,
      ),
    ).toBeCloseTo(22.7);
  });
});
