import { mayPay } from "../../../../frame/mayPay";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { forgetPaidAttempt, paidAttempt } from "../../../../services/paidAttempts";
import { isDone, isUncertain, replyText, type ReplyEnvelope } from "../../../../services/replies";
import { tellResumedOrder } from "../../tellResumedOrder";
import type { SmmService } from "../catalog";
import { isSameOrder, readSmmOrder, type SmmOrder } from "../order";
import { findInputProblem, quantityFieldText, readQuote, type SmmQuote } from "./quote";
import { createSmmRequestId } from "./requestId";
import { EMPTY_FORM, type SheetOwner, type SheetStore } from "./sheetState";

export const UNCONFIRMED = {
  title: "لم يتأكد الرد",
  message: "يمكنك إعادة التأكيد من نفس الشاشة؛ معرف الطلب ثابت لمنع التكرار.",
};

/** Takes an order from the form over its price to the order that was placed. */
export function createPlacing(sheet: SheetStore, { scope, feed, syncUserInfo }: SheetOwner) {
  const { snapshot, update, capture, release } = sheet;
  const quotes = createLatestOnly();

  function chooseService(service: SmmService): void {
    const isOther = text(snapshot().service?.id) !== text(service.id);
    if (isOther) quotes.start();
    update({ ...(isOther && EMPTY_FORM), service, order: null, isOpen: true, busy: "" });
  }

  /** A price holds for what it was asked for, so every change drops it, also the one on its way. */
  function edit(change: { link: string } | { quantity: string }): void {
    quotes.start();
    update({ ...change, quote: null, isUnconfirmed: false });
  }

  async function prepareQuote(): Promise<void> {
    const { service, link, quantity, busy } = snapshot();
    if (!service || busy) return;
    const problem = findInputProblem(service, link, quantity);
    if (problem) {
      showAlert(problem.title, problem.message);
      return;
    }
    dismissKeyboard();
    const isNewest = quotes.start();
    const isStillHere = capture();
    update({ busy: "quote" });
    const reply = await API.createSmmQuote({
      serviceId: service.id,
      link: link.trim(),
      quantity: Number(quantity),
    });
    release("quote");
    if (!isStillHere() || !isNewest()) return;
    const quote = isDone(reply) ? readQuote(reply) : null;
    if (quote) update({ quote, isUnconfirmed: false });
    else showAlert("تعذر تجهيز الطلب", replyText(reply, "تعذر حساب السعر."));
  }

  async function execute(): Promise<void> {
    const { service, link, quote, busy } = snapshot();
    if (!service || !quote || busy) return;
    update({ busy: "execute" });
    await order(service, link.trim(), quote).finally(() => release("execute"));
  }

  async function order(service: SmmService, link: string, quote: SmmQuote): Promise<void> {
    const isStillHere = capture();
    const sameOrder = ["smm", service.id, link, quote.quantity];
    if (!snapshot().isUnconfirmed && !(await mayPay(scope, sameOrder))) return;
    if (!isStillHere()) return;

    const known = feed.knownOrders();
    const { reply, markSeen } = await paidAttempt(
      scope,
      sameOrder,
      (requestId) => API.createSmmOrder({ quoteId: quote.quoteId, requestId }),
      { newRequestId: async () => createSmmRequestId() },
    );
    const answered = readSmmOrder(reply.order);
    const isOpen = !answered && (isUncertain(reply) || isDone(reply));
    const placed = answered ?? (isOpen && known ? await findPlaced(known, link, quote) : null);
    if (placed) feed.upsert(placed);
    if (!isStillHere()) {
      void syncUserInfo(true);
      return;
    }
    if (placed) update({ ...EMPTY_FORM, order: placed });
    // A clear refusal of the same order also answers the try before it.
    else update({ isUnconfirmed: isOpen });
    tellOutcome(reply, placed !== null, isOpen);
    if (placed) await forgetPaidAttempt(scope, sameOrder);
    else if (!isOpen) await markSeen();
  }

  function tellOutcome(reply: ReplyEnvelope, isPlaced: boolean, isOpen: boolean): void {
    const refreshUser = () => void syncUserInfo(true);
    if (isOpen && !isPlaced) {
      // The order may have been paid. Not before the agent has read this: a rejected session ends in the sign-in.
      showAlert(UNCONFIRMED.title, UNCONFIRMED.message, [{ text: "حسنًا", onPress: refreshUser }]);
      return;
    }
    refreshUser();
    if (!isOpen && !isDone(reply)) {
      const title = reply.refunded ? "تم الاسترجاع" : "تعذر التنفيذ";
      showAlert(title, replyText(reply, "تعذر تنفيذ الطلب."));
    } else if (reply.resumedAttempt) {
      tellResumedOrder();
    }
  }

  /** After a lost reply: the order that is listed now and was not before. */
  async function findPlaced(
    known: readonly SmmOrder[],
    link: string,
    quote: SmmQuote,
  ): Promise<SmmOrder | null> {
    const page = await feed.refresh({ quiet: true }).catch(() => null);
    const isMeant = (order: SmmOrder) =>
      text(order.link) === link &&
      Number(order.quantity) === quote.quantity &&
      text(order.serviceName) === quote.serviceName &&
      !known.some((earlier) => isSameOrder(earlier, order));
    return page?.items.find(isMeant) ?? null;
  }

  return {
    chooseService,
    editLink: (link: string) => edit({ link }),
    editQuantity: (entered: string) => edit({ quantity: quantityFieldText(entered) }),
    dropQuote: () => update({ quote: null, isUnconfirmed: false }),
    prepareQuote,
    execute,
  };
}
