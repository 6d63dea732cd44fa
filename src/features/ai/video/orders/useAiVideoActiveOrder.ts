import { useOwnedStore } from "../../../../frame/ownedStore";
import { serverTime } from "../../../../lib/dates";
import { useBeingSent } from "../../shared/beingSent";
import { useAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { useIsPast } from "../../shared/useIsPast";
import { createFollowing } from "./following";
import { beingSent, createVideoOrdersStore, type VideoOrdersOwner } from "./ordersState";
import { createPlacing } from "./placing";
import { createVideoTransfers } from "./videoTransfers";
import { isOrderedHere, isVideoOpen, type AiVideoOrderRecord } from "./videoRecords";

/** No video takes that long: what is still open then is not waited for any more. */
const LONGEST_MS = 60 * 60 * 1000;

export type VideoOrders = ReturnType<typeof useAiVideoActiveOrder>;

/** The account's video orders, the one that the studio follows, and what can be done with it. */
export function useAiVideoActiveOrder() {
  const library = useAiResultLibrary("video");
  const [{ selectedId, ...state }, orders] = useOwnedStore(library.scope, () =>
    createVideoOrders({ scope: library.scope, library }),
  );
  const activeOrder = activeOrderOf(library.items, selectedId);
  const isOld = useIsPast(serverTime(activeOrder?.createdAt) + LONGEST_MS, LONGEST_MS);
  const isBeingSent = useBeingSent(beingSent).includes(library.scope);
  return {
    ...state,
    ...orders,
    scope: library.scope,
    library,
    activeOrder,
    isOverdue: activeOrder !== null && isVideoOpen(activeOrder) && isOld,
    isBeingSent,
  };
}

/** What was opened last, else the newest that was ordered here; none once it was closed. */
export function activeOrderOf(
  orders: readonly AiVideoOrderRecord[],
  selectedId: string | null,
): AiVideoOrderRecord | null {
  const isActive = selectedId === null ? isOrderedHere : ({ id }: AiVideoOrderRecord) => id === selectedId;
  return orders.find(isActive) ?? null;
}

export function createVideoOrders(owner: VideoOrdersOwner) {
  const store = createVideoOrdersStore();
  const following = createFollowing(store, owner);
  const placing = createPlacing(store, owner, following);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    showToast: store.showToast,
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
