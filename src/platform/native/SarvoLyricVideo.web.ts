/*
 * Reads the inputs from the file store, lets the renderer draw them and writes the results back.
 * For a video, the renderer gets the song as a source that it reads in ranges and an output that
 * it writes in pieces. The pieces gather in a `Blob`, which is stored only once the video is
 * finished.
 */
import { readFile, writeFile } from "../web/fileStore";
import { sandboxSettings } from "../web/sandboxControls";
import { createLyricVideoModule, NO_SPACE, type VideoStudio } from "./lyricVideo/lyricVideoModule";

/** Loaded when it is first used. */
const loadRenderer = () =>
  import("./lyricVideo/renderer").catch(() => {
    throw new Error("تعذر تحميل أداة الفيديو. تحقق من الاتصال ثم أعد المحاولة.");
  });

/** Draws in the app's own page. The setting `lyricVideo` makes it refuse every picture or fail at every video. */
const studio: VideoStudio = {
  async probe(imageUri) {
    const { probePicture } = await loadRenderer();
    const info = await probePicture(await readFile(imageUri));
    // The setting can only take the ability away. A browser that can't encode still reports false.
    return { ...info, canEncode: info.canEncode && sandboxSettings().lyricVideo !== "cannot-encode" };
  },

  async drawStyle({ imageUri, sampleText = "", ...look }, { backgroundUri, wordsUri }) {
    const { drawStyle } = await loadRenderer();
    const { background, words } = await drawStyle(await readFile(imageUri), look, sampleText);
    await writeFile(backgroundUri, background);
    await writeFile(wordsUri, words);
  },

  async makeVideo({ imageUri, audioUri, words, ...look }, videoUri, { signal, onSignOfLife, onProgress }) {
    if (sandboxSettings().lyricVideo === "fails") throw new Error("توقف ترميز الفيديو على هذا الهاتف.");
    const { makeVideo } = await loadRenderer();
    const [picture, song] = await Promise.all([readFile(imageUri), readFile(audioUri)]);
    const sound = {
      size: song.size,
      // Loads only the requested range, without the byte at `end`, so the song needn't be in
      // memory as a whole.
      async read(start: number, end: number) {
        onSignOfLife();
        return new Uint8Array(await song.slice(start, end).arrayBuffer());
      },
    };
    // The browser can keep the parts of a `Blob` on the disk.
    let video = new Blob();
    const output = {
      async write(piece: Uint8Array<ArrayBuffer>, position: number) {
        onSignOfLife();
        // A `Blob` can't be changed, so each write builds a new one around the piece. In 100
        // bytes, a piece of 8 at position 20 replaces bytes 20 to 27 and the size stays 100; at
        // position 100 it is appended. The position mustn't lie beyond the end, as no gap is
        // filled.
        video = new Blob([video.slice(0, position), piece, video.slice(position + piece.length)]);
      },
    };
    const reportProgress = (fraction: number) => {
      onSignOfLife();
      onProgress(fraction);
    };
    await makeVideo({ picture, sound, look, words }, { signal, onProgress: reportProgress, output });
    // `makeVideo` may also return normally after an abort. Without this check, the unfinished
    // video would be stored.
    if (signal.aborted) return;
    // Any failure to store the video is reported as `NO_SPACE`, whatever its cause.
    await writeFile(videoUri, new Blob([video], { type: "video/mp4" })).catch(() => {
      throw new Error(NO_SPACE);
    });
  },
};

export const SarvoLyricVideo = createLyricVideoModule(studio);
