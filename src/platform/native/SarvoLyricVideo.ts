import { filmPages } from "./lyricVideo/page/filmPages";
import { createLyricVideoModule, type PictureInfo } from "./lyricVideo/lyricVideoModule";

/** Draws in a hidden web page: see `LyricFilmPage`. */
export const SarvoLyricVideo = createLyricVideoModule({
  probe: (imageUri, attempt) =>
    filmPages.ask({ kind: "probe" }, { picture: imageUri }, attempt) as Promise<PictureInfo>,

  async drawStyle({ imageUri, sampleText = "", ...look }, { backgroundUri, wordsUri }, attempt) {
    const files = { picture: imageUri, background: backgroundUri, words: wordsUri };
    await filmPages.ask({ kind: "style", look, sampleText }, files, attempt);
  },

  async makeFilm({ imageUri, audioUri, words, ...look }, filmUri, attempt) {
    const files = { picture: imageUri, song: audioUri, film: filmUri };
    await filmPages.ask({ kind: "film", look, words }, files, attempt);
  },
});
