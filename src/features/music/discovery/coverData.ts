import { createOwnedStore } from "../../../frame/ownedStore";
import { errorText } from "../../../lib/errors";
import { createLatestOnly } from "../../../lib/latestOnly";
import { createSingleFlight } from "../../../lib/singleFlight";
import { text } from "../../../lib/text";
import { API } from "../../../services/api";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AiResultRecord } from "../../ai/shared/library/aiResultRepository";
import type { AiResultLibrary } from "../../ai/shared/library/useAiResultLibrary";
import { normalizeMusicCoverCatalog, type MusicCoverCatalog } from "../catalog/coverCatalog";
import { sanitizeError } from "../replies/formats";
import { getHistoryItems, type MusicOrder } from "../replies/musicOrders";
import { loadMusicDiscovery, readMusicDiscovery } from "./musicDiscovery";

interface CoverDataState {
  catalog: MusicCoverCatalog | null;
  catalogLoading: boolean;
  /** Also beside a catalogue that was loaded before. */
  catalogError: string;
  /** The server's list; null until it has come. */
  orders: readonly MusicOrder[] | null;
  historyLoading: boolean;
}

interface CoverDataOwner {
  discoveryScope: string;
  library: Pick<AiResultLibrary, "rememberMany">;
  onNotice: (text: string) => void;
}

const HISTORY = { limit: 50, includeProcessing: true };

/** What the studio offers to an account, and what it has ordered. */
export function createCoverData({ discoveryScope, library, onNotice }: CoverDataOwner) {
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
  });
  const { snapshot, update } = store;
  const isStillHere = store.capture();
  const inOneFlight = createSingleFlight();
  const histories = createLatestOnly();
  let historyFlight: Promise<ReplyEnvelope | null> | null = null;

  /** Gives null when it cannot be loaded; the last good one stays. */
  const loadCatalog = ({ force = true } = {}): Promise<MusicCoverCatalog | null> =>
    inOneFlight("catalog", async () => {
      if (!heldCatalog()) update({ catalogLoading: true, catalogError: "" });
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

  /** `silent` shows neither the loading nor a failure. */
  function loadHistory({ silent = false, force = true } = {}): Promise<ReplyEnvelope | null> {
    if (!force && historyFlight) return historyFlight;
    const isNewest = histories.start();
    const isCurrent = () => isNewest() && isStillHere();
    if (!silent) update({ historyLoading: true });
    const flight = load().finally(() => {
      if (historyFlight === flight) historyFlight = null;
    });
    historyFlight = flight;
    return flight;

    async function load(): Promise<ReplyEnvelope | null> {
      try {
        const reply = await loadMusicDiscovery(
          discoveryScope,
          "cover-history",
          () => API.getAiMusicCoverHistory(HISTORY),
          { force },
        );
        if (isCurrent()) {
          const orders = getHistoryItems(reply);
          update({ orders, historyLoading: false });
          await library.rememberMany(orders.map(toRecord)).catch(() => undefined);
        }
        return reply;
      } catch (error) {
        if (!isCurrent()) return null;
        update({ historyLoading: false });
        if (!silent) onNotice(sanitizeError(errorText(error, ""), "تعذر تحميل سجل الكوفرات."));
        return null;
      }
    }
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

/** The phone keeps a copy of the list, for when the server cannot be asked. */
const toRecord = (order: MusicOrder): AiResultRecord => ({
  ...order,
  id: order.orderId || order.taskId,
  createdAt: text(order.createdAt) || undefined,
});

export const isMusicOrder = (record: AiResultRecord): record is AiResultRecord & MusicOrder =>
  typeof record.orderId === "string" && Array.isArray(record.tracks);
