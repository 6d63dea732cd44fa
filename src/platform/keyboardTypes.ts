/** The part of the screen that the keyboard covers, in points. */
export interface KeyboardFrame {
  /** Its top edge, counted from the screen's top. */
  screenY: number;
}

export type KeyboardListener = (frame: KeyboardFrame) => void;
