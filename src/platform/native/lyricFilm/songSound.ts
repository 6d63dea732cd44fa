/*
 * Opens a song for decoding and sets up the film's AAC track. The reader asks for ranges of bytes,
 * which are fetched in pieces of limited size, so a long song needn't be in memory at once.
 */
import { registerAacEncoder } from "@mediabunny/aac-encoder";
import {
  ADTS,
  AudioSampleSink,
  AudioSampleSource,
  canEncodeAudio,
  CustomSource,
  FLAC,
  Input,
  MP3,
  MP4,
  OGG,
  type Output,
  Quality,
  WAVE,
  type AudioSample,
} from "mediabunny";
import type { FilmSound } from "./types";

/** Pieces that a bridge can carry. */
const PIECE = 512 * 1024;
const KEPT_BYTES = 2 * 1024 * 1024;
/**
 * Three minutes of sound take about 180 × 160,000 / 8 = 3.6 million bytes.
 */
const BITS_A_SECOND = 160_000;

export interface SongSound {
  durationS: number;
  /** In order; whoever takes one closes it. */
  samples(): AsyncGenerator<AudioSample, void>;
  close(): void;
}

export async function openSound(file: FilmSound): Promise<SongSound> {
  const input = new Input({
    formats: [MP3, WAVE, MP4, ADTS, FLAC, OGG],
    source: new CustomSource({
      getSize: () => file.size,
      read: (start, end) => readPieces(file, start, end),
      maxCacheSize: KEPT_BYTES,
      prefetchProfile: "fileSystem",
    }),
  });
  try {
    const track = await input.getPrimaryAudioTrack();
    if (!track || !(await track.canDecode())) throw new Error("تعذر قراءة صوت الأغنية.");
    return {
      durationS: await track.computeDuration(),
      // A new sink for each call, so each starts at the beginning of the track.
      samples: () => new AudioSampleSink(track).samples(),
      close: () => input.dispose(),
    };
  } catch (error) {
    // On failure the caller gets no `SongSound` to close, so the input is let go here.
    input.dispose();
    throw error;
  }
}

async function readPieces(file: FilmSound, start: number, end: number): Promise<Uint8Array> {
  const bytes = new Uint8Array(end - start);
  // A range of 1,200,000 bytes takes three reads, two of 524,288 and one of 151,424.
  for (let at = start; at < end; at += PIECE) {
    bytes.set(await file.read(at, Math.min(end, at + PIECE)), at - start);
  }
  return bytes;
}

/** Adds a track of sound to a film. */
export async function addSound(output: Output): Promise<AudioSampleSource> {
  const quality = new Quality({ bitrate: BITS_A_SECOND });
  // Has to come before the source that needs the encoder.
  if (!(await canEncodeAudio("aac", { quality }))) registerAacEncoder();
  const source = new AudioSampleSource({ codec: "aac", quality });
  output.addAudioTrack(source);
  return source;
}
