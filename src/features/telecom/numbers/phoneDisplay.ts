/** The digits in groups of three, also of an incomplete number. */
export function groupedPhone(phone: string): string {
  return (phone.match(/\d{1,3}/g) ?? []).join(" ");
}

/** For use in Arabic text. The left-to-right marks keep the groups in order. */
export function markedPhone(phone: string): string {
  return `\u200E${groupedPhone(phone)}\u200E`;
}
