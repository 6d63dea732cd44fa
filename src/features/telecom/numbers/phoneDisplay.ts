import { groupedPhone } from "../../../lib/display";

/** For use in Arabic text. The left-to-right marks keep the groups in order. */
export function markedPhone(phone: string): string {
  return `\u200E${groupedPhone(phone)}\u200E`;
}
