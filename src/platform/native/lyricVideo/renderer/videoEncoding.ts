import { Mp4OutputFormat, NullTarget, Output, Quality, VideoSample, VideoSampleSource } from "mediabunny";
import { waitAtMost } from "../../../../lib/waitAtMost";
import { videoSides, type SideLimits, type Sides } from "./videoSides";
import { FRAMES_PER_SECOND } from "./scenes";
import { newVideoPicture, type VideoPicture } from "./videoPicture";

export interface VideoEncoding {
  sides: Sides;
  codec: string;
}

/** The sizes that phones can encode, the largest first. */
const LIMITS: readonly SideLimits[] = [
  { long: 1920, short: 1080 },
  { long: 1280, short: 720 },
  { long: 848, short: 480 },
];
/** High, Main and Baseline. Every phone must support Baseline. */
const PROFILES = ["avc1.6400", "avc1.4D00", "avc1.42E0"];
const TRIAL_MS = 6000;

const KEY_FRAME_EVERY_S = 5;
/** Per second. */
const BITS_PER_PIXEL = 2.4;

const found = new Map<string, VideoEncoding>();

/** The best encoding that works in a trial on this device, if any. */
export async function findVideoEncoding({ width, height }: Sides): Promise<VideoEncoding | undefined> {
  const picture = `${width}x${height}`;
  const encoding = found.get(picture) ?? (await tryEncodings({ width, height }));
  if (encoding) found.set(picture, encoding);
  return encoding;
}

async function tryEncodings(picture: Sides): Promise<VideoEncoding | undefined> {
  for (const limits of LIMITS) {
    const sides = videoSides(picture, limits);
    // The end of the codec's name is its level, which limits the size of a frame.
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
  try {
    const source = addVideo(output, encoding);
    await output.start();
    const picture = newVideoPicture(encoding.sides);
    for (const startS of [0, 1]) await addPicture(source, picture, startS, startS + 1);
    await output.finalize();
    return true;
  } catch {
    await output.cancel();
    return false;
  }
}

/** Adds a video track to the file. */
export function addVideo(output: Output, { sides, codec }: VideoEncoding): VideoSampleSource {
  const source = new VideoSampleSource({
    codec: "avc",
    fullCodecString: codec,
    quality: new Quality({ bitrate: Math.round(sides.width * sides.height * BITS_PER_PIXEL) }),
    keyFrameInterval: KEY_FRAME_EVERY_S,
  });
  output.addVideoTrack(source, { frameRate: FRAMES_PER_SECOND });
  return source;
}

/** Encodes a copy of the picture, so the caller can change it at once. Resolves when the encoder can take another. */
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
