import { isSameLyrics } from "../../engine";
import type { AssistantStore } from "./assistantStore";
import type { createFollowing } from "./following";
import { readOpenLyricsOrders, shownAs } from "./openLyricsOrder";
import { referencesIn, type SentOrder } from "./orderReference";

/**
 * Finds better lyrics for the song in the form that were paid for but never read: because of another song, because the
 * studio was closed, or because the app has ended. Their status is checked at once, before the song is ordered without
 * them.
 */
export function createRestoring(
  store: AssistantStore,
  { show, checkInBackground }: Pick<ReturnType<typeof createFollowing>, "show" | "checkInBackground">,
) {
  const { snapshot, update, isStillHere, library } = store;

  return async function restoreUnread(): Promise<void> {
    const { lyrics } = store.input();
    const isOfSong = (order: SentOrder | null) => isSameLyrics(order?.originalLyrics, lyrics);
    const { order: before } = snapshot();
    if (!lyrics.trim() || (isOfSong(before) && before?.status !== "success")) return;
    const open = await readOpenLyricsOrders(library.scope).catch(() => []);
    const unread = open.find(({ request }) => isSameLyrics(request.originalLyrics, lyrics));
    if (!unread || !isStillHere() || store.input().lyrics !== lyrics) return;

    const { order } = snapshot();
    if (!isOfSong(order)) {
      const reference = referencesIn(library.snapshot().items).find(({ orderId }) => orderId === unread.id);
      update({ order: { ...shownAs(unread), ...reference, originalLyrics: lyrics }, draftRun: null });
      await checkInBackground();
    } else if (order?.orderId === unread.id && order.status === "success") {
      // It arrived while another song was in the form.
      update({ notice: "" });
      show(order);
    }
  };
}
