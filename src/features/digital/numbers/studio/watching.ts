/*
 * Asks the server for the codes of bought numbers, by itself or at the agent's request, and
 * cancels numbers after a confirmation. Both kinds of check go through refreshOrder, which allows
 * one request per number at a time and stores the order it reads from the reply. watch repeats the
 * automatic checks with a timer and gives up after a fixed count, then lists the number as
 * unwatched. A cancellation that is accepted or unclear reloads the list first, so its message can
 * rely on what the list says.
 */
import { showAlert } from "../../../../platform/alert";
import { API } from "../../../../services/api";
import { notifyMovedMoney } from "../../../../services/operations/mutations";
import { isDone, leavesOutcomeOpen, refusalReason, replyText } from "../../../../services/replies";
import { noteNewOutcome } from "../../../../ui/justShown";
import { acceptedText, isAccepted } from "../../acceptedRequest";
import {
  canCancel,
  isActive,
  isTerminal,
  numberName,
  readVirtualNumberOrder,
  refreshDelay,
  statusMeta,
  type VirtualNumberOrder,
} from "../order";
import type { createOwnedNumbers } from "./ownedNumbers";
import type { StudioStore } from "./studioState";

const MAX_CHECKS = 8;
const MAX_COUNTED_ORDERS = 20;

/** Checks bought numbers for their codes, and cancels them. */
export function createNumberWatching(
  { snapshot, update, capture }: StudioStore,
  { loadOrders, upsertOrder }: ReturnType<typeof createOwnedNumbers>,
) {
  // Shared by automatic and requested checks: a second call for the same id returns at once while
  // the first is running.
  const asking = new Set<string>();
  /** The number of automatic checks per order. */
  const checks = new Map<string, number>();

  async function refreshOrder(orderId: string, interactive = true): Promise<void> {
    if (!orderId || asking.has(orderId)) return;
    asking.add(orderId);
    // Taken before the request, so that a reply that comes too late is dropped below. The cleanup
    // in finally still runs.
    const isStillHere = capture();
    if (interactive) update({ refreshingIds: [...snapshot().refreshingIds, orderId] });
    const reply = await API.virtualNumbersRefresh(orderId).finally(() => {
      asking.delete(orderId);
      update({ isPurchaseUnread: false, refreshingIds: without(snapshot().refreshingIds, orderId) });
    });
    if (!isStillHere()) return;

    if (!isDone(reply)) {
      if (interactive) showAlert("تعذر التحديث", replyText(reply, "حاول مرة أخرى."));
      return;
    }
    const order = readVirtualNumberOrder(reply.order);
    if (!order) return;
    // Read before the upsert, to compare with the status from before this reply. Only a change
    // from active to finished in the open card counts as a new outcome.
    const { activeOrder } = snapshot();
    upsertOrder(order);
    if (isActive(order)) return;
    notifyMovedMoney("/api/virtual-numbers/order", order.id);
    // The code makes the card taller, which moves the rows below it.
    if (activeOrder?.id === order.id && isActive(activeOrder)) noteNewOutcome();
  }

  /** Checks the number repeatedly, each time some seconds after the last reply, until its code has arrived. */
  function watch(id: string): () => void {
    let timer: ReturnType<typeof setTimeout>;
    // Clearing the timer can't stop a request that is already running. This flag keeps its
    // follow-up from setting a new timer.
    let isWatched = true;

    function wait(): void {
      const order = snapshot().orders.find((listed) => listed.id === id);
      const count = checks.get(id) ?? 0;
      if (!isWatched || !isActive(order)) return;
      // Counts 0 to 7 each allow a check, and at 8 the number becomes unwatched. The count lives
      // outside watch, so leaving the list and coming back doesn't grant eight more. Checks that
      // the agent asks for aren't counted.
      if (count >= MAX_CHECKS) {
        const { unwatchedIds } = snapshot();
        if (!unwatchedIds.includes(id)) update({ unwatchedIds: [...unwatchedIds, id] });
        return;
      }
      timer = setTimeout(() => {
        checks.set(id, count + 1);
        // A Map keeps the order of first insertion, and updating a count doesn't move its key.
        // With a 21st number the one counted first is dropped, and its count would start again at
        // 0.
        const [oldest] = checks.keys();
        if (checks.size > MAX_COUNTED_ORDERS && oldest) checks.delete(oldest);
        void refreshOrder(id, false).then(wait);
      }, refreshDelay(order));
    }

    wait();
    return () => {
      isWatched = false;
      clearTimeout(timer);
    };
  }

  function confirmCancel(): void {
    const { activeOrder } = snapshot();
    if (!activeOrder || !canCancel(activeOrder)) return;
    // Captured before the question is shown, so that a press on an outdated dialog cancels
    // nothing.
    const isStillHere = capture();
    showAlert("إلغاء الطلب", `${numberName(activeOrder)}\n\nهل تريد إلغاء الطلب؟`, [
      { text: "تراجع", style: "cancel" },
      { text: "إلغاء الطلب", style: "destructive", onPress: () => isStillHere() && void cancel(activeOrder) },
    ]);
  }

  async function cancel(cancelled: VirtualNumberOrder): Promise<void> {
    const { id } = cancelled;
    if (snapshot().cancellingIds.includes(id)) return;
    // Names the number, as another customer's may be shown by then.
    const show = (title: string, message: string) =>
      showAlert(title, `${numberName(cancelled)}\n\n${message}`);
    const isStillHere = capture();
    update({ cancellingIds: [...snapshot().cancellingIds, id] });
    const reply = await API.virtualNumbersCancel(id);
    const order = readVirtualNumberOrder(reply.order);
    // Without a readable order, the reply may leave unknown whether the number was cancelled. Then
    // the reloaded list decides, instead of a message that it failed.
    const isOpen = !order && leavesOutcomeOpen(reply);
    if (isStillHere()) {
      if (order) upsertOrder(order);
      if (isOpen || isAccepted(reply)) await loadOrders({ force: true });
      else show("لم يتم الإلغاء", replyText(reply, "بقي الطلب قيد التنفيذ."));
    }
    // Asked again, because the reload above may have taken a while.
    if (isStillHere()) {
      const { orders, ordersStatus } = snapshot();
      const listed = orders.find((known) => known.id === id);
      if (isAccepted(reply) && !isDone(reply)) {
        // The listed status is only quoted if the last load succeeded, as it may be outdated
        // otherwise.
        const status = listed && ordersStatus === "known" ? statusMeta(listed.status).label : "";
        show("تم استلام طلب الإلغاء", acceptedText(reply, status));
      }
      // The list may show the result although the reply was lost.
      if (isOpen && !isTerminal(listed)) {
        const reason = refusalReason(reply);
        show(reason ? "لم يتأكد الإلغاء" : "تعذر الاتصال", reason || "لم يتم تأكيد الإلغاء.");
      }
    }
    // The id is removed after the reload, so a second cancellation of this number can't start
    // while the list is still being updated.
    update({ cancellingIds: without(snapshot().cancellingIds, id) });
  }

  return { refreshOrder, watch, confirmCancel };
}

const without = (ids: readonly string[], id: string) => ids.filter((listed) => listed !== id);
