/*
 * Keeps one canvas and one video picture in step from frame to frame. While a line stays, only its
 * changed area is restored from the saved background and painted again. When the line changes, the
 * old one is erased before the next is drawn.
 */
import type { Drawing } from "./newCanvas";
import type { Area } from "./placements";
import type { LyricFrame, Scene } from "./scenes";
import type { SongLine } from "./songLines";
import { newVideoPicture, writePixels, type VideoPicture } from "./videoPicture";
import type { WordPainter } from "./wordPainter";

interface Shown {
  scene: Scene;
  painter: WordPainter;
  /** The background that the line covers. */
  ground: ImageData;
}

/** Draws the video's frames one after the other into the same picture, and only redraws what has changed. */
export function createFrameDrawer(still: Drawing, painterOf: (line: SongLine) => WordPainter) {
  const { canvas, context } = still;
  const picture = newVideoPicture(canvas);
  const pixelsOf = ({ x, y, width, height }: Area) => context.getImageData(x, y, width, height);
  const write = (area: Area) => {
    // getImageData throws an error for an area without width or height.
    if (area.width > 0 && area.height > 0) writePixels(picture, pixelsOf(area).data, area);
  };
  const clear = ({ painter, ground }: Shown, { x, y, width, height }: Area) => {
    const { area } = painter;
    // The part to restore is counted from the corner of `ground`: if the line's area starts at
    // 100, a change at 160 starts at 60.
    context.putImageData(ground, area.x, area.y, x - area.x, y - area.y, width, height);
  };
  const paint = ({ painter, scene }: Shown, { x, y, width, height }: Area) => {
    context.save();
    context.beginPath();
    context.rect(x, y, width, height);
    context.clip();
    painter.paint(context, scene);
    context.restore();
    write({ x, y, width, height });
  };

  write({ x: 0, y: 0, width: canvas.width, height: canvas.height });
  let shown: Shown | undefined;

  return function draw({ scene }: LyricFrame): VideoPicture {
    if (shown && shown.scene.line === scene?.line) {
      // Compares the old scene with the new one, so it must come before `shown` is replaced.
      const area = shown.painter.changedArea(shown.scene, scene);
      shown = { ...shown, scene };
      clear(shown, area);
      paint(shown, area);
      return picture;
    }
    if (shown) {
      clear(shown, shown.painter.area);
      write(shown.painter.area);
      shown = undefined;
    }
    if (scene) {
      const painter = painterOf(scene.line);
      // Saved before the words are painted, and after the previous line is gone, or old words
      // would remain in it.
      shown = { scene, painter, ground: pixelsOf(painter.area) };
      paint(shown, painter.area);
    }
    return picture;
  };
}
