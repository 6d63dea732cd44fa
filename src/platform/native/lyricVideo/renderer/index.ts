/*
 * Makes a video from a picture, a song and its timed words, in any page with a canvas and WebCodecs. `songLines`,
 * `scenes` and `effects` decide what is shown when, and `lyricStage` where and how large. `wordPainter` draws it, and
 * `makeVideo` encodes it.
 */

export { drawStyle } from "./drawStyle";
export { makeVideo } from "./makeVideo";
export { probePicture } from "./probePicture";
export type { LyricVideo, VideoOutput, VideoRun, SongFile, LyricWord, LyricLook } from "./types";
