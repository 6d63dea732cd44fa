/*
 * Turns each call into one request to the page through `videoPages.ask`: what to draw goes in the
 * first argument, the addresses of the files by their role in the second. Only `probe` hands back
 * the page's answer.
 */
import { videoPages } from "./lyricVideo/page/videoPages";
import { createLyricVideoModule, type PictureInfo } from "./lyricVideo/lyricVideoModule";

/** Draws in a hidden web page: see `LyricVideoPage`. */
export const SarvoLyricVideo = createLyricVideoModule({
  // The cast isn't checked when the app runs, so the page must answer "probe" with the fields of
  // `PictureInfo`.
  probe: (imageUri, attempt) =>
    videoPages.ask({ kind: "probe" }, { picture: imageUri }, attempt) as Promise<PictureInfo>,

  async drawStyle({ imageUri, sampleText = "", ...look }, { backgroundUri, wordsUri }, attempt) {
    const files = { picture: imageUri, background: backgroundUri, words: wordsUri };
    await videoPages.ask({ kind: "style", look, sampleText }, files, attempt);
  },

  async makeVideo({ imageUri, audioUri, words, ...look }, videoUri, attempt) {
    const files = { picture: imageUri, song: audioUri, video: videoUri };
    await videoPages.ask({ kind: "video", look, words }, files, attempt);
  },
});
