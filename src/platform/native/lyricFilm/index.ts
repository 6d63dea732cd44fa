/*
 * Makes a film of a picture, a song and its timed words, in any page with a canvas and WebCodecs. `songLines`, `scenes`
 * and `effects` say what is seen when, `lyricStage` where and how large; `wordPainter` draws it, `makeFilm` encodes it.
 */

import { drawLayers } from "./drawStyle";
import { encodeFilm } from "./makeFilm";
import { withPicture } from "./picture";
import { canMakeFilm } from "./probeDevice";
import type { Film, FilmRun, LyricLook } from "./types";
import { findVideoEncoding } from "./videoEncoding";

export type { Film, FilmOutput, FilmRun, FilmSound, FilmWord, LyricLook } from "./types";

/** Whether this device can make a film of the picture, and the size that it gets. */
export async function probePicture(
  picture: Blob,
): Promise<{ canEncode: boolean; width: number; height: number }> {
  const { width, height, encoding } = await withPicture(picture, async (opened) => ({
    width: opened.width,
    height: opened.height,
    encoding: await findVideoEncoding(opened),
  }));
  if (!encoding || !(await canMakeFilm(picture))) return { canEncode: false, width, height };
  return { canEncode: true, ...encoding.sides };
}

/** A moment of the film as two pictures, one over the other. Without a sample text its words are Arabic. */
export function drawStyle(
  picture: Blob,
  look: LyricLook,
  sampleText: string,
): Promise<{ background: Blob; words: Blob }> {
  return drawLayers(picture, look, sampleText);
}

/** Rejects with the signal's reason as soon as it is cancelled. */
export async function makeFilm(film: Film, running: FilmRun): Promise<void> {
  const { signal } = running;
  signal.throwIfAborted();
  // An encoder that was closed never answers those who still wait for it.
  const cancelled = new Promise<never>((_, reject) => {
    signal.addEventListener("abort", () => reject(signal.reason), { once: true });
  });
  await Promise.race([encodeFilm(film, running), cancelled]);
}
