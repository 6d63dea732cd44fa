import { Vibration } from "react-native";

/** A pattern alternates waits and vibrations in ms and begins with a wait. May throw. */
export function vibrate(pattern: number | number[]): void {
  Vibration.vibrate(pattern);
}
