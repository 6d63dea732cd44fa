import { makeVideo } from "./makeVideo";
import { withPicture } from "./picture";
import type { SongFile } from "./types";
import { findVideoEncoding } from "./videoEncoding";

const LOOK = {
  color: "#C7F464",
  placement: "bottom",
  font: "modern",
  size: "medium",
  effect: "line",
  backdrop: "pill",
  watermark: true,
};
const WORD = { word: "كلمة", startS: 0, endS: 0.1, lineEnd: true };
const SAMPLES_PER_SECOND = 44_100;

/** Whether this device can make a video of the picture, and the size that the video gets. */
export async function probePicture(
  picture: Blob,
): Promise<{ canEncode: boolean; width: number; height: number }> {
  const { width, height, encoding } = await withPicture(picture, async (opened) => ({
    width: opened.width,
    height: opened.height,
    encoding: await findVideoEncoding(opened),
  }));
  if (!encoding || !(await canMakeVideo(picture))) return { canEncode: false, width, height };
  return { canEncode: true, ...encoding.sides };
}

/** Makes a video of a fifth of a second and discards it. Only this proves that pictures, words and sound all work. */
async function canMakeVideo(picture: Blob): Promise<boolean> {
  try {
    await makeVideo(
      { picture, sound: silence(SAMPLES_PER_SECOND / 5), look: LOOK, words: [WORD] },
      {
        signal: new AbortController().signal,
        onProgress: () => undefined,
        output: { write: async () => undefined },
      },
    );
    return true;
  } catch (error) {
    console.warn("This device makes no videos:", error);
    return false;
  }
}

/** A WAVE file with one channel and 16 bits per sample. */
function silence(samples: number): SongFile {
  const bytes = new Uint8Array(44 + samples * 2);
  const view = new DataView(bytes.buffer);
  const write = (at: number, name: string) => bytes.set(new TextEncoder().encode(name), at);
  write(0, "RIFF");
  view.setUint32(4, bytes.length - 8, true);
  write(8, "WAVEfmt ");
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, SAMPLES_PER_SECOND, true);
  view.setUint32(28, SAMPLES_PER_SECOND * 2, true);
  view.setUint16(32, 2, true);
  view.setUint16(34, 16, true);
  write(36, "data");
  view.setUint32(40, samples * 2, true);
  return { size: bytes.length, read: async (start, end) => bytes.slice(start, end) };
}
