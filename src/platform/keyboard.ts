/*
 * Passes React Native's keyboard events on as plain frames and forwards its state queries and its
 * dismissal. The three event functions share `listen`, which returns a function that ends the
 * subscription. A caller that drops this function leaves its listener registered.
 */
import { Keyboard, type KeyboardEventName } from "react-native";
import type { KeyboardFrame, KeyboardListener } from "./keyboardTypes";

export type { KeyboardFrame } from "./keyboardTypes";

function listen(name: KeyboardEventName, listener: KeyboardListener): () => void {
  const subscription = Keyboard.addListener(name, ({ endCoordinates }) => listener(endCoordinates));
  return () => subscription.remove();
}

export const onKeyboardShow = (listener: KeyboardListener) => listen("keyboardDidShow", listener);
export const onKeyboardFrameChange = (listener: KeyboardListener) =>
  listen("keyboardDidChangeFrame", listener);
export const onKeyboardHide = (listener: KeyboardListener) => listen("keyboardDidHide", listener);

/**
 * Null means that React Native has no frame to report, as when the keyboard is closed.
 */
export function keyboardFrame(): KeyboardFrame | null {
  return Keyboard.metrics() ?? null;
}

export function isKeyboardVisible(): boolean {
  return Keyboard.isVisible();
}

export function dismissKeyboard(): void {
  Keyboard.dismiss();
}
