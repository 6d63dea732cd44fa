import { readFile, writeFile } from "../web/fileStore";
import { sandboxSettings } from "../web/sandboxControls";
import { createLyricVideoModule, NO_SPACE, type FilmStudio } from "./lyricVideo/lyricVideoModule";

/** Loaded when it is first used. */
const loadEngine = () =>
  import("./lyricFilm").catch(() => {
    throw new Error("تعذر تحميل أداة الفيديو. تحقق من الاتصال ثم أعد المحاولة.");
  });

/** Draws in the app's own page. The setting `lyricVideo` makes it refuse every picture or fail at every video. */
const studio: FilmStudio = {
  async probe(imageUri) {
    const { probePicture } = await loadEngine();
    const info = await probePicture(await readFile(imageUri));
    return { ...info, canEncode: info.canEncode && sandboxSettings().lyricVideo !== "cannot-encode" };
  },

  async drawStyle({ imageUri, sampleText = "", ...look }, { backgroundUri, wordsUri }) {
    const { drawStyle } = await loadEngine();
    const { background, words } = await drawStyle(await readFile(imageUri), look, sampleText);
    await writeFile(backgroundUri, background);
    await writeFile(wordsUri, words);
  },

  async makeFilm({ imageUri, audioUri, words, ...look }, filmUri, { signal, onSign, onProgress }) {
    if (sandboxSettings().lyricVideo === "fails") throw new Error("توقف ترميز الفيديو على هذا الهاتف.");
    const { makeFilm } = await loadEngine();
    const [picture, song] = await Promise.all([readFile(imageUri), readFile(audioUri)]);
    const sound = {
      size: song.size,
      async read(start: number, end: number) {
        onSign();
        return new Uint8Array(await song.slice(start, end).arrayBuffer());
      },
    };
    // The browser can keep the parts of a `Blob` on the disk.
    let film = new Blob();
    const output = {
      async write(piece: Uint8Array<ArrayBuffer>, position: number) {
        onSign();
        film = new Blob([film.slice(0, position), piece, film.slice(position + piece.length)]);
      },
    };
    const tellProgress = (fraction: number) => {
      onSign();
      onProgress(fraction);
    };
    await makeFilm({ picture, sound, look, words }, { signal, onProgress: tellProgress, output });
    if (signal.aborted) return;
    await writeFile(filmUri, new Blob([film], { type: "video/mp4" })).catch(() => {
      throw new Error(NO_SPACE);
    });
  },
};

export const SarvoLyricVideo = createLyricVideoModule(studio);
