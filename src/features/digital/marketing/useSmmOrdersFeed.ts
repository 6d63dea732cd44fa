import { useOwnedStore } from "../../../frame/ownedStore";
import { createLatestOnly } from "../../../lib/latestOnly";
import { createSingleFlight } from "../../../lib/singleFlight";
import { createStore } from "../../../lib/store";
import { asList } from "../../../lib/values";
import { API } from "../../../services/api";
import { notifyMovedMoney } from "../../../services/operations/mutations";
import { isDone, replyText, type ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { hasNewRefund, isSameOrder, readSmmOrder, type SmmOrder } from "./order";
import { FINAL_SMM_STATUSES } from "./status";

export const SMM_ORDERS_PAGE_SIZE = 20;

interface FeedState {
  /** Newest first. */
  items: readonly SmmOrder[];
  /** The account's first load hasn't ended yet. */
  initialLoading: boolean;
  refreshing: boolean;
  loadingMore: boolean;
  hasMore: boolean;
  /** Why the last load failed. Kept during the next one, as an empty list doesn't yet mean that there are no orders. */
  error: string;
}

interface OrdersPage {
  items: readonly SmmOrder[];
  hasMore: boolean;
  nextOffset: number;
}

export type SmmOrdersFeed = ReturnType<typeof useSmmOrdersFeed>;

/** The account's marketing orders, loaded page by page. */
export function useSmmOrdersFeed(scope: AccountScope = "session") {
  const [state, { refresh, loadMore, upsert }] = useOwnedStore(scope, createSmmOrdersFeed);
  return { ...state, refresh, loadMore, upsert };
}

export function createSmmOrdersFeed() {
  const store = createStore<FeedState>({
    items: [],
    initialLoading: true,
    refreshing: false,
    loadingMore: false,
    hasMore: false,
    error: "",
  });
  const { snapshot, subscribe, update } = store;
  const loads = createLatestOnly();
  const singleFlight = createSingleFlight();
  let nextOffset = 0;
  /** Orders placed since the first page was requested, which may not contain them yet. */
  let placedMeanwhile: readonly SmmOrder[] = [];

  /** Loads the first page again. Rejects with the failure's text; resolves to null if a newer load has started. */
  async function refresh({ quiet = false } = {}): Promise<OrdersPage | null> {
    const isNewest = loads.start();
    placedMeanwhile = [];
    if (!quiet) update({ refreshing: true });
    const reply = await API.getSmmOrders({ limit: SMM_ORDERS_PAGE_SIZE, offset: 0 });
    if (!isNewest()) return null;

    const hasEnded = { initialLoading: false, refreshing: false };
    if (!isDone(reply)) {
      const error = replyText(reply, "تعذر تحميل الطلبات.");
      update({ ...hasEnded, error });
      throw new Error(error);
    }
    const page = readPage(reply, 0);
    nextOffset = page.nextOffset;
    const missing = placedMeanwhile.filter(
      (order) => !page.items.some((listed) => isSameOrder(listed, order)),
    );
    const known = snapshot().items;
    const isRefunded = (order: SmmOrder) =>
      known.some((earlier) => isSameOrder(earlier, order) && hasNewRefund(order, earlier));
    const refunded = page.items.find(isRefunded);
    if (refunded) notifyMovedMoney("/api/smm/order", refunded.id);
    update({ ...hasEnded, items: [...missing, ...page.items], hasMore: page.hasMore, error: "" });
    return page;
  }

  /** Callers that ask while a page is loading get that page. */
  function loadMore(): Promise<OrdersPage | null> {
    if (!snapshot().hasMore) return Promise.resolve(null);
    const isCurrent = loads.join();
    return singleFlight("more", () => {
      update({ loadingMore: true });
      return loadNextPage(isCurrent).finally(() => update({ loadingMore: false }));
    });
  }

  async function loadNextPage(isCurrent: () => boolean): Promise<OrdersPage | null> {
    const offset = nextOffset;
    const reply = await API.getSmmOrders({ limit: SMM_ORDERS_PAGE_SIZE, offset });
    if (!isDone(reply)) throw new Error(replyText(reply, "تعذر تحميل الطلبات الأقدم."));
    if (!isCurrent()) return null;
    const page = readPage(reply, offset);
    nextOffset = page.nextOffset;
    update({ items: uniqueOrders([...snapshot().items, ...page.items]), hasMore: page.hasMore });
    return page;
  }

  /**
   * Puts a new order at the top, and a newer copy of a listed one in its place. Returns the newest copy. `mayBeOld`: the
   * server may have repeated its reply from before the order ended.
   */
  function upsert(order: SmmOrder, { mayBeOld = false } = {}): SmmOrder {
    const { items } = snapshot();
    const known = items.find((listed) => isSameOrder(listed, order));
    if (known) {
      const hasEnded = ({ status }: SmmOrder) => FINAL_SMM_STATUSES.has(status);
      if (mayBeOld && hasEnded(known) && !hasEnded(order)) return known;
      update({ items: items.map((listed) => (listed === known ? { ...known, ...order } : listed)) });
      return order;
    }
    // The server's older orders have moved by one place.
    if (items.length) nextOffset += 1;
    placedMeanwhile = [order, ...placedMeanwhile];
    update({ items: [order, ...items] });
    return order;
  }

  return {
    snapshot,
    subscribe,
    refresh,
    loadMore,
    upsert,
    open() {
      // The list shows the error.
      refresh({ quiet: true }).catch(() => undefined);
      return () => void loads.start();
    },
  };
}

function readPage(reply: ReplyEnvelope, offset: number): OrdersPage {
  const items = uniqueOrders(asList(reply.orders).flatMap((order) => readSmmOrder(order) ?? []));
  const sentOffset = reply.nextOffset === null || reply.nextOffset === "" ? NaN : Number(reply.nextOffset);
  return {
    items,
    hasMore: reply.hasMore === true,
    nextOffset: Number.isInteger(sentOffset) && sentOffset >= 0 ? sentOffset : offset + items.length,
  };
}

/** Removes repeated orders and keeps the first of each. */
function uniqueOrders(orders: readonly SmmOrder[]): SmmOrder[] {
  const byId = new Map<string, SmmOrder>();
  for (const order of orders) {
    const id = String(order.id);
    if (!byId.has(id)) byId.set(id, order);
  }
  return [...byId.values()];
}
