import { clamp } from "../../../../lib/clamp";
import { wordStates, type WordState } from "./effects";
import type { SongLine } from "./songLines";

/** The words that the video shows at a given time. */
export interface Scene {
  line: SongLine;
  /** The opacity of the whole line and its backdrop. */
  opacity: number;
  words: readonly WordState[];
}

export interface LyricFrame {
  startS: number;
  endS: number;
  /** Undefined while nobody sings. */
  scene: Scene | undefined;
}

export const FRAMES_PER_SECOND = 25;
/** In steps of 1 / FRAMES_PER_SECOND. Players expect a few frames a second even if nothing changes. */
const MAX_FRAME_LENGTH = 6;
const APPEAR_S = 0.12;

export function sceneAt(lines: readonly SongLine[], effect: string, atS: number): Scene | undefined {
  const line = lines.filter(({ startS }) => startS <= atS).at(-1);
  if (!line || atS >= line.goneS) return undefined;
  const appeared = line.takesOver ? 1 : clamp((atS - line.startS) / APPEAR_S, 0, 1);
  const left = atS <= line.endS ? 1 : (line.goneS - atS) / (line.goneS - line.endS);
  return { line, opacity: Math.min(appeared, left), words: wordStates(line, effect, atS) };
}

/** The video's frames. A new one begins only when the picture changes, so a still picture costs almost nothing. */
export function lyricFrames(lines: readonly SongLine[], effect: string, durationS: number): LyricFrame[] {
  const frames: LyricFrame[] = [];
  const count = Math.max(1, Math.ceil(durationS * FRAMES_PER_SECOND));
  let shown = "";
  let shownAt = -MAX_FRAME_LENGTH;
  for (let index = 0; index < count; index += 1) {
    const scene = sceneAt(lines, effect, (index + 0.5) / FRAMES_PER_SECOND);
    const look = describe(scene);
    if (look === shown && index - shownAt < MAX_FRAME_LENGTH) continue;
    const startS = index / FRAMES_PER_SECOND;
    const last = frames.at(-1);
    if (last) last.endS = startS;
    frames.push({ startS, endS: durationS, scene });
    shown = look;
    shownAt = index;
  }
  return frames;
}

function describe(scene: Scene | undefined): string {
  if (!scene) return "";
  const states = scene.words.flatMap(({ opacity, colored, scale, below }) => [
    opacity,
    colored,
    scale,
    below,
  ]);
  return [scene.line.startS, scene.opacity, ...states].map((value) => value.toFixed(2)).join(" ");
}
