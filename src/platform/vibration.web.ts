import { sandboxRecords } from "./web/sandboxControls";

/** A pattern alternates waits and vibrations in ms and begins with a wait; the browser's begins with a vibration. */
export function vibrate(pattern: number | number[]): void {
  sandboxRecords.vibrations.push(pattern);
  if ("vibrate" in navigator) navigator.vibrate(typeof pattern === "number" ? pattern : [0, ...pattern]);
}
