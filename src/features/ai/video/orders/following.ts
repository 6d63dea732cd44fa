import { serverTime, shortTime } from "../../../../lib/dates";
import { createSingleFlight } from "../../../../lib/singleFlight";
import { firstText, text } from "../../../../lib/text";
import { asList, asRecord, type Values } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { notifyMovedMoney } from "../../../../services/operations/mutations";
import { closeShownOrder } from "../../../../services/openOrders";
import { leavesOutcomeOpen, replyData, replyText, type ReplyEnvelope } from "../../../../services/replies";
import {
  canStillArrive,
  NEVER_PLACED,
  newestFirst,
  provesNeverPlaced,
} from "../../shared/library/serverLists";
import { describesOrder, isRefusal } from "../../shared/orderReplies";
import { beingSent, type VideoOrdersOwner, type VideoOrdersStore } from "./ordersState";
import {
  extractVideoUrl,
  hasVideoFailed,
  isOrderedHere,
  isVideoOpen,
  isVideoRefunded,
  normalizeVideoState,
  withReply,
  type AiVideoOrderRecord,
} from "./videoRecords";

const HISTORY_FAILED = "تعذر استعادة السجل.";

/** Updates the library with the server's replies about orders. */
export function createFollowing(
  { snapshot, update, capture, showToast, runAlone, wait }: VideoOrdersStore,
  { scope, library }: VideoOrdersOwner,
) {
  const isStillHere = capture();
  const inOneFlight = createSingleFlight();
  let isLibraryShown = false;

  /**
   * Stores the order and, by default, follows it. Its video is downloaded as soon as there is one. The video of another
   * phone, which has its own copy, is only downloaded if it is wanted, for example because its card is open.
   */
  async function persistActiveOrder(
    order: AiVideoOrderRecord,
    select = true,
    isWanted = select || isOrderedHere(order) || order.id === snapshot().selectedId,
  ): Promise<void> {
    const id = idOf(order);
    if (!id) return;
    const record = { ...order, id, url: (isWanted && extractVideoUrl(order)) || undefined };
    await library.remember(record);
    if (select && library.isCurrent()) update({ selectedId: id });
    if (record.url) library.pinInTurn(record).catch(() => undefined);
  }

  /** Stores the order's new state. Money may have moved, even if the state can't be stored. */
  async function updateOrder(
    known: AiVideoOrderRecord,
    updated: AiVideoOrderRecord,
    select = false,
    isWanted?: boolean,
  ): Promise<void> {
    const newId = idOf(updated);
    if (normalizeVideoState(known) !== normalizeVideoState(updated)) {
      notifyMovedMoney("/api/video/create", newId);
    }
    await persistActiveOrder(updated, select, isWanted);
    // The server has given the order another id. The entry with the old one would stay open forever.
    if (!known.id || known.id === newId) return;
    if (snapshot().selectedId === known.id) update({ selectedId: newId });
    await library.remove(known.id);
  }

  /** The agent sees the outcome, so the app no longer asks about the order. */
  async function close({ idempotencyKey, ...order }: AiVideoOrderRecord): Promise<void> {
    if (idempotencyKey && isStillHere() && !canStillArrive(order)) {
      await closeShownOrder(scope, text(idempotencyKey));
    }
  }

  /** Closes the orders whose state the agent sees in the library. The app no longer asks about them. */
  async function closeSeen(): Promise<void> {
    const orders: readonly AiVideoOrderRecord[] = await library.reload();
    for (const order of orders) {
      if (!isLibraryShown) return;
      if (order.checkedAt || !isVideoOpen(order)) await close(order);
    }
  }

  /**
   * Asks the server once about the order. Returns its new entry in the library. A paid order stays open until the agent sees
   * its outcome, so that the app still asks about it.
   */
  async function refreshAiVideoOrder(shown: AiVideoOrderRecord): Promise<AiVideoOrderRecord> {
    // A reply that came after the studio was left has changed the library, but not the screen.
    const order: AiVideoOrderRecord = (await library.reload()).find(({ id }) => id === shown.id) ?? shown;
    const { orderId, taskId, checkPayload } = order;
    const reply = await API.checkAiVideo({ orderId, taskId, checkPayload });
    const isKnown = describesOrder(reply);
    if (!isKnown && !(await wasNeverPlaced(order, reply))) {
      throw new Error(replyText(reply, "تعذر تحديث حالة الفيديو."));
    }
    const described = isKnown ? withReply(order, reply) : order;
    const isOver = !isKnown || (order.isRefused === true && described.state === "created");
    const updated: AiVideoOrderRecord = isOver
      ? { ...described, state: "failed", status: "failed", wasNeverPlaced: true }
      : described;
    await updateOrder(order, updated);
    if (hasVideoFailed(updated)) await close(updated);
    return updated;
  }

  async function wasNeverPlaced(
    { id, checkedAt, isRefused }: AiVideoOrderRecord,
    refusal: ReplyEnvelope,
  ): Promise<boolean> {
    // The server has described the order in an earlier reply, so it was placed.
    if (checkedAt || leavesOutcomeOpen(refusal)) return false;
    if (isRefused) return true;
    const reply = await API.getAiVideoHistory();
    const { orders } = replyData(reply, ["data"]);
    if (isRefusal(reply) || !Array.isArray(orders) || beingSent.has(scope)) return false;
    const listed = orders.map(asRecord).map((entry) => ({ id: idOf(entry), createdAt: entry.createdAt }));
    return provesNeverPlaced(id, { listed }, await library.reload());
  }

  /**
   * Runs when the library or a tool is opened: checks open orders. For the library, it also lists those of the account's
   * other phones.
   */
  async function bringUpToDate(isForLibrary: boolean): Promise<void> {
    // On a new phone, the stored orders of other phones also show how far back the server's list goes.
    if (isForLibrary || !(await library.reload()).length) await listOthers();
    await inOneFlight("open orders", async () => {
      const orders: readonly AiVideoOrderRecord[] = await library.reload();
      for (const order of orders) {
        if (!isStillHere() || beingSent.has(scope)) return;
        if (isVideoOpen(order)) await refreshAiVideoOrder(order).catch(() => undefined);
      }
    });
    await closeSeen();
  }

  function listOthers(): Promise<void> {
    update({ listing: "loading" });
    return inOneFlight("list", () =>
      takeOthers().then(
        () => update({ listing: "" }),
        () => update({ listing: "failed" }),
      ),
    );
  }

  async function takeOthers(): Promise<void> {
    const listed = await readHistory();
    const stored: readonly AiVideoOrderRecord[] = await library.reload();
    const others = listed.filter((entry) => !stored.some(({ id }) => id === idOf(entry)));
    if (!library.isCurrent()) return;
    if (others.length > 0) {
      await library.rememberMany(others.map((entry) => ({ ...newOrderOf(entry), url: undefined })));
    }
    for (const order of stored.filter(({ wasNeverPlaced }) => wasNeverPlaced)) {
      // The server lists an order that it didn't know before: the request has arrived late.
      const entry = listed.find((other) => idOf(other) === order.id);
      if (entry) await updateOrder(order, withReply(order, entry));
    }
  }

  /** The newest first. */
  async function readHistory(): Promise<Values[]> {
    const reply = await API.getAiVideoHistory();
    if (isRefusal(reply)) throw new Error(HISTORY_FAILED);
    return newestFirst(asList(replyData(reply, ["data"]).orders).map(asRecord)).filter(idOf);
  }

  return {
    persistActiveOrder,
    updateOrder,
    refreshAiVideoOrder,
    bringUpToDate,
    setLibraryShown(isShown: boolean): void {
      isLibraryShown = isShown;
      void closeSeen();
    },
    selectOrder(order: AiVideoOrderRecord): void {
      update({ selectedId: order.id });
      const url = extractVideoUrl(order);
      // The opened video doesn't wait for the other downloads.
      if (url) library.pin({ ...order, url }).catch(() => undefined);
    },
    clearActiveOrder: () => update({ selectedId: "" }),

    checkActiveOrder: (order: AiVideoOrderRecord): Promise<void> =>
      runAlone(
        "checking",
        async () => {
          const updated = await wait.until(refreshAiVideoOrder(order));
          if (!updated) return;
          await close(updated);
          if (extractVideoUrl(updated)) showToast("الفيديو جاهز للمعاينة والتحميل.", "success");
          else if (isVideoRefunded(updated)) {
            showToast("لم يكتمل الفيديو، وأُعيد المبلغ إلى رصيدك.", "warning");
          } else if (updated.wasNeverPlaced) showToast(NEVER_PLACED, "warning");
          else if (hasVideoFailed(updated)) {
            showToast("لم يكتمل الفيديو. يمكنك مراجعة حالة التسوية في السجل.", "warning");
          } else showToast("لم تكتمل النتيجة بعد.");
        },
        "تعذر تحديث حالة الفيديو.",
      ),

    restoreHistory: (): Promise<void> =>
      runAlone(
        "checking",
        async () => {
          const listed = await readHistory();
          const stored = await library.reload();
          // The entry that is written last is listed first.
          for (const entry of listed.reverse()) {
            if (!library.isCurrent()) return;
            const known = stored.find(({ id }) => id === idOf(entry));
            if (!known) {
              await persistActiveOrder(newOrderOf(entry), false, true);
              continue;
            }
            await updateOrder(known, withReply(known, entry), false, true);
          }
          await closeSeen();
        },
        HISTORY_FAILED,
      ),
  };
}

const idOf = ({ orderId, taskId }: Values) => firstText(orderId, taskId);

/** An order of another phone. The server doesn't return the prompt, so the order is named by its time. */
function newOrderOf(entry: Values): AiVideoOrderRecord {
  const moment = serverTime(entry.createdAt);
  const title = moment ? `فيديو ${shortTime(moment)}` : "فيديو";
  return withReply({ id: idOf(entry), title }, entry);
}
