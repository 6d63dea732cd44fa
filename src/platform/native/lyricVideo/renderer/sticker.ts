import { loadFont } from "./lyricFonts";
import type { Sides } from "./videoSides";
import type { Place } from "./placements";

const NAME = "Sarvo";
/** As a share of the picture's mean side (the root of its area). */
const HEIGHT = 0.052;

/** The app's logo as `scripts/drawIcons.mjs` draws it. On a phone, an image file would make the canvas unreadable. */
const MARK = {
  ground: "#7C6CFF",
  width: 109,
  height: 65,
  stroke: { path: "M 36.4 13.6 A 15.5 12.5 0 1 0 22.5 32.5 A 15.5 12.5 0 1 1 8.6 51.4", width: 15 },
  fill: "M 51 0 H 67.5 L 80 42 L 92.5 0 H 109 L 88.5 65 H 71.5 Z",
};

/** Draws the app's icon and name in a corner that the lyrics leave free. */
export async function paintSticker(
  context: OffscreenCanvasRenderingContext2D,
  { width, height }: Sides,
  words: Place,
): Promise<void> {
  const font = await loadFont("modern");
  const unit = Math.sqrt(width * height) * HEIGHT;
  const margin = unit * 0.6;
  context.save();
  context.translate(margin, words.level === "top" ? height - unit - margin : margin);

  context.font = font.ofSize(unit * 0.56);
  context.direction = "ltr";
  context.textAlign = "left";
  context.textBaseline = "middle";
  context.fillStyle = "rgba(0, 0, 0, 0.5)";
  context.beginPath();
  context.roundRect(0, 0, unit * 1.4 + context.measureText(NAME).width, unit, unit * 0.3);
  context.fill();
  context.fillStyle = "#FFFFFF";
  context.fillText(NAME, unit * 1.06, unit * 0.54);

  context.translate(unit * 0.12, unit * 0.12);
  paintIcon(context, unit * 0.76);
  context.restore();
}

function paintIcon(context: OffscreenCanvasRenderingContext2D, side: number): void {
  context.fillStyle = MARK.ground;
  context.beginPath();
  context.roundRect(0, 0, side, side, side * 0.24);
  context.fill();

  const scale = (side * 0.7) / MARK.width;
  context.translate(side * 0.15, (side - MARK.height * scale) / 2);
  context.scale(scale, scale);
  context.strokeStyle = context.fillStyle = "#FFFFFF";
  context.lineWidth = MARK.stroke.width;
  context.stroke(new Path2D(MARK.stroke.path));
  context.fill(new Path2D(MARK.fill));
}
