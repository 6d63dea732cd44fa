import type { Film, FilmRun, LyricLook } from "./types";

export type { Film, FilmOutput, FilmRun, FilmSound, FilmWord, LyricLook } from "./types";

/** Whether this device can encode a film of the picture, and the size that it gets. */
export async function probePicture(
  _picture: Blob,
): Promise<{ canEncode: boolean; width: number; height: number }> {
  throw new Error("Films aren't drawn yet.");
}

/** A moment of the film as two pictures, one over the other. Without a sample text its words are Arabic. */
export async function drawStyle(
  _picture: Blob,
  _look: LyricLook,
  _sampleText: string,
): Promise<{ background: Blob; words: Blob }> {
  throw new Error("Films aren't drawn yet.");
}

/** Rejects with the signal's reason once it is cancelled. */
export async function makeFilm(_film: Film, _running: FilmRun): Promise<void> {
  throw new Error("Films aren't drawn yet.");
}
