/** The looks of a lyric video, as the app names them. */
export interface LyricLook {
  color: string;
  /**
   * "top" or "center" anywhere in it sets the height, otherwise the words go to the bottom. "left"
   * or "right" counts only at the start, otherwise they are centred.
   */
  placement: string;
  font: string;
  size: string;
  effect: string;
  backdrop: string;
  watermark: boolean;
}

const LINES = [
  ["كلمات", "أغنيتك"],
  ["تظهر", "هنا"],
];
/**
 * drawLyrics replaces "1em" with the size in pixels, so every entry must contain it.
 */
const FAMILIES: Readonly<Record<string, string>> = {
  modern: "800 1em system-ui, sans-serif",
  classic: "600 1em serif",
  compact: "700 1em 'Arial Narrow', sans-serif",
  heavy: "900 1em system-ui, sans-serif",
  light: "300 1em system-ui, sans-serif",
  naskh: "500 1em 'Noto Naskh Arabic', 'Amiri', serif",
};
/** Of the picture's middle side. */
const SIZES: Readonly<Record<string, number>> = { small: 0.07, medium: 0.095, large: 0.125 };
/** The height of the app's sticker, of the picture's width. */
const STICKER = 0.08;
/** The effects that show a line word by word, at the moment that is drawn. */
const SUNG_WORDS: Readonly<Record<string, number>> = { karaoke: 1, step: 1, pop: 1 };

/** The look's words at their place, on nothing. */
export function drawLyrics(context: CanvasRenderingContext2D, look: LyricLook): void {
  const { width, height } = context.canvas;
  // A picture of 1080 by 1920 has a middle side of 1500. "small" then gives letters of 105px,
  // lines of 157.5px and a margin of 84px.
  const fontSize = Math.round(((width + height) / 2) * (SIZES[look.size] ?? 0.095));
  const lineHeight = fontSize * 1.5;
  const margin = fontSize * 0.8;
  context.font = (FAMILIES[look.font] ?? "700 1em sans-serif").replace("1em", `${fontSize}px`);
  context.direction = "rtl";
  context.textAlign = "right";
  context.textBaseline = "middle";

  // measureText uses the context's current font, so the font must be set before anything is
  // measured.
  const blank = context.measureText(" ").width;
  const widthOf = (words: string[]) =>
    words.reduce((sum, word) => sum + context.measureText(word).width, blank * (words.length - 1));
  const block = { width: Math.max(...LINES.map(widthOf)), height: lineHeight * LINES.length };
  // The sticker is in the top left corner, so words at the top start lower by its share of the
  // width: 86.4px more at a width of 1080.
  const top = /top/i.test(look.placement)
    ? margin + (look.watermark ? width * STICKER : 0)
    : /center/i.test(look.placement)
      ? (height - block.height) / 2
      : height - margin - block.height;
  // The right edge of the block, because the text is aligned to the right and runs leftwards from
  // there.
  const right = look.placement.startsWith("right")
    ? width - margin
    : look.placement.startsWith("left")
      ? margin + block.width
      : (width + block.width) / 2;

  // Drawn before the words, which would otherwise lie under it.
  if (look.backdrop !== "none") {
    const padding = fontSize * 0.4;
    context.fillStyle = look.backdrop === "pill" ? "rgba(0, 0, 0, 0.72)" : "rgba(0, 0, 0, 0.38)";
    context.beginPath();
    context.roundRect(
      right - block.width - padding,
      top - padding / 2,
      block.width + padding * 2,
      block.height + padding,
      fontSize * (look.backdrop === "pill" ? 0.9 : 0.3),
    );
    context.fill();
  }

  LINES.forEach((words, line) => {
    // Centres a shorter line: half of the width it lacks is left free on its right.
    let x = right - (block.width - widthOf(words)) / 2;
    words.forEach((word, index) => {
      // Numbers the words through both lines, so the 2 must match the words per line in LINES.
      // With a limit of 1 only word 0 gets the look's colour and the other three are white; an
      // effect that isn't listed colours all four.
      const isSung = line * 2 + index < (SUNG_WORDS[look.effect] ?? Infinity);
      context.fillStyle = isSung ? look.color : "#FFFFFF";
      context.fillText(word, x, top + lineHeight * (line + 0.5));
      x -= context.measureText(word).width + blank;
    });
  });
  // Comes last because it changes the font, direction and alignment that the words need.
  if (look.watermark) drawSticker(context);
}

/**
 * Takes over the "middle" baseline from drawLyrics. At a width of 1080 a unit is 43.2px, and the
 * box is 216px by 73.44px.
 */
function drawSticker(context: CanvasRenderingContext2D): void {
  const { width } = context.canvas;
  const unit = width * (STICKER / 2);
  context.font = `800 ${unit}px system-ui, sans-serif`;
  context.direction = "ltr";
  context.textAlign = "left";
  context.fillStyle = "rgba(0, 0, 0, 0.5)";
  context.beginPath();
  context.roundRect(unit / 2, unit / 2, unit * 5, unit * 1.7, unit);
  context.fill();
  context.fillStyle = "#7C6CFF";
  context.beginPath();
  // 1.35 units is the middle of the box: it starts at 0.5 and is 1.7 high.
  context.arc(unit * 1.4, unit * 1.35, unit * 0.5, 0, 2 * Math.PI);
  context.fill();
  context.fillStyle = "#FFFFFF";
  context.fillText("Sarvo", unit * 2.2, unit * 1.4);
}
