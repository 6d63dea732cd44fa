/**
 * The measured place arrives through the callback, not as a return value.
 */
export interface MeasurableView {
  measureInWindow(callback: (x: number, y: number, width: number, height: number) => void): void;
}
