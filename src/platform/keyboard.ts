import { Keyboard, StatusBar, type KeyboardEventName } from "react-native";
import type { KeyboardFrame, KeyboardListener } from "./keyboardTypes";

export type { KeyboardFrame } from "./keyboardTypes";

const toFrame = ({ screenY }: { screenY: number }): KeyboardFrame => ({
  screenY,
  windowY: screenY - (StatusBar.currentHeight ?? 0),
});

function listen(name: KeyboardEventName, listener: KeyboardListener): () => void {
  const subscription = Keyboard.addListener(name, ({ endCoordinates }) => listener(toFrame(endCoordinates)));
  return () => subscription.remove();
}

export const onKeyboardShow = (listener: KeyboardListener) => listen("keyboardDidShow", listener);
export const onKeyboardFrameChange = (listener: KeyboardListener) =>
  listen("keyboardDidChangeFrame", listener);
export const onKeyboardHide = (listener: KeyboardListener) => listen("keyboardDidHide", listener);

export function keyboardFrame(): KeyboardFrame | null {
  const metrics = Keyboard.metrics();
  return metrics ? toFrame(metrics) : null;
}

export function isKeyboardVisible(): boolean {
  return Keyboard.isVisible();
}

export function dismissKeyboard(): void {
  Keyboard.dismiss();
}
