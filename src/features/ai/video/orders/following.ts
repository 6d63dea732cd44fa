import { shortTime } from "../../../../frame/newestInLog";
import { serverTime } from "../../../../lib/dates";
import { createSingleFlight } from "../../../../lib/singleFlight";
import { firstText } from "../../../../lib/text";
import { asList, asRecord, type Values } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { notifyMovedMoney } from "../../../../services/operations/mutations";
import { openPaidAttempt, settleShownAttempt } from "../../../../services/paidAttempts";
import {
  hasFailed,
  leavesOutcomeOpen,
  replyData,
  replyText,
  type ReplyEnvelope,
} from "../../../../services/replies";
import { newestFirst, provesNeverPlaced } from "../../shared/library/serverLists";
import { isBeingSent, type VideoOrdersOwner, type VideoOrdersStore } from "./ordersState";
import {
  extractVideoUrl,
  hasVideoFailed,
  isVideoOpen,
  isVideoRefunded,
  normalizeVideoState,
  withServerWords,
  type AiVideoOrderRecord,
} from "./videoRecords";

const HISTORY_FAILED = "تعذر استعادة السجل.";

/** Keeps the account's orders as the server tells of them. */
export function createFollowing(
  { update, capture, showToast, runAlone }: VideoOrdersStore,
  { scope, library }: VideoOrdersOwner,
) {
  const isStillHere = capture();
  const inOneFlight = createSingleFlight();

  /** Stores the order, fetches its video once there is one and, unless told otherwise, makes it the one to follow. */
  async function persistActiveOrder(order: AiVideoOrderRecord, select = true): Promise<void> {
    const id = idOf(order);
    if (!id) return;
    const record = { ...order, id, url: extractVideoUrl(order) || undefined };
    await library.remember(record);
    if (select && library.isCurrent()) update({ selectedId: id });
    if (record.url) library.pinInTurn(record).catch(() => undefined);
  }

  /** Takes over what the server said; a change of state may have moved money, whether or not it can be stored. */
  async function learn(known: AiVideoOrderRecord, told: AiVideoOrderRecord, select = false): Promise<void> {
    const newId = idOf(told);
    if (normalizeVideoState(known) !== normalizeVideoState(told)) {
      notifyMovedMoney("/api/video/create", newId);
    }
    await persistActiveOrder(told, select);
    // The server gave it a name of its own: under the old one it would be waited for in vain.
    if (known.id && known.id !== newId) await library.remove(known.id);
  }

  /** The person sees what the server has told, so that the next like order is a new one. */
  async function settle({ id, sameOrder }: AiVideoOrderRecord): Promise<void> {
    const open = sameOrder ? await openPaidAttempt(scope, sameOrder).catch(() => null) : null;
    if (open?.quote === id && isStillHere()) await settleShownAttempt(scope, sameOrder, open.id);
  }

  /**
   * Asks the server once how the order stands, and gives it as it is stored from now on. Where nobody sees that, a paid
   * order stays one that the next like order asks about.
   */
  async function refreshAiVideoOrder(shown: AiVideoOrderRecord, isSeen = true): Promise<AiVideoOrderRecord> {
    // An answer that came after the studio was left knows more of it than the screen.
    const order: AiVideoOrderRecord = (await library.reload()).find(({ id }) => id === shown.id) ?? shown;
    const { orderId, taskId, checkPayload } = order;
    const reply = await API.checkAiVideo({ orderId, taskId, checkPayload });
    if (hasFailed(reply) && !(await wasNeverPlaced(order, reply))) {
      throw new Error(replyText(reply, "تعذر تحديث حالة الفيديو."));
    }
    const told = hasFailed(reply) ? order : withServerWords(order, reply);
    const isOver = hasFailed(reply) || (order.isRefused === true && told.state === "created");
    const updated: AiVideoOrderRecord = isOver ? { ...told, state: "failed", status: "failed" } : told;
    await learn(order, updated);
    if (isSeen || hasVideoFailed(updated)) await settle(order);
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
    if (hasFailed(reply) || !Array.isArray(orders) || isBeingSent(scope)) return false;
    return provesNeverPlaced(id, { listed: orders.map(asRecord).map(idOf) }, await library.reload());
  }

  /**
   * For who opens the library, which shows every order, or a tool: what was being made when the studio was left may have
   * ended by now.
   */
  const askAboutOpenOrders = (isSeen: boolean): Promise<void> =>
    inOneFlight("open orders", async () => {
      const orders: readonly AiVideoOrderRecord[] = await library.reload();
      for (const order of orders.filter(isVideoOpen)) {
        if (!isStillHere() || isBeingSent(scope)) return;
        await refreshAiVideoOrder(order, isSeen).catch(() => undefined);
      }
    });

  return {
    persistActiveOrder,
    learn,
    refreshAiVideoOrder,
    askAboutOpenOrders,
    selectOrder: ({ id }: AiVideoOrderRecord) => update({ selectedId: id }),
    clearActiveOrder: () => update({ selectedId: "" }),

    checkActiveOrder: (order: AiVideoOrderRecord): Promise<void> =>
      runAlone(
        "checking",
        async () => {
          const updated = await refreshAiVideoOrder(order);
          if (extractVideoUrl(updated)) showToast("الفيديو جاهز للمعاينة والتحميل.", "success");
          else if (isVideoRefunded(updated)) {
            showToast("لم يكتمل الفيديو، وأُعيد المبلغ إلى رصيدك.", "warning");
          } else if (hasVideoFailed(updated)) {
            showToast("لم يكتمل الفيديو. يمكنك مراجعة حالة التسوية في السجل.", "warning");
          } else showToast("لم تكتمل النتيجة بعد.");
        },
        "تعذر تحديث حالة الفيديو.",
      ),

    restoreHistory: (): Promise<void> =>
      runAlone(
        "checking",
        async () => {
          const reply = await API.getAiVideoHistory();
          if (hasFailed(reply)) throw new Error(HISTORY_FAILED);
          const stored = await library.reload();
          const listed = asList(replyData(reply, ["data"]).orders).map(asRecord);
          // What is written last comes first.
          for (const entry of newestFirst(listed).reverse()) {
            if (!library.isCurrent()) return;
            const id = idOf(entry);
            const known = stored.find((order) => order.id === id);
            const told = withServerWords(known ?? { id, title: titleByTime(entry) }, entry);
            if (!known) {
              await persistActiveOrder(told, false);
              continue;
            }
            await learn(known, told);
            await settle(known);
          }
        },
        HISTORY_FAILED,
      ),
  };
}

const idOf = ({ orderId, taskId }: Values) => firstText(orderId, taskId);

/** The server doesn't name the words that a film was ordered with. */
function titleByTime({ createdAt }: Values): string {
  const moment = serverTime(createdAt);
  return moment ? `فيديو ${shortTime(moment)}` : "فيديو";
}
