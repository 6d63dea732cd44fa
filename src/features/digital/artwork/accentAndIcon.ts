import Ionicons from "@expo/vector-icons/Ionicons";
import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import type { SVIconName } from "../../../ui";

/** The entry's own colour as "#" and six hex digits, so that an opacity can be added. */
export function accentOf(item: object | null, fallback = "#2563EB"): string {
  const accent = text(asRecord(item).accent);
  return /^#[0-9a-f]{6}$/i.test(accent) ? accent : fallback;
}

const isIconName = (name: string): name is SVIconName => Object.hasOwn(Ionicons.glyphMap, name);

/** Null also for a name that the icon font doesn't have: it would draw a question mark. */
export function iconOf(item: object | null): SVIconName | null {
  const name = text(asRecord(item).icon);
  return isIconName(name) ? name : null;
}
