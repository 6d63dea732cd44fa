import { useOrdersUnderWay } from "../../../../frame/ordersUnderWay";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { serverTime } from "../../../../lib/dates";
import { newestFirst } from "../../shared/library/serverLists";
import { useAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { useIsPast } from "../../shared/useIsPast";
import { createVideoFollowing } from "./followVideos";
import { createVideoOrdersStore, VIDEO_SERVICE, type VideoOrdersOwner } from "./ordersState";
import { createVideoPlacing } from "./placeVideo";
import { createVideoTransfers } from "./videoTransfers";
import { isOrderedHere, isVideoOpen, type AiVideoOrderRecord } from "./videoRecords";

/** No video takes that long. An order that is still open then no longer blocks new ones. */
const MAX_DURATION_MS = 60 * 60 * 1000;

export type VideoOrders = ReturnType<typeof useAiVideoActiveOrder>;

/** The account's video orders, the one that the studio follows, and its actions. */
export function useAiVideoActiveOrder() {
  const stored = useAiResultLibrary("video");
  // The stored list begins with the order that was checked last.
  const library = { ...stored, items: newestFirst<AiVideoOrderRecord>(stored.items) };
  const [{ selectedId, ...state }, orders] = useOwnedStore(library.scope, () =>
    createVideoOrders({ scope: library.scope, library }),
  );
  const activeOrder = activeOrderOf(library.items, selectedId);
  const isOld = useIsPast(serverTime(activeOrder?.createdAt) + MAX_DURATION_MS, MAX_DURATION_MS);
  const underWay = useOrdersUnderWay(library.scope, VIDEO_SERVICE);
  return {
    ...state,
    ...orders,
    scope: library.scope,
    library,
    activeOrder,
    isOverdue: activeOrder !== null && isVideoOpen(activeOrder) && isOld,
    /** The keys of the orders that are being sent. */
    underWay,
  };
}

/** The last opened order, else the newest one of this phone. Null once it was closed. */
export function activeOrderOf(
  orders: readonly AiVideoOrderRecord[],
  selectedId: string | null,
): AiVideoOrderRecord | null {
  const isActive = selectedId === null ? isOrderedHere : ({ id }: AiVideoOrderRecord) => id === selectedId;
  return orders.find(isActive) ?? null;
}

export function createVideoOrders(owner: VideoOrdersOwner) {
  const store = createVideoOrdersStore();
  const following = createVideoFollowing(store, owner);
  const placing = createVideoPlacing(store, owner, following);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    showToast: store.showToast,
    stopWaiting: store.wait.stop,
    ...following,
    ...placing,
    ...createVideoTransfers(store, owner),
    open() {
      const close = store.open();
      return () => {
        placing.decideQuote(false);
        close();
      };
    },
  };
}
