/** Where the keyboard covers the screen, in points. */
export interface KeyboardFrame {
  /** Its top edge, counted from the screen's top. */
  screenY: number;
  /** The same edge as `measureInWindow` counts it on Android, which is from below the status bar. */
  windowY: number;
}

export type KeyboardListener = (frame: KeyboardFrame) => void;
