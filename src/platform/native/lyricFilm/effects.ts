import { clamp } from "../../../lib/clamp";
import type { SongLine, SungWord } from "./songLines";

/** How a word stands in the picture at one moment. */
export interface WordState {
  /** From 0, unseen, to 1. */
  opacity: number;
  /** From 0, white, to 1, in the look's colour. */
  colored: number;
  scale: number;
  /** How far below its place it is, in sizes of the font. */
  below: number;
}

const STILL: WordState = { opacity: 1, colored: 1, scale: 1, below: 0 };

const COLOR_S = 0.08;
const FADE_S = 0.4;
const RISE_S = 0.32;
const PULSE_S = 0.32;
const PULSE = 0.16;

/** From 0 to 1 in the seconds after a moment, slower towards the end. */
function since(startS: number, atS: number, lengthS: number): number {
  const left = 1 - clamp((atS - startS) / lengthS, 0, 1);
  return 1 - left * left;
}

const isSung = (word: SungWord, atS: number) => atS >= word.startS && atS < word.endS;

/** By the ids of the look. */
const EFFECTS: Readonly<Record<string, (word: SungWord, atS: number) => WordState>> = {
  /** The whole line stands in white; the word that is sung has the colour. */
  karaoke: (word, atS) => ({
    ...STILL,
    colored: isSung(word, atS) ? since(word.startS, atS, COLOR_S) : 0,
  }),
  /** Each word comes out of nothing as it is sung. */
  fade: (word, atS) => ({ ...STILL, opacity: since(word.startS, atS, FADE_S) }),
  /** Each word comes up from below, in the colour while it is sung, and stays in white. */
  rise: (word, atS) => {
    const risen = since(word.startS, atS, RISE_S);
    return {
      ...STILL,
      opacity: risen,
      below: 0.45 * (1 - risen),
      colored: 1 - since(word.endS, atS, COLOR_S),
    };
  },
  /** Its lines have one word each. */
  step: () => STILL,
  /** The whole line stands in white; a word beats once as it is sung, and keeps the colour. */
  pop: (word, atS) => ({
    ...STILL,
    colored: since(word.startS, atS, COLOR_S),
    scale: 1 + PULSE * Math.sin(Math.PI * clamp((atS - word.startS) / PULSE_S, 0, 1)),
  }),
  /** The whole line stands in the colour and doesn't move. */
  line: () => STILL,
};

export const showsWordByWord = (effect: string) => effect === "step";

export function wordStates(line: SongLine, effect: string, atS: number): WordState[] {
  const stateOf = EFFECTS[effect] ?? (() => STILL);
  return line.words.map((word) => stateOf(word, atS));
}
