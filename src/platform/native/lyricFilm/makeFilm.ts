/*
 * Turns a picture, a song and its timed words into an MP4 that is written out while it is made.
 * The song's decoded samples set the pace: before a sample is encoded, the frames that begin
 * earlier are drawn and added. An abort or an error cancels the output, and the sound is closed
 * however the work ends.
 */
import { Mp4OutputFormat, Output, StreamTarget, type StreamTargetChunk } from "mediabunny";
import { clamp } from "../../../lib/clamp";
import { showsWordByWord } from "./effects";
import { filmPictures } from "./filmPictures";
import { setStage } from "./lyricStage";
import { withPicture } from "./picture";
import { filmFrames } from "./scenes";
import { songLines } from "./songLines";
import { newSoundSource, openSound, type SongSound } from "./songSound";
import { paintSticker } from "./sticker";
import type { Film, FilmOutput, FilmRun } from "./types";
import { addPicture, findVideoEncoding, newVideoSource } from "./videoEncoding";

const PIECE = 512 * 1024;

/** Draws and encodes picture and sound side by side, so that neither has to wait in memory for the other. */
export async function encodeFilm(film: Film, { signal, onProgress, output }: FilmRun): Promise<void> {
  const sound = await openSound(film.sound);
  // Without fast start the index comes at the end, so the encoded film needn't be held in memory
  // until then.
  const file = new Output({
    format: new Mp4OutputFormat({ fastStart: false }),
    target: new StreamTarget(writerTo(output), { chunked: true, chunkSize: PIECE }),
  });
  const stop = () => {
    sound.close();
    void file.cancel();
  };
  signal.addEventListener("abort", stop);
  try {
    // An abort during the opening of the sound came before the listener and would otherwise go
    // unnoticed.
    signal.throwIfAborted();
    const { draw, frames, encoding } = await prepare(film, sound);
    const [pictures, sounds] = [newVideoSource(encoding), await newSoundSource()];
    file.addVideoTrack(pictures);
    file.addAudioTrack(sounds);
    await file.start();

    let next = 0;
    const drawUntil = async (timeS: number) => {
      // `next` outlives the call, so no frame is drawn twice. With frames at 0, 0.04 and 0.08 s, a
      // sample at 0.05 s draws the first two; the third waits.
      for (let frame = frames[next]; frame && frame.startS < timeS; frame = frames[(next += 1)]) {
        signal.throwIfAborted();
        await addPicture(pictures, draw(frame), frame.startS, frame.endS);
      }
      onProgress(clamp(timeS / sound.durationS, 0, 1));
    };
    for await (const sample of sound.samples()) {
      try {
        signal.throwIfAborted();
        await drawUntil(sample.timestamp);
        await sounds.add(sample);
      } finally {
        sample.close();
      }
    }
    // Draws the frames that no later sample would call for, and brings the progress to 1.
    await drawUntil(Infinity);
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

async function prepare({ picture, look, words }: Film, { durationS }: SongSound) {
  return withPicture(picture, async (opened) => {
    const encoding = await findVideoEncoding(opened);
    if (!encoding) throw new Error("جهازك لا يدعم ترميز هذه الصورة.");
    const still = opened.draw(encoding.sides);
    const stage = await setStage(still, look);
    // Comes before `filmPictures`, which converts the whole still as soon as it is called.
    if (look.watermark) await paintSticker(still.context, encoding.sides, stage.place);
    const lines = songLines(words, showsWordByWord(look.effect));
    return {
      encoding,
      frames: filmFrames(lines, look.effect, durationS),
      draw: filmPictures(still, stage.painterOf),
    };
  });
}

function writerTo(output: FilmOutput): WritableStream<StreamTargetChunk> {
  // The position goes along because the muxer may return to an earlier part of the file.
  return new WritableStream({ write: ({ data, position }) => output.write(data, position) });
}
