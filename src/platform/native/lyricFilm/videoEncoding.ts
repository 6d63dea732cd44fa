import { NullTarget, Mp4OutputFormat, Output, Quality, VideoSample, VideoSampleSource } from "mediabunny";
import { waitAtMost } from "../../../lib/waitAtMost";
import { filmSides, type SideLimits, type Sides } from "./filmSides";
import { newVideoPicture, type VideoPicture } from "./videoPicture";

export interface VideoEncoding {
  sides: Sides;
  codec: string;
}

/** What phones encode, the best first. */
const LIMITS: readonly SideLimits[] = [
  { long: 1920, short: 1080 },
  { long: 1280, short: 720 },
  { long: 848, short: 480 },
];
/** High, Main and Baseline; only the last one is required of a phone. */
const PROFILES = ["avc1.6400", "avc1.4D00", "avc1.42E0"];
const TRIAL_MS = 4000;

const KEY_FRAME_EVERY_S = 5;
/** In each second. */
const BITS_PER_POINT = 2.4;

export function newVideoSource({ sides, codec }: VideoEncoding): VideoSampleSource {
  return new VideoSampleSource({
    codec: "avc",
    fullCodecString: codec,
    quality: new Quality({ bitrate: Math.round(sides.width * sides.height * BITS_PER_POINT) }),
    keyFrameInterval: KEY_FRAME_EVERY_S,
  });
}

/** Encodes the picture as it is now; it may change at once. Waits while the encoder has enough to do. */
export async function addPicture(
  source: VideoSampleSource,
  picture: VideoPicture,
  startS: number,
  endS: number,
): Promise<void> {
  const frame = new VideoFrame(picture.bytes, {
    format: "I420",
    codedWidth: picture.width,
    codedHeight: picture.height,
    timestamp: Math.round(startS * 1_000_000),
    duration: Math.round((endS - startS) * 1_000_000),
    colorSpace: { primaries: "bt709", transfer: "bt709", matrix: "bt709", fullRange: false },
  });
  const sample = new VideoSample(frame);
  try {
    await source.add(sample);
  } finally {
    sample.close();
  }
}

/** The best encoding that this device proves to be able to do, if any. */
export async function findVideoEncoding(picture: Sides): Promise<VideoEncoding | undefined> {
  for (const limits of LIMITS) {
    const sides = filmSides(picture, limits);
    // The number of the level, which says how large a frame may be.
    const level = sides.width * sides.height > 1280 * 720 ? "28" : "1F";
    for (const profile of PROFILES) {
      const encoding = { sides, codec: profile + level };
      if (await waitAtMost(TRIAL_MS, encodeTwoFrames(encoding))) return encoding;
    }
  }
  return undefined;
}

async function encodeTwoFrames(encoding: VideoEncoding): Promise<boolean> {
  const output = new Output({ format: new Mp4OutputFormat(), target: new NullTarget() });
  const source = newVideoSource(encoding);
  output.addVideoTrack(source);
  try {
    await output.start();
    const picture = newVideoPicture(encoding.sides);
    for (const startS of [0, 1]) {
      await addPicture(source, picture, startS, startS + 1);
    }
    await output.finalize();
    return true;
  } catch {
    await output.cancel().catch(() => undefined);
    return false;
  }
}
