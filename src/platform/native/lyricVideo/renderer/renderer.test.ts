/*
 * Checks the steps that decide what a lyric video shows, where and when: its size, the reading
 * order and rows of a line, the timing of lines and frames, and the choice of a calm place.
 * Letters have a fixed width of half the font size and pictures are made of computed shades, so
 * the expected numbers can be worked out by hand.
 */
import { calmPlace } from "./calmPlace";
import { videoSides } from "./videoSides";
import { layOutLine, type FontMeasure } from "./lineLayout";
import { PLACES, roomFor, type Place } from "./placements";
import { orderWords } from "./readingOrder";
import { lyricFrames, sceneAt } from "./scenes";
import { songLines } from "./songLines";
import type { LyricWord } from "./types";
import { paintLine } from "./wordPainter";

describe("the size of the video", () => {
  const limits = { long: 1920, short: 1080 };

  it.each([
    [1080, 1920],
    [4000, 3000],
    [8160, 6120],
    [1000, 1000],
    [640, 200],
    [64, 64],
    [6000, 400],
  ])("keeps the proportions of %i x %i, and both sides are multiples of 16", (width, height) => {
    const video = videoSides({ width, height }, limits);
    expect([video.width % 16, video.height % 16]).toEqual([0, 0]);
    expect(Math.max(video.width, video.height)).toBeLessThanOrEqual(limits.long);
    expect(Math.min(video.width, video.height)).toBeLessThanOrEqual(limits.short);
    // Small pictures are enlarged, even one of 64 x 64.
    expect(Math.max(video.width, video.height)).toBeGreaterThan(800);
    // Rounding to 16 hits flat pictures hardest: for 6000 x 400, 1920 x 128 is exact, but a height
    // of 112 would be off by 14%.
    expect(Math.abs(video.width / video.height / (width / height) - 1)).toBeLessThan(0.03);
  });
});

describe("a line with words of both directions", () => {
  const asSeen = (line: string, first = 0, end = line.split(" ").length) =>
    orderWords(line.split(" "))(first, end)
      .map((item) => (item === "space" ? " " : item.text))
      .join("");

  // Between Latin words a space runs with them, so "hello world" keeps its order. Between numbers
  // it follows the Arabic line, so 2024 stands to the right of 12. The "!" before an Arabic word
  // also follows the line and moves to the left of "hello".
  it.each([
    ["يا صنعاء", "صنعاء يا"],
    ["قال hello world! ثم", "ثم !hello world قال"],
    ["عام 2024 12 يوم", "يوم 12 2024 عام"],
    ["I love you, Sarvo!", "I love you, Sarvo!"],
  ])("is drawn in reading order: %s", (line, seen) => {
    expect(asSeen(line)).toBe(seen);
  });

  // The comma stands between two Latin words of the whole line and so stays to the right of
  // "hello". Judged by this row alone, it would end the row and move to the left.
  it("keeps the direction of each word if it is split into rows", () => {
    expect(asSeen("قال hello, world ثم", 0, 2)).toBe("hello, قال");
  });
});

describe("a line's layout", () => {
  const font: FontMeasure = {
    widthOf: (text) => text.length * 0.5,
    space: 0.3,
    rowHeight: 1.5,
    baseline: 1,
  };
  const frame = { width: 1080, height: 1920 };
  const layOut = (line: string, place: Place) =>
    layOutLine(line.split(" "), font, 80, place, roomFor(place, frame));

  it.each(Object.entries(PLACES))("keeps any line inside the picture: %s", (_, place) => {
    // The last line is a single word of 200 letters, 8000 pixels wide at size 80, so only a
    // smaller font can keep it inside.
    for (const line of ["نعم", "هذا سطر طويل فيه عشر كلمات حتى ينكسر على أسطر", "ل".repeat(200)]) {
      const { parts, rows, fontSize } = layOut(line, place);
      // Sorted, as the parts needn't be in the order of the words. No word may be lost, doubled or
      // cut.
      expect(parts.map(({ text }) => text).sort()).toEqual(line.split(" ").sort());
      expect(fontSize).toBeLessThanOrEqual(80);
      for (const { x, y, width, height } of rows) {
        expect(Math.min(x, y)).toBeGreaterThan(0);
        expect(x + width).toBeLessThan(frame.width);
        expect(y + height).toBeLessThan(frame.height);
      }
    }
  });

  // Six words of 2 and five spaces of 0.3 make 13.5 x 80 = 1080 pixels, more than the 1015 of the
  // room. Five words would fit in the first row, but three and three are wanted.
  it("breaks a long line into rows of about the same length", () => {
    const { rows, fontSize } = layOut("كلمة كلمة كلمة كلمة كلمة كلمة", PLACES.bottom!);
    expect(fontSize).toBe(80);
    expect(rows).toHaveLength(2);
    expect(rows[0]!.width).toBeCloseTo(rows[1]!.width);
  });
});

/** The lines in a picture with room for lines of any length. */
const wholeLines = (words: readonly LyricWord[], effect = "karaoke") =>
  songLines(words, effect === "step", () => 1);

// From left to right the row reads "hello wonderful world" and then the Arabic word, which is sung
// first. When "hello" follows at 1 s, a backdrop around both also covers the two hidden words
// between them.
it("redraws the whole row when its backdrop grows over words that aren't shown yet", () => {
  const frame = { width: 1080, height: 608 };
  const font = { widthOf: (text: string) => text.length * 0.5, space: 0.3, rowHeight: 1.5, baseline: 1 };
  const texts = ["قال", "hello", "wonderful", "world"];
  const layout = layOutLine(texts, font, 40, PLACES.bottom!, roomFor(PLACES.bottom!, frame));
  const [line] = wholeLines(
    texts.map((word, index) => ({ word, startS: index, endS: index + 1, lineEnd: false })),
  );
  const sceneOf = (atS: number) => sceneAt([line!], "fade", atS)!;
  const video = { scale: 1, ofSize: () => "" };
  const painter = paintLine(layout, video, { color: "#C7F464", backdrop: "pill" }, frame);

  const { x, width } = painter.changedArea(sceneOf(0.9), sceneOf(1.1));
  const [row] = layout.rows;
  // The backdrop reaches beyond the words, so the area must be wider than the row on both sides.
  expect(x).toBeLessThan(row!.x);
  expect(x + width).toBeGreaterThan(row!.x + row!.width);
});

describe("the song's words", () => {
  const word = (text: string, startS: number, endS: number, lineEnd = false) => ({
    word: text,
    startS,
    endS,
    lineEnd,
  });
  // The last two words belong to one line, but the pause of 4 s between them separates them on the
  // screen. The gap of 0.02 s in the first line doesn't.
  const song = [word("يا", 1, 1.48), word("ليل", 1.5, 2, true), word("يا", 8, 9), word("عين", 13, 14, true)];
  const seenAt = (atS: number, effect = "karaoke") =>
    sceneAt(wholeLines(song, effect), effect, atS)?.line.words.map(({ text }) => text);

  it("are shown while they are sung, and nothing is shown during pauses", () => {
    expect([0.9, 1.1, 1.9, 3, 8.5, 10, 13.5, 15].map((atS) => seenAt(atS)?.join(" "))).toEqual([
      undefined,
      "يا ليل",
      "يا ليل",
      undefined,
      "يا",
      undefined,
      "عين",
      undefined,
    ]);
    expect(seenAt(1.6, "step")).toEqual(["ليل"]);
  });

  it("are shown in readable parts if their line is too long, each part while its words are sung", () => {
    const texts = "يا عدن يا زينة البلدان، يا بحر يا موج يا سفن الميناء والليل والقمر".split(" ");
    const line = texts.map((text, index) => word(text, index, index + 1, index === texts.length - 1));
    const partsOf = (words: typeof line, maxLetters: number) =>
      songLines(words, false, ({ length }) => Math.min(1, maxLetters / length));
    // All 14 words would get size 0.5, so the line is split. The comma after the fifth word wins
    // over the exact middle, and the other nine, at 7 / 9, are split again into six and three.
    const shown = partsOf(line, 7).map(({ startS, endS, words }) => [startS, endS, words.length]);
    expect(shown).toEqual([
      [0, 5, 5],
      [5, 11, 6],
      [11, 14, 3],
    ]);
    // A line that only has to be a little smaller isn't split.
    expect(partsOf(line, 12)).toHaveLength(1);
    // No part ever fits here, so splitting ends at single words.
    expect(partsOf(line, 0.5)).toHaveLength(14);

    // Only the line as a whole is timed, from 4 to 32 s. Its 14 words share the 28 s equally, 2 s
    // each, so the parts start after 0, 5 and 11 words.
    const timedTogether = line.map((timed) => ({ ...timed, startS: 4, endS: timed.lineEnd ? 32 : 4 }));
    expect(partsOf(timedTogether, 7).map(({ startS }) => startS)).toEqual([4, 14, 26]);
  });

  it("are split if a single word is too long to be read", () => {
    const textOf = (sung: readonly { text: string }[]) => sung.map(({ text }) => text).join("");
    // 50 letters in 5 s, of which ten fit at the wanted size: five pieces of 1 s each.
    const endless = word("يا ليل يا عين ".repeat(5).replaceAll(" ", ""), 4, 9, true);
    const lines = songLines([endless, word("يا", 9, 10)], false, (sung) => 10 / textOf(sung).length);
    expect(lines.map(({ startS, endS }) => [startS, endS])).toEqual([
      [4, 5],
      [5, 6],
      [6, 7],
      [7, 8],
      [8, 9],
      [9, 10],
    ]);
    // The pieces must add up to the word again, without a lost letter or an added hyphen.
    expect(textOf(lines.slice(0, -1).flatMap(({ words }) => words))).toBe(endless.word);
  });

  it("move differently with each effect", () => {
    const moments = [1.05, 1.25, 1.6, 1.95];
    const looks = ["karaoke", "fade", "rise", "step", "pop", "line"].map((effect) =>
      JSON.stringify(moments.map((atS) => sceneAt(wholeLines(song, effect), effect, atS)?.words)),
    );
    expect(new Set(looks).size).toBe(looks.length);
  });

  it("need few frames, which fill the song without a gap", () => {
    const frames = lyricFrames(wholeLines(song), "karaoke", 20);
    // That is less than 7.5 frames per second, so moments that look the same have to share a
    // frame.
    expect(frames.length).toBeLessThan(150);
    expect(frames[0]?.startS).toBe(0);
    expect(frames.at(-1)?.endS).toBe(20);
    // `slice(1)` shifts the index by one, so `frames[index]` is the frame before.
    frames.slice(1).forEach(({ startS }, index) => expect(startS).toBe(frames[index]?.endS));
  });
});

it("finds the calm part of a picture", () => {
  const side = 48;
  const shadesWhere = (isBusy: (x: number, y: number) => boolean) =>
    Array.from({ length: side * side }, (_, pixel) => {
      const [x, y] = [pixel % side, Math.floor(pixel / side)];
      // Busy parts are a chequered pattern of 200 and 60, calm ones a plain 60.
      return isBusy(x, y) && (x + y) % 2 ? 200 : 60;
    });
  const placeIn = (isBusy: (x: number, y: number) => boolean) =>
    calmPlace({ width: side, height: side, shades: shadesWhere(isBusy) });

  // `toBe` asks for the very object in `PLACES`. If all places are equally calm, the bottom wins.
  expect(placeIn(() => false)).toBe(PLACES.bottom);
  expect(placeIn((_, y) => y > side / 2)).toBe(PLACES.top);
  // The centre places reach into the busy left part. Of the calm ones on the right, the lower is
  // preferred.
  expect(placeIn((x) => x < side * 0.42)).toBe(PLACES.rightBottom);
});
