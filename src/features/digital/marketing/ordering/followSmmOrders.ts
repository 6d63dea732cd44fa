/*
 * Asks the server about orders that are already placed, and sends requests to stop or refill them.
 * Each action goes through a question, then the request, then one shared step that puts the
 * returned order into the sheet's store and shows the outcome. The store's `busy` field tells
 * which task is running and keeps a second action from starting. Because answers can arrive late,
 * every request takes a check beforehand and drops its answer if the screen has been left or, for
 * a status, if an action was answered meanwhile.
 */
import { bidiName } from "../../../../lib/display";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { text } from "../../../../lib/text";
import { showAlert, type AlertButton } from "../../../../platform/alert";
import { API } from "../../../../services/api";
import { notifyMovedMoney } from "../../../../services/operations/mutations";
import {
  isDone,
  leavesOutcomeOpen,
  refusalReason,
  replyText,
  type ReplyEnvelope,
} from "../../../../services/replies";
import { acceptedText, isAccepted } from "../../acceptedRequest";
import { formatSmmDate, formatSmmNumber } from "../formats";
import { getSmmProgress, hasNewRefund, readSmmOrder, type SmmOrder } from "../order";
import { pageText, statusLabel } from "../orderTexts";
import { isActing, type SheetStore } from "./sheetState";

/** The service and the page, by which the agent recognises the order. */
const nameOf = (order: SmmOrder) =>
  [text(order.serviceName), bidiName(pageText(order))].filter(Boolean).join("\n");

/** Adds the order to the reply if the server has only said that it accepts the request. */
async function withOrder(reply: ReplyEnvelope, { id }: SmmOrder): Promise<ReplyEnvelope> {
  // A reply that already carries a readable order, or that isn't an acceptance, needs no second
  // request.
  if (readSmmOrder(reply.order) || !isAccepted(reply)) return reply;
  const { order } = await API.getSmmOrderStatus(id);
  return { ...reply, order };
}

/** Refreshes, stops and refills placed orders. */
export function createSmmFollowing(sheet: SheetStore) {
  const { snapshot, update, capture, release, takeOrder } = sheet;
  /** A status that was requested before an order was stopped or refilled is out of date when it arrives. */
  const states = createLatestOnly();
  // Kept apart from `states`, so that the messages of failed refreshes can be silenced while a
  // newer copy that still arrives is accepted.
  const refreshes = createLatestOnly();

  /** Resolves to the newer copy of the order; to null if there is none. */
  async function refreshOrder(order: SmmOrder, { quiet = false } = {}): Promise<SmmOrder | null> {
    // The checks are taken before the request is sent; taken afterwards, they couldn't tell what
    // had changed while it ran.
    const isStillHere = capture();
    const isNewest = states.join();
    const isAwaited = refreshes.join();
    const task = `refresh:${order.id}`;
    // A quiet refresh never touches `busy`, and a visible one doesn't take it over from a running
    // task. The release names its own task, as `busy` may belong to another one by then.
    if (!quiet && !snapshot().busy) update({ busy: task });
    const reply = await API.getSmmOrderStatus(order.id).finally(() => quiet || release(task));
    if (!isStillHere() || !isNewest()) return null;

    // A successful reply without a readable order counts as a failed refresh.
    const newer = isDone(reply) ? readSmmOrder(reply.order) : null;
    if (!newer) {
      if (!quiet && isAwaited()) showAlert("تعذر التحديث", replyText(reply, "تعذر تحديث الطلب."));
      return null;
    }
    takeOrder(newer);
    // Compares with the copy that the caller passed in. If that one had a refund of 20 and the new
    // one has 50, money has moved; 50 against 50 reports nothing.
    if (hasNewRefund(newer, order)) notifyMovedMoney("/api/smm/order", newer.id);
    return newer;
  }

  /** Call it when the agent opens something else: failed refreshes then show no message. */
  function silenceRefreshes(): void {
    refreshes.start();
    // Clears the mark of a refresh, but leaves that of a running action, which must go on blocking
    // other actions.
    if (!isActing(snapshot().busy)) update({ busy: "" });
  }

  /** Sends an action on an order to the server; `answer` shows its reply. */
  async function act(
    task: string,
    order: SmmOrder,
    send: () => Promise<ReplyEnvelope>,
    answer: (reply: ReplyEnvelope, show: (title: string, message: string) => void) => void,
  ): Promise<void> {
    // Names the order, as another one may be shown by then.
    const show = (title: string, message: string) => showAlert(title, `${nameOf(order)}\n\n${message}`);
    // Taken before sending. The check concerns the screen and not the sheet, so the outcome is
    // still shown if only the sheet was closed.
    const isStillHere = capture();
    update({ busy: task });
    const reply = await send()
      .then((sent) => withOrder(sent, order))
      .finally(() => release(task));
    // Outdates each status requested before this point, even if the screen has been left. It must
    // come before the refresh below, which would otherwise be outdated too.
    states.start();
    if (!isStillHere()) return;
    const newer = readSmmOrder(reply.order);
    if (newer) takeOrder(newer);
    // An order in the reply settles the matter, whatever else the reply says. Without one, an
    // unclear reply must not be shown as a refusal, since the server may have carried out the
    // request.
    if (!newer && leavesOutcomeOpen(reply)) {
      const reason = refusalReason(reply) || "لم يصل رد مكتمل من الخادم.";
      show("لم يتأكد الرد", `${reason}\nتحقق من حالة الطلب قبل إعادة المحاولة.`);
      // Quiet, because the agent has already been told to check the status; a second message about
      // a failed look-up would add nothing.
      await refreshOrder(order, { quiet: true });
    } else answer(reply, show);
  }

  /** Does nothing if the screen was left before the answer. */
  function ask(title: string, question: string, yes: AlertButton, action: () => Promise<void>): void {
    // Taken when the question appears, so a confirmation given after the screen was left sends
    // nothing.
    const isStillHere = capture();
    showAlert(title, question, [
      { text: "رجوع", style: "cancel" },
      { ...yes, onPress: () => isStillHere() && void action() },
    ]);
  }

  function cancel(order: SmmOrder): void {
    // A refresh that is running doesn't block the question; another action does.
    if (order.canCancel !== true || isActing(snapshot().busy)) return;
    const { delivered, quantity } = getSmmProgress(order);
    // Decides between stopping the rest and cancelling the whole. With a quantity of 1000 and 300
    // remaining, 700 are delivered, so the rest is stopped. With 1000 remaining, delivered is 0
    // and the order is cancelled, unless the server names the mode itself. An unknown count is
    // treated as 0.
    const isStopping = order.cancelMode === "stop_remaining" || (delivered ?? 0) > 0;
    const label = text(order.cancelActionLabel) || (isStopping ? "إيقاف المتبقي" : "إلغاء الطلب");
    const effect = isStopping
      ? `تم تنفيذ ${formatSmmNumber(delivered)} من ${formatSmmNumber(quantity)}. سيتم طلب إيقاف المتبقي فقط، وما تم تنفيذه يبقى محسوبًا. الاسترجاع يكون للجزء غير المنفذ بعد تحقق المزود.`
      : "سيتم تحديث حالة الطلب من المزود أولًا. إذا كان قد اكتمل فلن يسمح النظام بالإلغاء أو الاسترجاع.";
    const condition =
      "إذا لم يرسل المزود بيانات كافية عن المنفذ والمتبقي فلن يحدث استرجاع أعمى وسيبقى الطلب قيد المراجعة.";
    // A completed stop needs no message, because the updated order is put into the store. A
    // request that was only accepted is acknowledged with the order's present status, if that
    // could be loaded.
    const send = () =>
      act(
        `cancel:${order.id}`,
        order,
        () => API.cancelSmmOrder(order.id),
        (reply, show) => {
          if (isDone(reply)) return;
          if (!isAccepted(reply)) {
            show("تعذر التنفيذ", replyText(reply, `${label} غير متاح لهذا الطلب.`));
            return;
          }
          const newer = readSmmOrder(reply.order);
          const title = isStopping ? "تم استلام طلب الإيقاف" : "تم استلام طلب الإلغاء";
          show(title, acceptedText(reply, newer ? statusLabel(newer) : ""));
        },
      );
    ask(
      label,
      [nameOf(order), effect, condition].join("\n\n"),
      { text: `تأكيد ${label}`, style: "destructive" },
      send,
    );
  }

  function refill(order: SmmOrder): void {
    if (order.canRefill !== true || isActing(snapshot().busy)) return;
    // The terms are read from the copy at hand and not asked from the server. The expiry line is
    // left out if the order has none.
    const terms = [
      `الضمان: ${formatSmmNumber(order.refillWarrantyDays)} يوم`,
      ...(order.refillEligibleUntil ? [`ينتهي: ${formatSmmDate(order.refillEligibleUntil)}`] : []),
      `المحاولات السابقة: ${formatSmmNumber(order.refillAttempts)}`,
      "",
      "كل محاولة تسجل مستقلًا ويمكن إعادة المحاولة داخل الضمان بعد فترة الانتظار إذا ظل المزود يدعمها.",
    ];
    // Unlike a completed stop, each outcome gets a message. A reply that is accepted but pending,
    // or not yet done, is reported as still being checked, so { pending: true } alone doesn't read
    // as a refill that was sent.
    const send = () =>
      act(
        `refill:${order.id}`,
        order,
        () => API.refillSmmOrder(order.id),
        (reply, show) => {
          if (!isAccepted(reply)) {
            show("غير متاح", replyText(reply, "إعادة التعبئة غير متاحة لهذا الطلب."));
          } else if (reply.pending || !isDone(reply)) {
            show("تم الطلب", "تم تسجيل المحاولة وهي قيد التحقق لدى المزود.");
          } else {
            show("تم الطلب", "تم إرسال محاولة إعادة التعبئة وتسجيلها.");
          }
        },
      );
    ask("إعادة التعبئة", terms.join("\n"), { text: "تأكيد إعادة التعبئة" }, send);
  }

  return { refreshOrder, silenceRefreshes, cancel, refill };
}
