/** Where the keyboard covers the screen, in points. */
export interface KeyboardFrame {
  /** Its top edge, counted from the screen's top. */
  screenY: number;
}

export type KeyboardListener = (frame: KeyboardFrame) => void;
