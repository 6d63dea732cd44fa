import { text } from "../../../lib/text";

/** A stored on or off; anything else reads as the default. */
export function readStoredSwitch(value: unknown, byDefault: boolean): boolean {
  const stored = text(value);
  if (stored === "true" || stored === "1") return true;
  if (stored === "false" || stored === "0") return false;
  return byDefault;
}
