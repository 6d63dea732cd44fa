/*
 * Turns a picture, timed words and a sound into an MP4 whose bytes go to the caller's output while
 * it is encoded. The stage and the list of frames are prepared first, then both tracks are added
 * and filled side by side, stretch by stretch, until the file is finalized. An abort rejects at
 * once through a race, while a listener closes the sound and cancels the file in the background.
 */
import { Mp4OutputFormat, Output, StreamTarget, type StreamTargetChunk } from "mediabunny";
import { createFrameDrawer } from "./frameDrawer";
import { setStage } from "./lyricStage";
import { withPicture } from "./picture";
import { lyricFrames } from "./scenes";
import { addSound, openSound, type SongSound } from "./songSound";
import { paintSticker } from "./sticker";
import type { LyricVideo, VideoOutput, VideoRun } from "./types";
import { addPicture, addVideo, findVideoEncoding } from "./videoEncoding";

const PIECE = 512 * 1024;
/** Pictures and sound are encoded in steps of this length, as the one that is ahead must be kept in memory. */
const STRETCH_S = 5;

/** Rejects with the signal's reason as soon as the signal is aborted. */
export async function makeVideo(video: LyricVideo, running: VideoRun): Promise<void> {
  const { signal } = running;
  // A signal that is already aborted fires no more events, so the listener below would never
  // reject.
  signal.throwIfAborted();
  // A promise of an encoder that was closed never settles.
  const cancelled = new Promise<never>((_, reject) => {
    signal.addEventListener("abort", () => reject(signal.reason), { once: true });
  });
  await Promise.race([encodeVideo(video, running), cancelled]);
}

async function encodeVideo(video: LyricVideo, { signal, onProgress, output }: VideoRun): Promise<void> {
  const sound = await openSound(video.sound);
  const file = new Output({
    format: new Mp4OutputFormat({ fastStart: false }),
    target: new StreamTarget(writerTo(output), { chunked: true, chunkSize: PIECE }),
  });
  const stop = () => {
    sound.close();
    // Nobody awaits this, so a failure to cancel would be an unhandled rejection.
    file.cancel().catch(() => undefined);
  };
  signal.addEventListener("abort", stop);
  try {
    // Catches an abort during `openSound`, before `stop` was listening.
    signal.throwIfAborted();
    const { draw, frames, encoding } = await prepare(video, sound);
    const pictures = addVideo(file, encoding);
    const sounds = await addSound(file);
    await file.start();

    let next = 0;
    const encodePictures = async (untilS: number) => {
      // `next` outlives the call: a frame from 4.9 to 5.3 s belongs to the first stretch, one that
      // starts at 5 s to the second.
      for (let frame = frames[next]; frame && frame.startS < untilS; frame = frames[(next += 1)]) {
        signal.throwIfAborted();
        await addPicture(pictures, draw(frame), frame.startS, frame.endS);
      }
    };
    const samples = sound.samples();
    const encodeSound = async (untilS: number) => {
      // The iterator keeps its position between calls, so starting from 0 only means that each
      // stretch asks for at least one sample.
      for (let reachedS = 0; reachedS < untilS;) {
        const { value: sample } = await samples.next();
        if (!sample) return;
        reachedS = sample.timestamp + sample.duration;
        await sounds.add(sample).finally(() => sample.close());
      }
    };
    for (let doneS = 0; doneS < sound.durationS; doneS += STRETCH_S) {
      onProgress(doneS / sound.durationS);
      await Promise.all([encodePictures(doneS + STRETCH_S), encodeSound(doneS + STRETCH_S)]);
    }
    signal.throwIfAborted();
    await file.finalize();
  } catch (error) {
    await file.cancel();
    throw error;
  } finally {
    signal.removeEventListener("abort", stop);
    sound.close();
  }
}

async function prepare({ picture, look, words }: LyricVideo, { durationS }: SongSound) {
  return withPicture(picture, async (opened) => {
    const encoding = await findVideoEncoding(opened);
    if (!encoding) throw new Error("جهازك لا يدعم ترميز هذه الصورة.");
    const still = await opened.draw(encoding.sides);
    const stage = await setStage(still, look);
    // Painted after the stage has looked for a calm place, which the sticker could otherwise
    // influence, and before the frame drawer gets the still.
    if (look.watermark) await paintSticker(still.context, encoding.sides, stage.place);
    return {
      encoding,
      frames: lyricFrames(stage.linesOf(words), look.effect, durationS),
      draw: createFrameDrawer(still, stage.painterOf),
    };
  });
}

function writerTo(output: VideoOutput): WritableStream<StreamTargetChunk> {
  return new WritableStream({ write: ({ data, position }) => output.write(data, position) });
}
