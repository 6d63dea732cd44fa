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
  withServerWords,
  type AiVideoOrderRecord,
} from "./videoRecords";

const HISTORY_FAILED = "تعذر استعادة السجل.";

/** Keeps the account's orders as the server tells of them. */
export function createFollowing(
  { snapshot, update, capture, showToast, runAlone }: VideoOrdersStore,
  { scope, library }: VideoOrdersOwner,
) {
  const isStillHere = capture();
  const inOneFlight = createSingleFlight();

  /**
   * Stores the order and, unless told otherwise, makes it the one to follow. Its video is fetched once there is one; that
   * of another phone, which has its own copy, only when it is wanted, as by whoever has its card open.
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

  /** Takes over what the server said; a change of state may have moved money, whether or not it can be stored. */
  async function learn(
    known: AiVideoOrderRecord,
    told: AiVideoOrderRecord,
    select = false,
    isWanted?: boolean,
  ): Promise<void> {
    const newId = idOf(told);
    if (normalizeVideoState(known) !== normalizeVideoState(told)) {
      notifyMovedMoney("/api/video/create", newId);
    }
    await persistActiveOrder(told, select, isWanted);
    // The server gave it a name of its own: under the old one it would be waited for in vain.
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

  /**
   * Asks the server once about the order. Returns its new entry in the library. A paid order that the agent doesn't see now
   * stays open, so that the app still asks about it.
   */
  async function refreshAiVideoOrder(shown: AiVideoOrderRecord, isSeen = true): Promise<AiVideoOrderRecord> {
    // A reply that came after the studio was left has changed the library, but not the screen.
    const order: AiVideoOrderRecord = (await library.reload()).find(({ id }) => id === shown.id) ?? shown;
    const { orderId, taskId, checkPayload } = order;
    const reply = await API.checkAiVideo({ orderId, taskId, checkPayload });
    const isKnown = describesOrder(reply);
    if (!isKnown && !(await wasNeverPlaced(order, reply))) {
      throw new Error(replyText(reply, "تعذر تحديث حالة الفيديو."));
    }
    const described = isKnown ? withServerWords(order, reply) : order;
    const isOver = !isKnown || (order.isRefused === true && described.state === "created");
    const updated: AiVideoOrderRecord = isOver
      ? { ...described, state: "failed", status: "failed", wasNeverPlaced: true }
      : described;
    await learn(order, updated);
    if (isSeen || hasVideoFailed(updated)) await close(updated);
    return updated;
  }

  async function wasNeverPlaced(
    { id, checkedAt, isRefused }: AiVideoOrderRecord,
    refusal: ReplyEnvelope,
  ): Promise<boolean> {
    // The server has told of it before.
    if (checkedAt || leavesOutcomeOpen(refusal)) return false;
    if (isRefused) return true;
    const reply = await API.getAiVideoHistory();
    const { orders } = replyData(reply, ["data"]);
    if (isRefusal(reply) || !Array.isArray(orders) || beingSent.has(scope)) return false;
    const listed = orders.map(asRecord).map((entry) => ({ id: idOf(entry), createdAt: entry.createdAt }));
    return provesNeverPlaced(id, { listed }, await library.reload());
  }

  /**
   * For who opens the library, which shows every order, or a tool: what was being made when the studio was left may have
   * ended by now, and the account's other phones may have ordered.
   */
  async function bringUpToDate(isSeen: boolean): Promise<void> {
    // On a new phone they also tell how far back the server's list goes.
    if (isSeen || !(await library.reload()).length) await listOthers();
    await inOneFlight(`open orders ${isSeen}`, async () => {
      const orders: readonly AiVideoOrderRecord[] = await library.reload();
      for (const order of orders) {
        if (!isStillHere() || beingSent.has(scope)) return;
        if (isVideoOpen(order)) await refreshAiVideoOrder(order, isSeen).catch(() => undefined);
        else if (isSeen) await close(order);
      }
    });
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
      await library.rememberMany(others.map((entry) => ({ ...firstTold(entry), url: undefined })));
    }
    for (const order of stored.filter(({ wasNeverPlaced }) => wasNeverPlaced)) {
      // Its request has arrived after all.
      const entry = listed.find((other) => idOf(other) === order.id);
      if (entry) await learn(order, withServerWords(order, entry));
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
    learn,
    refreshAiVideoOrder,
    bringUpToDate,
    selectOrder(order: AiVideoOrderRecord): void {
      update({ selectedId: order.id });
      const url = extractVideoUrl(order);
      // Its video doesn't wait for its turn among the others.
      if (url) library.pin({ ...order, url }).catch(() => undefined);
    },
    clearActiveOrder: () => update({ selectedId: "" }),

    checkActiveOrder: (order: AiVideoOrderRecord): Promise<void> =>
      runAlone(
        "checking",
        async () => {
          const updated = await refreshAiVideoOrder(order);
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
          // What is written last comes first.
          for (const entry of listed.reverse()) {
            if (!library.isCurrent()) return;
            const known = stored.find(({ id }) => id === idOf(entry));
            if (!known) {
              await persistActiveOrder(firstTold(entry), false, true);
              continue;
            }
            await learn(known, withServerWords(known, entry), false, true);
            await close(known);
          }
        },
        HISTORY_FAILED,
      ),
  };
}

const idOf = ({ orderId, taskId }: Values) => firstText(orderId, taskId);

/** An order that the phone didn't know. The server doesn't name the words that a film was ordered with: its time does. */
function firstTold(entry: Values): AiVideoOrderRecord {
  const moment = serverTime(entry.createdAt);
  const title = moment ? `فيديو ${shortTime(moment)}` : "فيديو";
  return withServerWords({ id: idOf(entry), title }, entry);
}
