/**
 * Lyric videos: a picture with a track's words on it, in time with the song. Other features import from here.
 *
 * | question                                                        | module                         |
 * | --------------------------------------------------------------- | ------------------------------ |
 * | Which designs can a video have?                                 | `videoOptions`                 |
 * | What does the phone's renderer need and report?                 | `renderer`                     |
 * | How does the provider's timing become words and lines?          | `words/displayWords`           |
 * | Which videos stay on the phone?                                 | `library/videoLibrary`         |
 * | How is a video made, saved and shared?                          | `export/lyricVideoExport`      |
 * | Which components design a video and show its progress?          | `design/LyricVideoControls`, `export/LyricVideoExportModal` |
 */
export { LyricVideoControls } from "./design/LyricVideoControls";
export type { LyricVideoJob } from "./export/lyricVideoExport";
export { LyricVideoExportModal } from "./export/LyricVideoExportModal";
export { type LyricVideoExportController, useLyricVideoExport } from "./export/useLyricVideoExport";
export type { SavedLyricVideo } from "./library/videoLibrary";
export { lyricVideoAvailable } from "./renderer";
export {
  LYRIC_VIDEO_DEFAULTS,
  lyricVideoDesign,
  type LyricVideoOptions,
  validateLyricVideoOptions,
} from "./videoOptions";
export type { LyricTimingWord } from "./words/displayWords";
