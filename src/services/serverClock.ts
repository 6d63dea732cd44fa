const NOTABLE_MS = 60 * 60 * 1000;
/** How far a clock that was set by hand may be off. */
const SET_BY_HAND_MS = 10 * 60 * 1000;

/** The server's time in its last reply, and the phone's time when it arrived. */
let lastReply = { serverTime: 0, phoneTime: 0 };

/** Takes the `date` header of a reply. */
export function noteServerDate(date: string | null): void {
  const serverTime = Date.parse(date ?? "");
  if (serverTime) lastReply = { serverTime, phoneTime: Date.now() };
}

/**
 * The server's time in its last reply; 0 before the first. The true time is never earlier, whatever the phone's clock
 * shows.
 */
export const latestServerTime = (): number => lastReply.serverTime;

/** Whether the difference between the clocks is known. It isn't if the phone's clock was corrected since the last reply. */
export function isServerTimeKnown(): boolean {
  const { serverTime, phoneTime } = lastReply;
  const behind = serverTime - phoneTime;
  const elapsed = Date.now() - phoneTime;
  const wasSetBack = elapsed < 0;
  // If no reply has come for as long as the clock was behind, this is true, too. The next reply corrects that.
  const wasSetForward = behind > NOTABLE_MS && elapsed > behind - SET_BY_HAND_MS;
  return serverTime > 0 && !wasSetBack && !wasSetForward;
}

/** How far the server's clock is ahead of the phone's. */
const aheadMs = () => (isServerTimeKnown() ? lastReply.serverTime - lastReply.phoneTime : 0);

/** Epoch ms by the server's clock, or by the phone's before the first reply. */
export const serverNow = (): number => Date.now() + aheadMs();

/** The current time by the phone's clock, or by the server's if the two are more than an hour apart. */
export const correctedNow = (): Date => new Date(Math.abs(aheadMs()) > NOTABLE_MS ? serverNow() : Date.now());
