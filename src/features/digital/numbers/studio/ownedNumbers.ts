import { isFresh } from "../../../../lib/dates";
import { createSingleFlight } from "../../../../lib/singleFlight";
import { asList } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { notifyMovedMoney } from "../../../../services/operations/mutations";
import { isDone } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import {
  isActive,
  isDisplayable,
  isTerminal,
  readVirtualNumberOrder,
  type VirtualNumberOrder,
} from "../order";
import { readOpenPurchases } from "./openPurchases";
import type { StudioStore } from "./studioState";

const LIST_LIFETIME_MS = 60_000;

/** The account's numbers: the list, and the one in the card above it. */
export function createOwnedNumbers({ snapshot, update, capture }: StudioStore, scope: AccountScope) {
  const singleFlight = createSingleFlight();
  let loadedAt = 0;
  let changes = 0;
  let turn = 0;

  async function refreshOpenPurchases(): Promise<void> {
    update({ openPurchases: await readOpenPurchases(scope).catch(() => []) });
  }

  /**
   * Callers that ask while the list is loading get that list. With `force` it is requested again, as one that is already
   * loading may lack the latest purchase. Never rejects: if loading fails, the list stays as it was.
   */
  function loadOrders({ force = false } = {}): Promise<void> {
    if (!force && isFresh(loadedAt, LIST_LIFETIME_MS)) return Promise.resolve();
    if (force) turn += 1;
    return singleFlight(`orders ${turn}`, () => load(turn));
  }

  async function load(ownTurn: number): Promise<void> {
    const isStillHere = capture();
    const changesBefore = changes;
    update({ ordersLoading: true });
    const reply = await API.virtualNumbersOrders();
    if (ownTurn !== turn) return;
    update({ ordersLoading: false });
    if (!isStillHere()) return;
    if (!isDone(reply)) {
      update({ ordersStatus: "failed" });
      return;
    }
    loadedAt = Date.now();

    const received = asList(reply.orders).flatMap((order) => readVirtualNumberOrder(order) ?? []);
    const { orders, activeOrder } = snapshot();
    const isChanged = changes !== changesBefore;
    const hasEnded = (order: VirtualNumberOrder) =>
      isTerminal(order) && isActive(orders.find(({ id }) => id === order.id));
    // The server refunds a number without a code by itself.
    const ended = received.find(hasEnded);
    if (ended) notifyMovedMoney("/api/virtual-numbers/order", ended.id);
    update({
      ordersStatus: "known",
      // Orders that changed while the list was loading are newer than their copies in it.
      orders: isChanged ? [...orders, ...without(received, orders)] : received,
      activeOrder: isChanged && activeOrder ? activeOrder : newerCard(received, activeOrder),
    });
  }

  /**
   * Puts a new number at the top. A newer copy stays in its place, so that the rows don't move while the agent presses one.
   * The card keeps showing its number.
   */
  function upsertOrder(order: VirtualNumberOrder): void {
    if (!order.id) return;
    const { orders, activeOrder } = snapshot();
    // This reply may be older than the one that ended the order.
    const known = orders.find(({ id }) => id === order.id);
    if (isTerminal(known) && !isTerminal(order)) return;
    changes += 1;
    update({
      orders: known ? orders.map((listed) => (listed === known ? order : listed)) : [order, ...orders],
    });
    if (activeOrder?.id !== order.id) return;
    update({ activeOrder: isTerminal(order) && !isTerminal(activeOrder) ? null : order });
  }

  /** Returns the newest copy: the server may have repeated its reply from before the number was cancelled. */
  function showBought(order: VirtualNumberOrder): VirtualNumberOrder {
    upsertOrder(order);
    const activeOrder = snapshot().orders.find(({ id }) => id === order.id) ?? order;
    update({ activeOrder });
    return activeOrder;
  }

  /** Closes the previous customer's card during a purchase. Returns the function that opens it again. */
  function hideCard(): () => void {
    const { activeOrder } = snapshot();
    update({ activeOrder: null });
    return () => {
      const { activeOrder: opened, orders } = snapshot();
      update({ activeOrder: opened ?? orders.find(({ id }) => id === activeOrder?.id) ?? null });
    };
  }

  return { refreshOpenPurchases, loadOrders, upsertOrder, showBought, hideCard };
}

function without(orders: readonly VirtualNumberOrder[], others: readonly VirtualNumberOrder[]) {
  const ids = new Set(others.map(({ id }) => id));
  return orders.filter(({ id }) => !ids.has(id));
}

/**
 * The card closes when its order ends without a code, unless the order had already ended when the card was opened. No
 * other number replaces it: the newest in the list may be another customer's, with his code.
 */
function newerCard(orders: readonly VirtualNumberOrder[], shown: VirtualNumberOrder | null) {
  const same = orders.find(({ id }) => id && id === shown?.id);
  return same && (isDisplayable(same) || isTerminal(shown)) ? same : null;
}
