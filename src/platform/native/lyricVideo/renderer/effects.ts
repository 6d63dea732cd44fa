import { clamp } from "../../../../lib/clamp";
import type { SongLine, SungWord } from "./songLines";

/** How a word is drawn at a given time. */
export interface WordState {
  /** From 0 (invisible) to 1. */
  opacity: number;
  /** From 0 (white) to 1 (in the look's colour). */
  colored: number;
  scale: number;
  /** How far below its final place it is, in multiples of the font size. */
  below: number;
}

const STILL: WordState = { opacity: 1, colored: 1, scale: 1, below: 0 };

const COLOR_S = 0.08;
const FADE_S = 0.4;
const RISE_S = 0.32;
const PULSE_S = 0.32;
const PULSE = 0.16;

/** Grows from 0 to 1 within `lengthS` seconds after `startS`, slower towards the end. */
function since(startS: number, atS: number, lengthS: number): number {
  const left = 1 - clamp((atS - startS) / lengthS, 0, 1);
  return 1 - left * left;
}

const isSung = (word: SungWord, atS: number) => atS >= word.startS && atS < word.endS;

/** The keys are the look's ids. */
const EFFECTS: Readonly<Record<string, (word: SungWord, atS: number) => WordState>> = {
  /** The whole line is white. The word that is sung is coloured. */
  karaoke: (word, atS) => ({
    ...STILL,
    colored: isSung(word, atS) ? since(word.startS, atS, COLOR_S) : 0,
  }),
  /** Each word fades in as it is sung. */
  fade: (word, atS) => ({ ...STILL, opacity: since(word.startS, atS, FADE_S) }),
  /** Each word rises into its place. It is coloured while it is sung, and white afterwards. */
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
  /** The whole line is white. A word grows and shrinks once as it is sung, and stays coloured. */
  pop: (word, atS) => ({
    ...STILL,
    colored: since(word.startS, atS, COLOR_S),
    scale: 1 + PULSE * Math.sin(Math.PI * clamp((atS - word.startS) / PULSE_S, 0, 1)),
  }),
  /** The whole line is coloured and doesn't move. */
  line: () => STILL,
};

export const showsWordByWord = (effect: string) => effect === "step";

export function wordStates(line: SongLine, effect: string, atS: number): WordState[] {
  const stateOf = EFFECTS[effect] ?? (() => STILL);
  return line.words.map((word) => stateOf(word, atS));
}
