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

/** The account's numbers: the list, and the one that has a card of its own. */
export function createOwnedNumbers({ snapshot, update, capture }: StudioStore, scope: AccountScope) {
  const singleFlight = createSingleFlight();
  let loadedAt = 0;
  let changes = 0;
  let turn = 0;

  async function noteOpenPurchases(): Promise<void> {
    update({ openPurchases: await readOpenPurchases(scope).catch(() => []) });
  }

  /**
   * Who asks while the list is on its way gets that list. With `force` it is asked for anew: an earlier one may lack what
   * was bought since. Never fails: the list stays as it was.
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
    // The price of a number without a code comes back by itself.
    const ended = received.find(hasEnded);
    if (ended) notifyMovedMoney("/api/virtual-numbers/order", ended.id);
    update({
      ordersStatus: "known",
      // What changed meanwhile is newer than the list.
      orders: isChanged ? [...orders, ...without(received, orders)] : received,
      activeOrder: isChanged && activeOrder ? activeOrder : newerCard(received, activeOrder),
    });
  }

  /**
   * Keeps a new number at the top, and a newer copy where the number stands: several are looked up while somebody may
   * press a row. The card stays with the number that it shows.
   */
  function upsertOrder(order: VirtualNumberOrder): void {
    if (!order.id) return;
    const { orders, activeOrder } = snapshot();
    // An answer may be older than the one that ended the order.
    const known = orders.find(({ id }) => id === order.id);
    if (isTerminal(known) && !isTerminal(order)) return;
    changes += 1;
    update({
      orders: known ? orders.map((listed) => (listed === known ? order : listed)) : [order, ...orders],
    });
    if (activeOrder?.id !== order.id) return;
    update({ activeOrder: isTerminal(order) && !isTerminal(activeOrder) ? null : order });
  }

  function showBought(order: VirtualNumberOrder): void {
    upsertOrder(order);
    update({ activeOrder: order });
  }

  /** While a number is bought, no other customer's stands open. The function that this gives brings the card back. */
  function putCardAway(): () => void {
    const { activeOrder } = snapshot();
    update({ activeOrder: null });
    return () => {
      const { activeOrder: opened, orders } = snapshot();
      update({ activeOrder: opened ?? orders.find(({ id }) => id === activeOrder?.id) ?? null });
    };
  }

  return { noteOpenPurchases, loadOrders, upsertOrder, showBought, putCardAway };
}

function without(orders: readonly VirtualNumberOrder[], others: readonly VirtualNumberOrder[]) {
  const ids = new Set(others.map(({ id }) => id));
  return orders.filter(({ id }) => !ids.has(id));
}

/**
 * The card stays with its number; one that has ended leaves it, unless it was opened when it had ended already. None takes
 * its place: the newest in the list may be another customer's, with his code.
 */
function newerCard(orders: readonly VirtualNumberOrder[], shown: VirtualNumberOrder | null) {
  const same = orders.find(({ id }) => id && id === shown?.id);
  return same && (isDisplayable(same) || isTerminal(shown)) ? same : null;
}
