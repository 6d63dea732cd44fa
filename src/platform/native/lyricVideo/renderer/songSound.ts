/*
 * Reads a song's audio as decoded samples, and gives a video output an AAC track to hold them. The
 * two halves meet only in the caller, which passes the samples of an opened sound to the source of
 * the added track. The track must be added before the output starts.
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
import type { SongFile } from "./types";

const KEPT_BYTES = 2 * 1024 * 1024;
const BITS_PER_SECOND = 160_000;

export interface SongSound {
  durationS: number;
  /** In order. The caller closes each sample. */
  samples(): AsyncGenerator<AudioSample, void>;
  close(): void;
}

export async function openSound(file: SongFile): Promise<SongSound> {
  const input = new Input({
    formats: [MP3, WAVE, MP4, ADTS, FLAC, OGG],
    source: new CustomSource({
      getSize: () => file.size,
      read: (start, end) => file.read(start, end),
      maxCacheSize: KEPT_BYTES,
      prefetchProfile: "fileSystem",
    }),
  });
  try {
    const track = await input.getPrimaryAudioTrack();
    if (!track || !(await track.canDecode())) throw new Error("تعذر قراءة صوت الأغنية.");
    return {
      durationS: await track.computeDuration(),
      // Each call makes a new sink, so it begins again at the song's start.
      samples: () => new AudioSampleSink(track).samples(),
      close: () => input.dispose(),
    };
  } catch (error) {
    // Only a failure disposes of the input here, as `samples` still reads from it after a
    // successful return.
    input.dispose();
    throw error;
  }
}

/** Adds an audio track to a video. */
export async function addSound(output: Output): Promise<AudioSampleSource> {
  const quality = new Quality({ bitrate: BITS_PER_SECOND });
  // The bundled encoder is registered only where AAC can't be encoded at this bitrate already.
  if (!(await canEncodeAudio("aac", { quality }))) registerAacEncoder();
  const source = new AudioSampleSource({ codec: "aac", quality });
  output.addAudioTrack(source);
  return source;
}
