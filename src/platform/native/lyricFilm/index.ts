import { drawLayers } from "./drawStyle";
import { encodeFilm } from "./makeFilm";
import { withPicture } from "./picture";
import type { Film, FilmRun, LyricLook } from "./types";
import { findVideoEncoding } from "./videoEncoding";

export type { Film, FilmOutput, FilmRun, FilmSound, FilmWord, LyricLook } from "./types";

/** Whether this device can encode a film of the picture, and the size that it gets. */
export function probePicture(picture: Blob): Promise<{ canEncode: boolean; width: number; height: number }> {
  return withPicture(picture, async ({ width, height }) => {
    const encoding = await findVideoEncoding({ width, height });
    return { canEncode: encoding !== undefined, ...(encoding?.sides ?? { width, height }) };
  });
}

/** A moment of the film as two pictures, one over the other. Without a sample text its words are Arabic. */
export function drawStyle(
  picture: Blob,
  look: LyricLook,
  sampleText: string,
): Promise<{ background: Blob; words: Blob }> {
  return drawLayers(picture, look, sampleText);
}

/** Rejects with the signal's reason once it is cancelled. */
export function makeFilm(film: Film, running: FilmRun): Promise<void> {
  return encodeFilm(film, running);
}
