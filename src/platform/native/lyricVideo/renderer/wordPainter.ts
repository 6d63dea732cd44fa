import { clamp } from "../../../../lib/clamp";
import type { WordState } from "./effects";
import type { LyricFont } from "./lyricFonts";
import type { Sides } from "./videoSides";
import type { LineLayout, PlacedPart } from "./lineLayout";
import { newCanvas, type Drawing } from "./newCanvas";
import type { Area } from "./placements";
import type { Scene } from "./scenes";

/** These are multiples of the font size. */
const BESIDE_WORD = 0.5;
const ABOVE_LETTERS = 1.5;
const BELOW_LETTERS = 0.9;
/** How far a moving word, with its rim, can extend from its baseline. */
const MAX_MOVEMENT = 1.5;
/** A thin dark rim with a soft shadow makes bright words readable on a bright background. */
const RIM = { width: 0.09, color: "rgba(0, 0, 0, 0.9)", shadow: "rgba(0, 0, 0, 0.9)", blur: 0.22 };

interface Backdrop {
  color: string;
  /** Both are multiples of the font size. The padding is beside the words, and at most `BESIDE_WORDS`. */
  padding: number;
  corner: number;
}

/** The shape behind each row. The keys are the look's ids. */
const BACKDROPS: Readonly<Record<string, Backdrop>> = {
  soft: { color: "rgba(0, 0, 0, 0.4)", padding: 0.4, corner: 0.3 },
  pill: { color: "rgba(12, 12, 20, 0.84)", padding: 0.5, corner: 1 },
};

export interface WordPainter {
  /** Contains everything that this line may draw. */
  area: Area;
  /** The area in which two scenes of this line differ. */
  changedArea(before: Scene, after: Scene): Area;
  paint(context: OffscreenCanvasRenderingContext2D, scene: Scene): void;
}

/** Draws the words of one line. Each word is drawn once in each colour. That drawing is then only moved and faded. */
export function paintLine(
  layout: LineLayout,
  font: LyricFont,
  look: { color: string; backdrop: string },
  frame: Sides,
): WordPainter {
  const { fontSize, rows, parts } = layout;
  const backdrop = BACKDROPS[look.backdrop];
  const white = parts.map((part) => drawnOnce(part, "#FFFFFF", font, fontSize));
  const colored = parts.map((part) => drawnOnce(part, look.color, font, fontSize));

  const area = widened(around(rows), fontSize * BESIDE_WORD * 2, frame);

  return {
    area,
    changedArea(before, after) {
      if (before.opacity !== after.opacity) return area;
      const changed = parts.filter(({ word }) => !isSame(before.words[word], after.words[word]));
      if (changed.length === 0) return { ...area, width: 0, height: 0 };
      const places = changed.map((part) => {
        const appears = before.words[part.word]?.opacity !== after.words[part.word]?.opacity;
        // The row's backdrop grows with an appearing word, also over the place of words that aren't shown yet.
        const { x, width } = backdrop && appears ? rows[part.row]! : part;
        return { x, y: part.baseline, width, height: 0 };
      });
      return widened(around(places), fontSize * MAX_MOVEMENT, frame);
    },
    paint(context, scene) {
      context.globalAlpha = scene.opacity;
      if (backdrop) paintBackdrop(context, backdrop, layout, scene.words);
      parts.forEach((part, index) => {
        const state = scene.words[part.word];
        if (!state || state.opacity === 0) return;
        const paintWord = (drawing: Drawing, opacity: number) => {
          if (opacity <= 0) return;
          const { width, height } = drawing.canvas;
          // At whole pixels the drawing is only copied. Anywhere else it is resampled, which takes ten times as long.
          const x = Math.round(part.x - BESIDE_WORD * fontSize - ((state.scale - 1) * width) / 2);
          const y =
            part.baseline + (state.below - ABOVE_LETTERS) * fontSize - ((state.scale - 1) * height) / 2;
          context.globalAlpha = opacity;
          context.drawImage(drawing.canvas, x, Math.round(y), width * state.scale, height * state.scale);
        };
        const opacity = scene.opacity * state.opacity;
        if (state.colored < 1) paintWord(white[index]!(), opacity);
        paintWord(colored[index]!(), opacity * state.colored);
      });
      context.globalAlpha = 1;
    },
  };
}

const isSame = (one: WordState | undefined, other: WordState | undefined) =>
  one?.opacity === other?.opacity &&
  one?.colored === other?.colored &&
  one?.scale === other?.scale &&
  one?.below === other?.below;

function drawnOnce(part: PlacedPart, color: string, font: LyricFont, fontSize: number): () => Drawing {
  let drawn: Drawing | undefined;
  return () => (drawn ??= drawWord(part, color, font, fontSize));
}

function drawWord(
  { text, rightToLeft, width }: PlacedPart,
  color: string,
  font: LyricFont,
  fontSize: number,
) {
  const drawing = newCanvas({
    width: width + 2 * BESIDE_WORD * fontSize,
    height: (ABOVE_LETTERS + BELOW_LETTERS) * fontSize,
  });
  const { context } = drawing;
  const at = [BESIDE_WORD * fontSize, ABOVE_LETTERS * fontSize] as const;
  context.font = font.ofSize(fontSize);
  context.direction = rightToLeft ? "rtl" : "ltr";
  context.textAlign = "left";
  context.lineJoin = "round";
  context.strokeStyle = RIM.color;
  context.lineWidth = RIM.width * fontSize;
  context.shadowColor = RIM.shadow;
  context.shadowBlur = RIM.blur * fontSize;
  context.strokeText(text, ...at);
  context.shadowColor = "transparent";
  context.fillStyle = color;
  context.fillText(text, ...at);
  return drawing;
}

function paintBackdrop(
  context: OffscreenCanvasRenderingContext2D,
  { color, padding, corner }: Backdrop,
  { rows, parts, fontSize }: LineLayout,
  words: readonly WordState[],
): void {
  context.fillStyle = color;
  context.beginPath();
  rows.forEach(({ y, height }, row) => {
    const ground = groundOf(
      parts.filter((part) => part.row === row),
      words,
    );
    if (!ground) return;
    const beside = padding * fontSize * Math.min(1, ground.width / fontSize);
    const [top, bottom] = [Math.round(y), Math.round(y + height)];
    context.roundRect(ground.x - beside, top, ground.width + 2 * beside, bottom - top, corner * fontSize);
  });
  context.fill();
}

/** The backdrop's extent, from the first to the last visible word. It grows with a word that is appearing. */
function groundOf(
  row: readonly PlacedPart[],
  words: readonly WordState[],
): { x: number; width: number } | undefined {
  let [left, right] = [Infinity, -Infinity];
  for (const { word, x, width } of [...row].sort((one, other) => one.word - other.word)) {
    // Grows faster than the word appears, so that the word is never outside.
    const grown = Math.min(1, (words[word]?.opacity ?? 0) * 2.5);
    if (grown === 0) continue;
    if (left > right) left = right = x + width / 2;
    left += Math.min(0, x - left) * grown;
    right += Math.max(0, x + width - right) * grown;
  }
  return left < right ? { x: left, width: right - left } : undefined;
}

function around(areas: readonly Area[]): Area {
  const x = Math.min(...areas.map((area) => area.x));
  const y = Math.min(...areas.map((area) => area.y));
  return {
    x,
    y,
    width: Math.max(...areas.map((area) => area.x + area.width)) - x,
    height: Math.max(...areas.map((area) => area.y + area.height)) - y,
  };
}

/** Adds a margin to the area, within the frame. Its edges are even numbers, as pairs of pixels share their colour. */
function widened(area: Area, by: number, frame: Sides): Area {
  const even = (value: number, max: number) => clamp(Math.round(value / 2) * 2, 0, max);
  const x = even(area.x - by, frame.width);
  const y = even(area.y - by, frame.height);
  return {
    x,
    y,
    width: even(area.x + area.width + by, frame.width) - x,
    height: even(area.y + area.height + by, frame.height) - y,
  };
}
