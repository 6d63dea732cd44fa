import { vibrate } from "../platform/vibration";

/** Patterns alternate between waiting and vibrating, in milliseconds. Returns false if the phone can't vibrate. */
function tryVibrating(pattern: number | number[]): boolean {
  try {
    vibrate(pattern);
    return true;
  } catch {
    return false;
  }
}

export const hapticLight = () => tryVibrating(14);
export const hapticSuccess = () => tryVibrating([0, 18, 42, 28]);
export const hapticWarning = () => tryVibrating([0, 36, 48, 36]);
