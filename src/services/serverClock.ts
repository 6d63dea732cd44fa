const NOTABLE_MS = 60 * 60 * 1000;

/** How far the server's clock is ahead of the phone's. */
let aheadMs = 0;

/** Takes the `date` header of a reply. */
export function noteServerDate(date: string | null): void {
  const time = Date.parse(date ?? "");
  if (time) aheadMs = time - Date.now();
}

/** The present moment by the phone's clock, or by the server's where the phone's is far off. */
export function presentMoment(): Date {
  return new Date(Date.now() + (Math.abs(aheadMs) > NOTABLE_MS ? aheadMs : 0));
}
