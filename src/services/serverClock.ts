const NOTABLE_MS = 60 * 60 * 1000;

/** What the server last said of its time, and the phone's clock at that moment. */
let lastReply = { serverTime: 0, phoneTime: 0 };

/** Takes the `date` header of a reply. */
export function noteServerDate(date: string | null): void {
  const serverTime = Date.parse(date ?? "");
  if (serverTime) lastReply = { serverTime, phoneTime: Date.now() };
}

/** It is at least so late, whatever the phone's clock says; 0 before the first reply. */
export const latestServerTime = (): number => lastReply.serverTime;

/** Whether `presentMoment` goes by the server. A clock that was set back since the last reply has been put right. */
export const isServerTimeKnown = (): boolean => lastReply.serverTime > 0 && Date.now() >= lastReply.phoneTime;

/** How far the server's clock is ahead of the phone's. */
const aheadMs = () => (isServerTimeKnown() ? lastReply.serverTime - lastReply.phoneTime : 0);

/** Epoch ms by the server's clock, as its last reply told it; without one by the phone's. */
export const serverNow = (): number => Date.now() + aheadMs();

/** The present moment by the phone's clock, or by the server's where the phone's is far off. */
export const presentMoment = (): Date =>
  new Date(Math.abs(aheadMs()) > NOTABLE_MS ? serverNow() : Date.now());
