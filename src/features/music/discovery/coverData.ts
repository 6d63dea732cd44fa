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
  /** Also beside a catalogue that was loaded before. */
  catalogError: string;
  /** The server's list; null until it has come. */
  orders: readonly MusicOrder[] | null;
  historyLoading: boolean;
  /** Why the list could not be loaded last; also beside one that was loaded before. */
  historyError: string;
}

interface CoverDataOwner {
  discoveryScope: string;
  library: Pick<AiResultLibrary, "snapshot" | "rememberMany">;
}

const HISTORY = { limit: 50, includeProcessing: true };

/** What the studio offers to an account, and what it has ordered. */
export function createCoverData({ discoveryScope, library }: CoverDataOwner) {
  const heldCatalog = () => {
    const reply = readMusicDiscovery(discoveryScope, "cover");
    return reply && normalizeMusicCoverCatalog(reply);
  };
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
  const isStillHere = store.capture();
  const inOneFlight = createSingleFlight();
  const histories = createLatestOnly();

  /** Gives null when it cannot be loaded; the last good one stays. */
  const loadCatalog = ({ force = true } = {}): Promise<MusicCoverCatalog | null> =>
    inOneFlight("catalog", async () => {
      update({ catalogLoading: true, catalogError: "" });
      try {
        const options = { force };
        const reply = await loadMusicDiscovery(discoveryScope, "cover", API.getAiMusicCoverCatalog, options);
        const loaded = normalizeMusicCoverCatalog(reply);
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

  /** Always asks the server: another phone of the account may have ordered. `silent` doesn't show that it loads. */
  async function loadHistory({ silent = false } = {}): Promise<ReplyEnvelope | null> {
    if (!silent) update({ historyLoading: true, historyError: "" });
    const isNewest = histories.start();
    const isCurrent = () => isNewest() && isStillHere();
    const ask = () => API.getAiMusicCoverHistory(HISTORY);
    try {
      const reply = await loadMusicDiscovery(discoveryScope, "cover-history", ask, { force: true });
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
    tellOfEnded(snapshot().orders ?? library.snapshot().items.filter(isMusicOrder), orders);
    update({ orders, historyLoading: false, historyError: "" });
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

/** The end of an order may have brought money back: the log is to show it, and the balance follows the log. */
function tellOfEnded(before: readonly MusicOrder[], now: readonly MusicOrder[]): void {
  const open = new Set(before.filter(({ status }) => status === "pending").map(({ orderId }) => orderId));
  const ended = now.find(({ status, orderId }) => status !== "pending" && open.has(orderId));
  if (ended) notifyMovedMoney("/api/music/cover/create", ended.orderId);
}

/** The phone keeps a copy of the list, for when the server cannot be asked. */
const toRecord = (order: MusicOrder): AiResultRecord => ({
  ...order,
  id: order.orderId || order.taskId,
  createdAt: text(order.createdAt) || undefined,
});

export const isMusicOrder = (record: AiResultRecord): record is AiResultRecord & MusicOrder =>
  typeof record.orderId === "string" && Array.isArray(record.tracks);
