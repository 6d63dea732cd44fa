import { createSingleFlight } from "../../../../lib/singleFlight";
import { serverTime } from "../../../../lib/dates";
import { firstText, text } from "../../../../lib/text";
import { asList, firstPresent, asRecord } from "../../../../lib/values";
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
import { wholeMoney } from "../../shared/wholeMoney";
import { isImageOrder, orderKey, type AiImageOrderRecord, type AiImageResultRecord } from "./imageRecords";
import { extractOrderInfo, extractResultImages, isAiImageOperationPending, statusOf } from "./imageReplies";
import { beingSent, type ImageOrdersOwner, type ImageOrdersStore } from "./ordersState";

/** What is known of an order before a reply describes it. */
type KnownOrder = Partial<AiImageOrderRecord> & Pick<AiImageOrderRecord, "orderId">;

const HISTORY = { limit: 30 };
const NOT_PINNED =
  "النتيجة محفوظة في المكتبة، لكن لم يكتمل تنزيل نسختها. افتحها مع اتصال متاح أو احفظها على الهاتف.";

/** Updates the library with the server's replies about orders. */
export function createFollowing(
  { update, runAlone, wait, showNotice, isStillHere }: ImageOrdersStore,
  { scope, library, onReady }: ImageOrdersOwner,
) {
  const inOneFlight = createSingleFlight();
  let isLibraryShown = false;

  async function commit(reply: ReplyEnvelope, known: KnownOrder): Promise<void> {
    const found = extractOrderInfo(reply);
    const orderId = found.orderId || known.orderId;
    const data = replyData(reply);
    const price = firstPresent(data.price, data.saleYER, asRecord(data.pricing).saleYER);
    // Undefined fields keep their stored values.
    const priceText = wholeMoney(price) || undefined;
    const moment = serverTime(data.createdAt);
    const createdAt = moment ? new Date(moment).toISOString() : undefined;
    const order: AiImageOrderRecord = {
      createdAt,
      ...known,
      id: orderKey(orderId),
      kind: "order",
      orderId,
      taskId: found.taskId || text(known.taskId),
      checkedAt: Date.now(),
      pending: isAiImageOperationPending(reply),
      wasNeverPlaced: false,
      priceText,
      status: statusOf(data) || text(known.status),
      summary: firstText(data.summary, data.operation) || undefined,
    };
    const images = extractResultImages(reply).map((image): AiImageResultRecord => ({
      ...image,
      id: `${orderId}:${image.id}`,
      kind: "image",
      orderId,
      createdAt,
      title: known.title,
      priceText,
    }));
    await library.rememberMany([order, ...images]);
    // The server has given the order another id. The entry with the old one would stay pending forever.
    if (orderId !== known.orderId) await library.remove(orderKey(known.orderId));
    // Only for this phone's orders: the user doesn't wait for the pictures of another phone.
    const showFailure = () => known.inputKey && showNotice(NOT_PINNED);
    for (const image of images) library.pinInTurn(image).catch(showFailure);
  }

  /** Closes the orders whose state the agent sees in the library. The app no longer asks about them. */
  async function closeSeen(): Promise<void> {
    for (const order of (await library.reload()).filter(isImageOrder)) {
      if (!isLibraryShown || !isStillHere()) return;
      const { sentOrder, pending, checkedAt } = order;
      const isKnown = !pending || checkedAt !== undefined;
      if (sentOrder && isKnown && !canStillArrive(order)) await closeShownOrder(scope, sentOrder.id);
    }
  }

  async function take(reply: ReplyEnvelope, known: KnownOrder): Promise<void> {
    // The order was refunded or charged since. The log must load again, even if the library can't store the reply.
    if (known.wasNeverPlaced || (known.pending && !isAiImageOperationPending(reply))) {
      notifyMovedMoney("/api/images/create", known.orderId);
    }
    await commit(reply, known);
  }

  /** Stores what the server says about the order. Returns its reply. */
  async function ask(order: AiImageOrderRecord): Promise<ReplyEnvelope> {
    const reply = await API.checkAiImage({ orderId: order.orderId, taskId: order.taskId });
    if (describesOrder(reply)) {
      await take(reply, order);
    } else if (!leavesOutcomeOpen(reply) && (await wasNeverPlaced(order))) {
      await library.remember({ ...order, pending: false, status: "failed", wasNeverPlaced: true });
      return { ...reply, error: NEVER_PLACED };
    }
    return reply;
  }

  /** Runs when the library is opened: lists the orders of the account's other phones, and checks open orders. */
  async function bringUpToDate(): Promise<void> {
    isLibraryShown = true;
    await closeSeen();
    await listOthers();
    await inOneFlight("open orders", async () => {
      for (const order of (await library.reload()).filter(isImageOrder)) {
        if (!isStillHere()) return;
        if (order.pending && !beingSent.has(order.orderId)) await askForLibrary(order).catch(() => undefined);
      }
    });
    await closeSeen();
  }

  async function askForLibrary(order: AiImageOrderRecord): Promise<void> {
    // The notice may say that the outcome is unknown.
    if (describesOrder(await ask(order))) update({ notice: "" });
  }

  function listOthers(): Promise<void> {
    update({ listing: "loading" });
    return inOneFlight("list", () =>
      // Includes orders that the server didn't know, as their requests may have arrived since.
      takeHistory((known) => !known || known.wasNeverPlaced === true).then(
        () => update({ listing: "" }),
        () => update({ listing: "failed" }),
      ),
    );
  }

  function showLibrary(): void {
    if (!isStillHere()) return;
    isLibraryShown = true;
    onReady();
    void closeSeen();
  }

  async function wasNeverPlaced(order: AiImageOrderRecord): Promise<boolean> {
    const { id, orderId, checkedAt, isRefused } = order;
    // The server has described the order in an earlier reply, so it was placed.
    if (checkedAt) return false;
    if (isRefused) return true;
    const reply = await API.getAiImageHistory(HISTORY);
    const { orders } = replyData(reply);
    if (isRefusal(reply) || !Array.isArray(orders) || beingSent.has(orderId)) return false;
    const listed = orders.map(asRecord).map((entry) => ({
      id: orderKey(extractOrderInfo(entry).orderId),
      createdAt: entry.createdAt,
    }));
    return provesNeverPlaced(id, { listed, ...HISTORY }, await library.reload());
  }

  function checkLastOrder(order: AiImageOrderRecord): Promise<void> {
    return runAlone("check", async () => {
      if (!order.orderId) return;
      if (beingSent.has(order.orderId)) throw new Error("الطلب قيد الإرسال. انتظر قليلًا.");
      const reply = await wait.until(ask(order));
      if (!reply) return;
      if (!describesOrder(reply)) throw new Error(replyText(reply, "تعذر فحص الطلب."));
      showLibrary();
      if (replyData(reply).verificationUnavailable === true || reply.verificationUnavailable === true) {
        showNotice("تعذر إحضار تحقق جديد. المعروض آخر حالة محفوظة.");
      } else {
        const hasImages = extractResultImages(reply).length > 0;
        showNotice(hasImages ? "تم تحديث مكتبة النتائج." : "تم تحديث حالة الطلب.");
      }
    });
  }

  const restoreHistory = (): Promise<void> =>
    runAlone("restore", async () => {
      await wait.until(takeHistory(() => true));
      await closeSeen();
    });

  async function takeHistory(isWanted: (known?: AiImageOrderRecord) => boolean): Promise<void> {
    const reply = await API.getAiImageHistory(HISTORY);
    if (isRefusal(reply)) throw new Error("تعذر استعادة المكتبة.");
    // The entry that is written last is listed first.
    for (const entry of newestFirst(asList(replyData(reply).orders).map(asRecord)).reverse()) {
      if (!library.isCurrent()) return;
      const { orderId } = extractOrderInfo(entry);
      const stored = (await library.reload()).filter(isImageOrder);
      const known = stored.find((order) => order.orderId === orderId);
      if (orderId && isWanted(known)) await take(entry, { ...known, orderId });
    }
  }

  return {
    commit,
    ask,
    bringUpToDate,
    showLibrary,
    leaveLibrary: () => void (isLibraryShown = false),
    checkLastOrder,
    restoreHistory,
  };
}
