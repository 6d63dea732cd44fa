import { API } from "../../../../services/api";
import { closeShownOrder, readOpenOrders } from "../../../../services/openOrders";
import type { PaidServiceName } from "../../../../services/paidServices";
import { notifyMovedMoney } from "../../../../services/operations/mutations";
import type { ReplyEnvelope } from "../../../../services/replies";
import { noteNewOutcome } from "../../../../ui/justShown";
import { safeOzmoUserMessage } from "./messages";
import { FINAL_STATUSES, readOzmoOrders, withFirst, withOlder, type OzmoStoreOrder } from "./order";
import type { OzmoOwner, OzmoStore, OzmoTab } from "./storeState";

export const STORE_SERVICE: PaidServiceName = "store";

/**
 * Looks up one order by its own id or that of its quote. If the server doesn't know it, it may send the whole list, and
 * the first order there belongs to another customer.
 */
export async function lookUp(orderId: string) {
  const reply = await API.ozmoStoreOrders(orderId);
  const orders = reply.success === true ? readOzmoOrders(reply.orders) : [];
  const order = orders.length === 1 ? orders[0] : orders.find(({ id }) => id === orderId);
  return { order, reply };
}

/** The list of the account's orders, and the look-up of a single one. */
export function createOwnOrders({ snapshot, update, capture, turns }: OzmoStore, { scope }: OzmoOwner) {
  function setTab(tab: OzmoTab): void {
    const { tab: before, isHistoryRead } = snapshot();
    turns.start();
    update({ tab });
    // The shop's other phone may have bought something since the list was last shown.
    if (tab === "orders" && (before !== tab || !isHistoryRead)) void reloadHistory();
  }

  const takeOrder = (order: OzmoStoreOrder) => update({ orders: withFirst(order, snapshot().orders) });

  /** Opens the list with this order expanded. */
  function showOrder(order: OzmoStoreOrder): void {
    update({ activeOrder: order, selected: null, isSheetOpen: false, quote: null });
    setTab("orders");
    // Must follow setTab, which requests the list: a page without this order then doesn't remove it.
    takeOrder(order);
  }

  async function reloadHistory({ more = false } = {}): Promise<void> {
    const { historyBusy, historyCursor, orders } = snapshot();
    if (historyBusy || (more && !historyCursor)) return;
    const isStillHere = capture();
    update({ historyBusy: true });
    const reply = await API.ozmoStoreOrders(null, more ? historyCursor : null);
    if (isStillHere()) takePage(reply, orders, more);
    update({ historyBusy: false });
  }

  function takePage(reply: ReplyEnvelope, before: readonly OzmoStoreOrder[], more: boolean): void {
    if (reply.success !== true || !Array.isArray(reply.orders)) {
      update({ historyProblem: safeOzmoUserMessage(reply, "تعذر قراءة طلباتك.") });
      return;
    }
    const { orders, activeOrder, uncertain } = snapshot();
    // Orders that were placed or looked up while the page was loading are newer than the page.
    const newer = orders.filter((order) => !before.includes(order));
    const page = readOzmoOrders(reply.orders).filter(({ id }) => !newer.some((order) => order.id === id));
    update({
      orders: more ? withOlder(orders, page) : [...newer, ...page],
      activeOrder: page.find(({ id }) => id === activeOrder?.id) ?? activeOrder,
      historyCursor: typeof reply.nextCursor === "string" ? reply.nextCursor : "",
      isHistoryRead: true,
      historyProblem: "",
    });
    const paid = page.find(({ id }) => id && id === uncertain?.orderId);
    if (paid && FINAL_STATUSES.includes(paid.status)) closeUncertain(paid.id, paid);
    const changed = page.find(({ id, status }) =>
      before.some((order) => order.id === id && order.status !== status),
    );
    if (changed) notifyMovedMoney("/api/ozmostore/execute", changed.id);
  }

  async function inspect(orderId: string): Promise<void> {
    if (!orderId || snapshot().busy) return;
    const isStillHere = capture();
    const isAwaited = turns.join();
    update({ busy: "inspect", message: "" });
    const { order, reply } = await lookUp(orderId);
    if (isStillHere()) {
      if (order) {
        if (isAwaited()) {
          showOrder(order);
          noteNewOutcome();
        } else takeOrder(order);
        closeUncertain(orderId, order);
        notifyMovedMoney("/api/ozmostore/execute", order.id);
      } else {
        update({ message: safeOzmoUserMessage(reply, "لم تتأكد النتيجة بعد.") });
      }
    }
    update({ busy: "" });
  }

  /** Ends the notice about an uncertain payment, if `askedId` is its quote or its order. */
  function closeUncertain(askedId: string, order: OzmoStoreOrder): void {
    const { uncertain } = snapshot();
    if (!uncertain || ![uncertain.quoteId, uncertain.orderId].includes(askedId)) return;
    update({ uncertain: null, message: "" });
    // The notice has disappeared, which moves the rows up.
    noteNewOutcome();
    void closeIfSeen(uncertain.openOrderId, order);
  }

  async function closeIfSeen(openOrderId: string, { id, status }: OzmoStoreOrder): Promise<void> {
    const { tab, activeOrder } = snapshot();
    if (tab !== "orders" || activeOrder?.id !== id || !FINAL_STATUSES.includes(status)) return;
    await closeShownOrder(scope, openOrderId);
  }

  /**
   * The agent has opened an order in the list. If the reply to its payment was lost, the app needn't ask about it any more.
   * The list doesn't name the quotes, so each open one is looked up.
   */
  async function closeIfFound({ id, status }: OzmoStoreOrder): Promise<void> {
    if (!FINAL_STATUSES.includes(status)) return;
    const isStillHere = capture();
    const open = await readOpenOrders(scope, STORE_SERVICE).catch(() => []);
    for (const { id: openOrderId, quote } of open) {
      const { order } = await lookUp(quote);
      if (!isStillHere()) return;
      if (order?.id !== id) continue;
      closeUncertain(quote, order);
      await closeIfSeen(openOrderId, order);
    }
  }

  return {
    setTab,
    showOrder,
    reloadHistory,
    inspect,
    /** Closes the sheet, as the result is shown in the list. */
    inspectUncertain(): void {
      update({ isSheetOpen: false });
      void inspect(snapshot().uncertain?.quoteId ?? "");
    },
    toggleOrder(order: OzmoStoreOrder): void {
      turns.start();
      const isOpening = snapshot().activeOrder?.id !== order.id;
      update({ activeOrder: isOpening ? order : null });
      if (isOpening) void closeIfFound(order);
    },
  };
}
