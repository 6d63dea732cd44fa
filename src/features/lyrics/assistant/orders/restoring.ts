import { isSameLyrics } from "../../engine";
import type { AssistantStore } from "./assistantStore";
import type { createAssistantFollowing } from "./followAssistantOrders";
import { readOpenLyricsOrders, shownAs } from "./openLyricsOrder";
import { referencesIn, type SentOrder } from "./orderReference";

/**
 * Shows the open order for better lyrics of the song in the form, if the user hasn't read its result: because another
 * song was in the form, because the studio was closed, or because the app has ended. Checks its status at once, before
 * the user orders the song without them.
 */
export function createAssistantRestoring(
  store: AssistantStore,
  {
    show,
    checkInBackground,
  }: Pick<ReturnType<typeof createAssistantFollowing>, "show" | "checkInBackground">,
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
      // The result arrived while another song was in the form.
      update({ notice: "" });
      show(order);
    }
  };
}
