import { useApp } from "../../../../frame/AppContext";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { useAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { createFollowing } from "./following";
import { createVideoOrdersStore, type VideoOrdersOwner } from "./ordersState";
import { createPlacing } from "./placing";
import { createVideoTransfers } from "./videoTransfers";
import type { AiVideoOrderRecord } from "./videoRecords";

export type VideoOrders = ReturnType<typeof useAiVideoActiveOrder>;

/** The account's video orders, the one that the studio follows, and what can be done with it. */
export function useAiVideoActiveOrder() {
  const { syncUserInfo } = useApp();
  const library = useAiResultLibrary("video");
  const [{ selectedId, ...state }, orders] = useOwnedStore(library.scope, () =>
    createVideoOrders({ scope: library.scope, library, syncUserInfo }),
  );
  return {
    ...state,
    ...orders,
    scope: library.scope,
    videoHistory: library.items,
    libraryError: library.error,
    activeOrder: activeOrderOf(library.items, selectedId),
  };
}

/** What was opened last, else the newest; none once it was closed. */
export function activeOrderOf(
  orders: readonly AiVideoOrderRecord[],
  selectedId: string | null,
): AiVideoOrderRecord | null {
  if (selectedId === "") return null;
  return orders.find(({ id }) => id === selectedId) ?? orders[0] ?? null;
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
    ...createVideoTransfers(store),
    open() {
      const close = store.open();
      return () => {
        placing.decideQuote(false);
        close();
      };
    },
  };
}
