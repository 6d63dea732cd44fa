/*
 * Keeps a canvas and a video picture in step while a song's words change over a still background.
 * The whole still is converted once; later frames restore, repaint and convert only the area of
 * the line's painter. Calls return the same picture object, so a frame must be used before the
 * next is drawn.
 */
import type { Drawing } from "./newCanvas";
import type { FilmFrame } from "./scenes";
import type { SongLine } from "./songLines";
import { newVideoPicture, writePoints, type VideoPicture } from "./videoPicture";
import type { WordPainter } from "./wordPainter";

/** Draws the film's frames, one after the other, into the same picture: only the area of the words changes. */
export function filmPictures(still: Drawing, painterOf: (line: SongLine) => WordPainter) {
  const { canvas, context } = still;
  const picture = newVideoPicture(canvas);
  const whole = { x: 0, y: 0, width: canvas.width, height: canvas.height };
  writePoints(picture, context.getImageData(0, 0, canvas.width, canvas.height).data, whole);

  let shown: { line: SongLine; painter: WordPainter; ground: ImageData } | undefined;
  const write = ({ painter: { area } }: NonNullable<typeof shown>) =>
    writePoints(picture, context.getImageData(area.x, area.y, area.width, area.height).data, area);
  const clear = ({ painter: { area }, ground }: NonNullable<typeof shown>) =>
    context.putImageData(ground, area.x, area.y);

  return function draw({ scene }: FilmFrame): VideoPicture {
    if (shown) clear(shown);
    // While the line stays, the write after painting covers this area too; otherwise the cleared
    // ground has to be written here.
    if (shown && shown.line !== scene?.line) {
      write(shown);
      shown = undefined;
    }
    if (scene) {
      if (!shown) {
        const painter = painterOf(scene.line);
        const { x, y, width, height } = painter.area;
        // Read after the old line is cleared and before the new one is painted, or words would
        // stay in the ground.
        shown = { line: scene.line, painter, ground: context.getImageData(x, y, width, height) };
      }
      shown.painter.paint(context, scene);
      write(shown);
    }
    return picture;
  };
}
