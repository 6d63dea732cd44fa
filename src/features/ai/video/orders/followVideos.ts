import { serverTime, shortTime } from "../../../../lib/dates";
import { firstText } from "../../../../lib/text";
import type { Values } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { replyData, replyText } from "../../../../services/replies";
import { followOrders } from "../../shared/library/followOrders";
import { placementOf } from "../../shared/library/placement";
import { NEVER_PLACED } from "../../shared/library/serverLists";
import { VIDEO_SERVICE, type VideoOrdersOwner, type VideoOrdersStore } from "./ordersState";
import {
  describesVideoOrder,
  extractVideoUrl,
  hasVideoFailed,
  isOrderedHere,
  isUnpaid,
  isVideoOpen,
  isVideoRefunded,
  withReply,
  type AiVideoOrderRecord,
} from "./videoRecords";

/** Updates the library with the server's replies about orders. */
export function createVideoFollowing(
  { snapshot, update, capture, showToast, runAlone, wait }: VideoOrdersStore,
  { scope, library }: VideoOrdersOwner,
) {
  const orders = followOrders<AiVideoOrderRecord>({
    scope,
    service: VIDEO_SERVICE,
    path: "/api/video/create",
    library,
    isStillHere: capture(),
    update,
    ordersAmong: (records) => records,
    isOpen: isVideoOpen,
    idOf,
    read({ said, known }, isWanted) {
      const order = readVideoOrder(said, known);
      return {
        order: withUrl(order, isWanted || [order.id, known?.id].includes(snapshot().selectedId ?? "")),
      };
    },
    failed: { state: "failed", status: "failed" },
    checkOrder: ({ orderId, taskId, checkPayload }) => API.checkAiVideo({ orderId, taskId, checkPayload }),
    describes: describesVideoOrder,
    loadHistory: () => API.getAiVideoHistory(),
    ordersIn: (history) => replyData(history, ["data"]).orders,
    historyFailed: "تعذر استعادة السجل.",
    onStored(order, known) {
      if (known && snapshot().selectedId === known.id) update({ selectedId: order.id });
    },
  });

  /** Stores the order and, by default, follows it. */
  async function persistActiveOrder(order: AiVideoOrderRecord, select = true): Promise<void> {
    const id = idOf(order);
    if (!id) return;
    const record = withUrl({ ...order, id }, select);
    await library.remember(record);
    if (select && library.isCurrent()) update({ selectedId: id });
    if (record.url) library.pinInTurn(record).catch(() => undefined);
  }

  /**
   * Asks the server once about the order. Returns its new entry in the library. A paid order stays open until the agent sees
   * its outcome, so that the app still asks about it.
   */
  async function refreshAiVideoOrder(shown: AiVideoOrderRecord): Promise<AiVideoOrderRecord> {
    const { reply, order } = await orders.check(shown);
    if (!order) throw new Error(replyText(reply, "تعذر تحديث حالة الفيديو."));
    if (hasVideoFailed(order)) await orders.close(order);
    return order;
  }

  /** `orderName` is given if something else is in the form by now. */
  function showState(order: AiVideoOrderRecord, orderName = ""): void {
    const show = (message: string, type?: "success" | "warning") =>
      showToast(message, type, undefined, orderName);
    if (extractVideoUrl(order)) show("الفيديو جاهز للمعاينة والتحميل.", "success");
    else if (isVideoRefunded(order)) show("لم يكتمل الفيديو، وأُعيد المبلغ إلى رصيدك.", "warning");
    else if (isUnpaid(order)) show(NEVER_PLACED, "warning");
    else if (hasVideoFailed(order)) {
      show("لم يكتمل الفيديو. يمكنك مراجعة حالة التسوية في السجل.", "warning");
    } else show("لم تكتمل النتيجة بعد.");
  }

  return {
    persistActiveOrder,
    refreshAiVideoOrder,
    showState,
    reopen: orders.reopen,
    /** Stores the reply to the order, and follows it. Returns its new entry in the library. */
    async takeReply(reply: Values, order: AiVideoOrderRecord): Promise<AiVideoOrderRecord> {
      const updated = await orders.store(reply, order);
      if (library.isCurrent()) update({ selectedId: updated.id });
      return updated;
    },
    /** Runs when the library or a tool is opened. */
    bringUpToDate: (isForLibrary: boolean) => orders.bringUpToDate(isForLibrary),
    setLibraryShown: orders.setLibraryShown,
    selectOrder(order: AiVideoOrderRecord): void {
      update({ selectedId: order.id });
      const url = extractVideoUrl(order);
      // The opened video doesn't wait for the other downloads.
      if (url) library.pin({ ...order, url }).catch(() => undefined);
    },
    clearActiveOrder: () => update({ selectedId: "" }),
    /** The agent closes the order's box, and so has seen its outcome. */
    async closeActiveOrder(order: AiVideoOrderRecord): Promise<void> {
      update({ selectedId: "" });
      if (!isVideoOpen(order)) await orders.close(order);
    },

    checkActiveOrder: (order: AiVideoOrderRecord): Promise<void> =>
      runAlone(
        "checking",
        async () => {
          const updated = await wait.until(refreshAiVideoOrder(order));
          if (!updated) return;
          await orders.close(updated);
          showState(updated);
        },
        "تعذر تحديث حالة الفيديو.",
      ),

    restoreHistory: (): Promise<void> => runAlone("checking", orders.restoreHistory, "تعذر استعادة السجل."),
  };
}

function idOf({ orderId, taskId }: Values): string {
  return firstText(orderId, taskId);
}

/** Without its link, the video isn't downloaded. The account's other phone has its own copy of what it ordered. */
function withUrl(order: AiVideoOrderRecord, isWanted: boolean): AiVideoOrderRecord {
  return { ...order, url: ((isWanted || isOrderedHere(order)) && extractVideoUrl(order)) || undefined };
}

function readVideoOrder(said: Values, known: AiVideoOrderRecord | undefined): AiVideoOrderRecord {
  const before = known ?? newOrderOf(said);
  const order = withReply(before, said);
  // The order's request was refused, and the server has only prepared the order.
  const isOver = placementOf(before) === "refused" && order.state === "created";
  const ended = isOver ? { state: "failed", status: "failed", wasNeverPlaced: true } : {};
  return { ...order, ...ended, id: idOf(order) };
}

/** An order of another phone. The server doesn't return the prompt, so the order is named by its time. */
function newOrderOf(entry: Values): AiVideoOrderRecord {
  const moment = serverTime(entry.createdAt);
  return { id: idOf(entry), title: moment ? `فيديو ${shortTime(moment)}` : "فيديو" };
}
