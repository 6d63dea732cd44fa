import { isSameLyrics } from "../../engine";
import type { AssistantStore } from "./assistantStore";
import type { createFollowing } from "./following";
import { readOpenLyricsOrders, shownAs } from "./openLyricsOrder";
import { referencesIn } from "./orderReference";

/**
 * Finds better lyrics for the song in the form that were paid for but never read: because of another song, because the
 * studio was closed, or because the app has ended. Their status is checked at once, before the song is ordered without
 * them.
 */
export function createTakingUp(
  store: AssistantStore,
  { checkInBackground }: Pick<ReturnType<typeof createFollowing>, "checkInBackground">,
) {
  const { snapshot, update, isStillHere, library } = store;

  return async function takeUp(): Promise<void> {
    const { lyrics } = store.input();
    const isMissing = () => isStillHere() && !isSameLyrics(snapshot().order?.originalLyrics, lyrics);
    if (!lyrics.trim() || !isMissing()) return;
    const open = await readOpenLyricsOrders(library.scope).catch(() => []);
    const unread = open.find(({ request }) => isSameLyrics(request.originalLyrics, lyrics));
    if (!unread || !isMissing() || store.input().lyrics !== lyrics) return;
    const reference = referencesIn(library.snapshot().items).find(({ orderId }) => orderId === unread.id);
    update({ order: { ...shownAs(unread), ...reference, originalLyrics: lyrics }, draftRun: null });
    await checkInBackground();
  };
}
