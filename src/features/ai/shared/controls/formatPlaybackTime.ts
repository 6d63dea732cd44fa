import { twoDigits } from "../../../../lib/dates";
import { positiveNumber } from "../../../../lib/numbers";

/** Whole minutes and seconds, such as 2:05 and 90:00. */
export function formatPlaybackTime(seconds: unknown): string {
  const whole = Math.floor(positiveNumber(seconds));
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}
