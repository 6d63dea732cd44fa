import { openPaidAttempt } from "../../../../services/paidAttempts";
import { presentMoment } from "../../../../services/serverClock";
import { isSameLyrics } from "../../engine";
import type { AssistantStore } from "./assistantStore";
import type { createFollowing } from "./following";
import { referencesIn, sameOrder } from "./orderReference";

/**
 * Better lyrics for the song in the form that were paid for and that nobody has read, whatever came in between: another
 * song, a studio that was left, the end of the app. They are asked about at once, before the song is ordered without them.
 */
export function createTakingUp(store: AssistantStore, { check }: ReturnType<typeof createFollowing>) {
  const { snapshot, update, isStillHere, library } = store;

  return async function takeUp(): Promise<void> {
    const { lyrics } = store.input();
    const isMissing = () => isStillHere() && !isSameLyrics(snapshot().order?.originalLyrics, lyrics);
    if (!lyrics.trim() || !isMissing()) return;
    const unread = await openPaidAttempt(library.scope, sameOrder(lyrics)).catch(() => null);
    if (!unread || !isMissing() || store.input().lyrics !== lyrics) return;
    const reference = referencesIn(library.snapshot().items).find(({ orderId }) => orderId === unread.id);
    const createdAt = new Date(unread.at).toISOString();
    const sentAt = Date.now() - (presentMoment().getTime() - unread.at);
    const order = { status: "processing", createdAt, ...reference, originalLyrics: lyrics };
    update({ order: { ...order, orderId: unread.id, sentAt }, draftRun: null });
    await check();
  };
}
