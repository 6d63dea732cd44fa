/*
 * Holds the studio's catalogue and the account's cover orders in one store and loads both from the
 * server. Opening the store starts a catalogue load that may use a held reply; the history is
 * loaded only when a caller asks for it. Replies pass through normalizing helpers before they
 * reach the state, and failures become messages next to the data already shown. A new order list
 * is first compared with the previous one, so that an order which has ended can trigger a reload
 * of money data, and is then copied to the phone's library.
 */
import { createOwnedStore } from "../../../frame/ownedStore";
import { errorText } from "../../../lib/errors";
import { createLatestOnly } from "../../../lib/latestOnly";
import { createSingleFlight } from "../../../lib/singleFlight";
import { text } from "../../../lib/text";
import { API } from "../../../services/api";
import { notifyMovedMoney } from "../../../services/operations/mutations";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AiResultRecord } from "../../ai/shared/library/aiResultRepository";
import type { AiResultLibrary } from "../../ai/shared/library/useAiResultLibrary";
import { normalizeMusicCoverCatalog, type MusicCoverCatalog } from "../catalog/coverCatalog";
import { sanitizeError } from "../replies/formats";
import { getHistoryItems, type MusicOrder } from "../replies/musicOrders";
import { loadMusicDiscovery, readMusicDiscovery } from "../../ai/shared/discovery/musicDiscovery";

interface CoverDataState {
  catalog: MusicCoverCatalog | null;
  catalogLoading: boolean;
  /** Can be set although an earlier catalogue is shown. */
  catalogError: string;
  /** The server's list; null until it is loaded. */
  orders: readonly MusicOrder[] | null;
  /**
   * Starts as true although opening the store doesn't load the history, so a caller has to call
   * `loadHistory` to end it.
   */
  historyLoading: boolean;
  /** Why the last load failed. Can be set although an earlier list is shown. */
  historyError: string;
}

interface CoverDataOwner {
  discoveryScope: string;
  library: Pick<AiResultLibrary, "snapshot" | "rememberMany">;
}

/**
 * The same request is used for every history load. Orders in progress have to be included, or
 * `notifyEndedOrder` would have no pending orders to compare with later.
 */
const HISTORY = { limit: 50, includeProcessing: true };

/** The studio's catalogue and the account's orders. */
export function createCoverData({ discoveryScope, library }: CoverDataOwner) {
  const heldCatalog = () => {
    const reply = readMusicDiscovery(discoveryScope, "cover");
    return reply && normalizeMusicCoverCatalog(reply);
  };
  // If a reply is already held, its catalogue is in the first state and `catalogLoading` starts as
  // false, so the studio can be drawn without waiting.
  const catalog = heldCatalog();
  const store = createOwnedStore<CoverDataState>({
    catalog,
    catalogLoading: !catalog,
    catalogError: "",
    orders: null,
    historyLoading: true,
    historyError: "",
  });
  const { snapshot, update } = store;
  // Checked before each update that follows a reply, so that a late reply can't write into a store
  // whose owner has gone.
  const isStillHere = store.capture();
  const inOneFlight = createSingleFlight();
  const histories = createLatestOnly();

  /** Resolves to null if the load fails. The last catalogue stays. */
  const loadCatalog = ({ force = true } = {}): Promise<MusicCoverCatalog | null> =>
    inOneFlight("catalog", async () => {
      update({ catalogLoading: true, catalogError: "" });
      try {
        const options = { force };
        const reply = await loadMusicDiscovery(discoveryScope, "cover", API.getAiMusicCoverCatalog, options);
        const loaded = normalizeMusicCoverCatalog(reply);
        // A catalogue with both services switched off is still stored and returned. Only the error
        // text tells that nothing can be ordered.
        const isOpen = loaded.enabled || loaded.composition.enabled;
        const catalogError = isOpen ? "" : "الخدمة غير متاحة حاليًا.";
        if (isStillHere()) update({ catalog: loaded, catalogLoading: false, catalogError });
        return loaded;
      } catch (error) {
        const catalogError = sanitizeError(errorText(error, ""), "تعذر تحميل الخدمة. حاول مرة أخرى.");
        if (isStillHere()) update({ catalogLoading: false, catalogError });
        return null;
      }
    });

  /** Always asks the server, as another phone of the account may have ordered. `silent` hides the loading state. */
  async function loadHistory({ silent = false } = {}): Promise<ReplyEnvelope | null> {
    if (!silent) update({ historyLoading: true, historyError: "" });
    const isNewest = histories.start();
    // Two loads can overlap, for example a silent one during a visible one. Only the newest may
    // write, so a slow older reply can't replace a newer list.
    const isCurrent = () => isNewest() && isStillHere();
    const ask = () => API.getAiMusicCoverHistory(HISTORY);
    try {
      const reply = await loadMusicDiscovery(discoveryScope, "cover-history", ask, { force: true });
      // An outdated load skips the display but still returns its reply to its caller. If it fails,
      // it returns null and leaves the error of the newer load alone.
      if (isCurrent()) await showOrders(getHistoryItems(reply));
      return reply;
    } catch (error) {
      if (!isCurrent()) return null;
      const historyError = sanitizeError(errorText(error, ""), "تعذر تحميل سجل الكوفرات.");
      update({ historyLoading: false, historyError });
      return null;
    }
  }

  async function showOrders(orders: readonly MusicOrder[]): Promise<void> {
    // This must run before the update below, which replaces the list it compares with. On the
    // first load `orders` is null, so the phone's saved copy stands in and orders that ended while
    // the app was closed are noticed too.
    notifyEndedOrder(snapshot().orders ?? library.snapshot().items.filter(isMusicOrder), orders);
    update({ orders, historyLoading: false, historyError: "" });
    // A failed save is swallowed. Otherwise the rejection would reach the catch of `loadHistory`
    // and show a loading error for a list that did arrive.
    await library.rememberMany(orders.map(toRecord)).catch(() => undefined);
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      void loadCatalog({ force: false });
      return close;
    },
    loadCatalog,
    loadHistory,
  };
}

/** Makes log and balance load again if an order has ended, as it may have been refunded. */
function notifyEndedOrder(before: readonly MusicOrder[], now: readonly MusicOrder[]): void {
  // Example: with A and B pending before, and A now finished while B is still pending, A is
  // reported. An order missing from the new list doesn't count as ended. One notice is enough even
  // if several ended, so the first match is used.
  const open = new Set(before.filter(({ status }) => status === "pending").map(({ orderId }) => orderId));
  const ended = now.find(({ status, orderId }) => status !== "pending" && open.has(orderId));
  if (ended) notifyMovedMoney("/api/music/cover/create", ended.orderId);
}

/** The phone stores a copy of the list for times without a connection. */
const toRecord = (order: MusicOrder): AiResultRecord => ({
  ...order,
  id: order.orderId || order.taskId,
  createdAt: text(order.createdAt) || undefined,
});

export const isMusicOrder = (record: AiResultRecord): record is AiResultRecord & MusicOrder =>
  typeof record.orderId === "string" && Array.isArray(record.tracks);
