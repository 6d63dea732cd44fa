/** Where the keyboard covers the screen, in points from its top. */
export interface KeyboardFrame {
  screenY: number;
  height: number;
}

export type KeyboardListener = (frame: KeyboardFrame) => void;
