import { text } from "../../../lib/text";

/** Reads a stored switch. Returns the default if the value is neither on nor off. */
export function readStoredSwitch(value: unknown, byDefault: boolean): boolean {
  const stored = text(value);
  if (stored === "true" || stored === "1") return true;
  if (stored === "false" || stored === "0") return false;
  return byDefault;
}
