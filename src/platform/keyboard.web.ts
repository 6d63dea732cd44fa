import type { KeyboardFrame, KeyboardListener } from "./keyboardTypes";

export type { KeyboardFrame } from "./keyboardTypes";

// A browser doesn't report a keyboard on the screen, so the listeners are never called.
const neverCalled = (_listener: KeyboardListener) => () => undefined;

export const onKeyboardShow = neverCalled;
export const onKeyboardFrameChange = neverCalled;
export const onKeyboardHide = neverCalled;

export function keyboardFrame(): KeyboardFrame | null {
  return null;
}

export function isKeyboardVisible(): boolean {
  return false;
}

export function dismissKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
