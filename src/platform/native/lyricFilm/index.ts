/*
 * Makes a video from a picture, a song and its timed words, in any page with a canvas and WebCodecs. `songLines`,
 * `scenes` and `effects` decide what is shown when, and `lyricStage` where and how large. `wordPainter` draws it, and
 * `makeFilm` encodes it.
 */

export { drawStyle } from "./drawStyle";
export { makeFilm } from "./makeFilm";
export { probePicture } from "./probePicture";
export type { Film, FilmOutput, FilmRun, FilmSound, FilmWord, LyricLook } from "./types";
