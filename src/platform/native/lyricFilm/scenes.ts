import { clamp } from "../../../lib/clamp";
import { wordStates, type WordState } from "./effects";
import type { SongLine } from "./songLines";

/** What the film shows of the song at one moment. */
export interface Scene {
  line: SongLine;
  /** Of the whole line with what stands behind it. */
  opacity: number;
  words: readonly WordState[];
}

export interface FilmFrame {
  startS: number;
  endS: number;
  /** Undefined where nobody sings. */
  scene: Scene | undefined;
}

export const FRAMES_A_SECOND = 25;
/** Players expect a few frames a second where nothing changes, too. */
const LONGEST_FRAME = 6;
const APPEAR_S = 0.12;

export function sceneAt(lines: readonly SongLine[], effect: string, atS: number): Scene | undefined {
  const line = lines.filter(({ startS }) => startS <= atS).at(-1);
  if (!line || atS >= line.goneS) return undefined;
  const appeared = line.takesOver ? 1 : clamp((atS - line.startS) / APPEAR_S, 0, 1);
  const left = atS <= line.endS ? 1 : (line.goneS - atS) / (line.goneS - line.endS);
  return { line, opacity: Math.min(appeared, left), words: wordStates(line, effect, atS) };
}

/** The film's frames: one wherever the picture changes, so that a still picture costs next to nothing. */
export function filmFrames(lines: readonly SongLine[], effect: string, durationS: number): FilmFrame[] {
  const frames: FilmFrame[] = [];
  const count = Math.max(1, Math.ceil(durationS * FRAMES_A_SECOND));
  let shown = "";
  let shownAt = -LONGEST_FRAME;
  for (let index = 0; index < count; index += 1) {
    const scene = sceneAt(lines, effect, (index + 0.5) / FRAMES_A_SECOND);
    const look = describe(scene);
    if (look === shown && index - shownAt < LONGEST_FRAME) continue;
    const startS = index / FRAMES_A_SECOND;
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
