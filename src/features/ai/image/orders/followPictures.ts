/*
 * Keeps image orders and their pictures in step with the server, by giving the shared
 * `followOrders` the rules that are special to images. A reply from a check or from the history
 * passes through `readImageOrder`, which turns it into one order record and its result records.
 * The returned functions are what the studio calls: some look after the library while it is open,
 * others check one order or restore the history. Work that the agent starts goes through
 * `runAlone`, and `wait.until` stands between the request and what follows it.
 */
import { serverTime } from "../../../../lib/dates";
import { firstText, text } from "../../../../lib/text";
import { asRecord, firstPresent, type Values } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { replyData, replyText, type ReplyEnvelope } from "../../../../services/replies";
import { followOrders } from "../../shared/library/followOrders";
import { isUnplaced } from "../../shared/library/placement";
import { NEVER_PLACED } from "../../shared/library/serverLists";
import { wholeMoney } from "../../shared/wholeMoney";
import { ordersUnderWay } from "../../../../frame/ordersUnderWay";
import {
  IMAGE_SERVICE,
  isImageOrder,
  orderKey,
  type AiImageOrderRecord,
  type AiImageResultRecord,
} from "./imageRecords";
import {
  describesImageOrder,
  extractOrderInfo,
  extractResultImages,
  isAiImageOperationPending,
  statusOf,
} from "./imageReplies";
import type { ImageOrdersOwner, ImageOrdersStore } from "./ordersState";

/**
 * The same object goes into the history request and into `followOrders`, so both work with the
 * same limit of 30.
 */
const HISTORY = { limit: 30 };
const NOT_PINNED =
  "النتيجة محفوظة في المكتبة، لكن لم يكتمل تنزيل نسختها. افتحها مع اتصال متاح أو احفظها على الهاتف.";

/** Updates the library with the server's replies about orders. */
export function createPictureFollowing(
  { update, runAlone, wait, showNotice, isStillHere }: ImageOrdersStore,
  { scope, library, onReady }: ImageOrdersOwner,
) {
  const orders = followOrders<AiImageOrderRecord>({
    scope,
    service: IMAGE_SERVICE,
    path: "/api/images/create",
    library,
    isStillHere,
    update,
    ordersAmong: (records) => records.filter(isImageOrder),
    isOpen: ({ pending }) => pending,
    // A listed entry without an order id yields that empty id rather than a key, so `orderKey` is
    // never built from nothing.
    idOf(listed) {
      const { orderId } = extractOrderInfo(listed);
      return orderId && orderKey(orderId);
    },
    read: ({ said, known }) => readImageOrder(said, known),
    failed: { pending: false, status: "failed" },
    checkOrder: ({ orderId, taskId }) => API.checkAiImage({ orderId, taskId }),
    describes: describesImageOrder,
    loadHistory: () => API.getAiImageHistory(HISTORY),
    ordersIn: (history) => replyData(history).orders,
    ...HISTORY,
    historyFailed: "تعذر استعادة المكتبة.",
    // The agent doesn't wait for the pictures of another phone.
    onPinFailed: ({ inputKey }) => inputKey && showNotice(NOT_PINNED),
  });

  // The account may have changed while a reply was awaited, so nothing is opened unless the owner
  // is still here. `onReady` comes first and lets the screen switch tabs.
  function showLibrary(): void {
    if (!isStillHere()) return;
    onReady();
    orders.setLibraryShown(true);
  }

  // Checks one order at the agent's request. The library opens only after the reply has yielded an
  // order that was really placed; the failures before that throw and leave the agent where they
  // were.
  function checkLastOrder(order: AiImageOrderRecord): Promise<void> {
    return runAlone("check", async () => {
      if (!order.orderId) return;
      // An order whose request is still on its way is refused here, before the server is asked
      // about it.
      if (ordersUnderWay(scope, IMAGE_SERVICE).includes(order.orderId)) {
        throw new Error("الطلب قيد الإرسال. انتظر قليلًا.");
      }
      // An empty result ends the check quietly: no error, no notice and no change of tab.
      const checked = await wait.until(orders.check(order));
      if (!checked) return;
      const { reply, order: found } = checked;
      if (!found) throw new Error(replyText(reply, "تعذر فحص الطلب."));
      if (isUnplaced(found)) throw new Error(NEVER_PLACED);
      showLibrary();
      showNotice(noticeOf(reply));
    });
  }

  return {
    store: orders.store,
    reopen: orders.reopen,
    check: orders.check,
    showLibrary,
    leaveLibrary: () => orders.setLibraryShown(false),
    checkLastOrder,
    /** Runs when the library is opened. */
    bringUpToDate(): Promise<void> {
      // Marks the library as shown before the refresh begins; `leaveLibrary` is the counterpart
      // that takes the mark back.
      orders.setLibraryShown(true);
      // The notice may say that the outcome is unknown.
      return orders.bringUpToDate(true, () => update({ notice: "" }));
    },
    restoreHistory: (): Promise<void> =>
      runAlone("restore", async () => void (await wait.until(orders.restoreHistory()))),
  };
}

/**
 * Words the outcome of a check. The flag is accepted in the reply's data or on the envelope, and
 * it comes first because the state shown is then an older, stored one, even if the reply contains
 * pictures.
 */
function noticeOf(reply: ReplyEnvelope): string {
  if (replyData(reply).verificationUnavailable === true || reply.verificationUnavailable === true) {
    return "تعذر إحضار تحقق جديد. المعروض آخر حالة محفوظة.";
  }
  return extractResultImages(reply).length > 0 ? "تم تحديث مكتبة النتائج." : "تم تحديث حالة الطلب.";
}

/** The order as the server describes it, and its pictures. */
function readImageOrder(said: Values, known: AiImageOrderRecord | undefined) {
  // Ids missing from the reply are taken from the known record, so a reply that leaves them out
  // still updates the same order.
  const found = extractOrderInfo(said);
  const orderId = found.orderId || text(known?.orderId);
  const data = replyData(said);
  // The first price present wins, in this order: `price`, `saleYER`, then `pricing.saleYER`.
  const price = firstPresent(data.price, data.saleYER, asRecord(data.pricing).saleYER);
  // Undefined fields keep their stored values.
  const priceText = wholeMoney(price) || undefined;
  // A missing or unreadable time leaves `createdAt` undefined instead of passing an invalid date
  // to `toISOString`, which would throw.
  const moment = serverTime(data.createdAt);
  const createdAt = moment ? new Date(moment).toISOString() : undefined;
  // The position around `...known` decides who wins: `createdAt` stands before it, so a time
  // already known is kept, while the fields after it are replaced by what the reply says.
  const order: AiImageOrderRecord = {
    createdAt,
    ...known,
    id: orderKey(orderId),
    kind: "order",
    orderId,
    taskId: found.taskId || text(known?.taskId),
    checkedAt: Date.now(),
    pending: isAiImageOperationPending(said),
    wasNeverPlaced: false,
    priceText,
    status: statusOf(data) || text(known?.status),
    summary: firstText(data.summary, data.operation) || undefined,
  };
  // The order's id is put in front so that pictures of different orders can't clash: picture "1"
  // of order "A7" becomes "A7:1". The title comes from the known order, and is undefined for an
  // order this phone doesn't know.
  const results = extractResultImages(said).map((image): AiImageResultRecord => ({
    ...image,
    id: `${orderId}:${image.id}`,
    kind: "image",
    orderId,
    createdAt,
    title: known?.title,
    priceText,
  }));
  return { order, results };
}
