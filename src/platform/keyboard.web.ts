import type { KeyboardFrame, KeyboardListener } from "./keyboardTypes";

export type { KeyboardFrame } from "./keyboardTypes";

// A browser tells a page of no keyboard on the screen, so nothing is ever covered.
const neverHeard = (_listener: KeyboardListener) => () => undefined;

export const onKeyboardShow = neverHeard;
export const onKeyboardFrameChange = neverHeard;
export const onKeyboardHide = neverHeard;

export function keyboardFrame(): KeyboardFrame | null {
  return null;
}

export function isKeyboardVisible(): boolean {
  return false;
}

export function dismissKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
