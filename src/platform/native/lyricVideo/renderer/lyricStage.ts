import { calmPlace } from "./calmPlace";
import { showsWordByWord } from "./effects";
import { loadFont, measureWith } from "./lyricFonts";
import type { Sides } from "./videoSides";
import { layOutLine } from "./lineLayout";
import type { Drawing } from "./newCanvas";
import { greyPicture } from "./picture";
import { PLACES, roomFor } from "./placements";
import { songLines, type SongLine, type SungWord } from "./songLines";
import type { LyricWord, LyricLook } from "./types";
import { paintLine, type WordPainter } from "./wordPainter";

/** Font sizes, as a share of the picture's mean side (the root of its area). */
const SIZES: Readonly<Record<string, number>> = { small: 0.046, medium: 0.06, large: 0.08 };

/** Places the song's lines in the picture according to the look. The preview and the video both use it. */
export async function setStage(picture: Drawing, look: LyricLook) {
  const frame: Sides = picture.canvas;
  const place = PLACES[look.placement] ?? calmPlace(greyPicture(picture));
  const font = await loadFont(look.font);
  const measure = measureWith(font);
  const wantedSize = Math.sqrt(frame.width * frame.height) * (SIZES[look.size] ?? 0.06) * font.scale;
  const room = roomFor(place, frame);

  function layOut(line: readonly SungWord[]) {
    const texts = line.map(({ text }) => text);
    return layOutLine(texts, measure, wantedSize, place, room);
  }

  return {
    place,
    /** The song's lines, split into parts that are large enough to read. */
    linesOf: (words: readonly LyricWord[]) =>
      songLines(words, showsWordByWord(look.effect), (line) => layOut(line).fontSize / wantedSize),
    painterOf: (line: SongLine): WordPainter => paintLine(layOut(line.words), font, look, frame),
  };
}
