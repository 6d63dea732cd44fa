/** The digits in groups of three, however many there are yet. */
export function groupedPhone(phone: string): string {
  return (phone.match(/\d{1,3}/g) ?? []).join(" ");
}

/** For a place inside Arabic text: the left-to-right marks keep the groups in their order. */
export function markedPhone(phone: string): string {
  return `\u200E${groupedPhone(phone)}\u200E`;
}
