import { askInAlert } from "../../../frame/askInAlert";
import { askWhichOrder } from "../../../frame/askWhichOrder";
import { payOnce, type Payment } from "../../../frame/payOnce";
import { firstText, text } from "../../../lib/text";
import { asList } from "../../../lib/values";
import { API } from "../../../services/api";
import { openPaidAttempt, openPaidOrders } from "../../../services/paidAttempts";
import { isUncertain, type ReplyEnvelope } from "../../../services/replies";
import { stableStringify } from "../../../services/requests/canonicalJson";
import { absorbTelecomPolicyResponse } from "../../../services/telecom/policy";
import { getPackageAlternativeFromResponse } from "./alternative";
import { sanitizeUserMessage } from "./messages";
import { isDuplicateWarning, isPendingResponse, priceGuardResponse, type TelecomOrderReply } from "./reply";
import type { TelecomOrderRequest } from "./request";

type PaidRequest = Pick<TelecomOrderRequest, "phone" | "amount" | "rechargeMode" | "offerId"> & {
  /** False: the server may ask whether the order is meant, and the answer is sent as true. */
  force_recharge?: boolean;
};

/** What a person would call the same order, from whichever screen and in whichever way it is paid or activated. */
export function orderIdentity({ phone, amount, rechargeMode, offerId }: PaidRequest): unknown {
  // The log writes a package's code in capitals, whatever the catalogue does.
  return offerId ? ["package", phone, offerId.toUpperCase()] : ["recharge", phone, rechargeMode, amount];
}

const isAboutOrder = (reply: TelecomOrderReply) =>
  priceGuardResponse(reply) ||
  isDuplicateWarning(reply) ||
  getPackageAlternativeFromResponse(reply, null, "") !== null;

interface TelecomPayment extends Pick<Payment, "scope" | "price" | "isRetry" | "prepare" | "tell"> {
  request: PaidRequest;
  isWanted: () => boolean;
}

/** Pays for a recharge or a package, from whichever sheet. */
export async function payTelecomOrder(payment: TelecomPayment): Promise<ReplyEnvelope | null> {
  const earlier = await findRechargeInAnotherMode(payment).catch(() => null);
  if (!earlier) return pay(payment);
  const choice = await askWhichOrder(payment.scope, earlier.attempt, payment.request.phone);
  if (choice === "cancel" || !payment.isWanted()) return null;
  if (choice === "new") return pay(payment);
  return pay({
    ...payment,
    isRetry: true,
    request: { ...payment.request, rechargeMode: earlier.rechargeMode },
  });
}

/** The agent chooses the mode each time, but what the customer asks for is the amount. */
async function findRechargeInAnotherMode({ scope, request }: TelecomPayment) {
  if (request.offerId || (await openPaidAttempt(scope, orderIdentity(request)))) return null;
  for (const order of await openPaidOrders(scope)) {
    const rechargeMode = text(asList(order)[2]);
    const isSame = stableStringify(order) === stableStringify(orderIdentity({ ...request, rechargeMode }));
    const attempt = isSame && rechargeMode !== request.rechargeMode && (await openPaidAttempt(scope, order));
    if (attempt) return { attempt, rechargeMode };
  }
  return null;
}

async function pay(payment: TelecomPayment): Promise<ReplyEnvelope | null> {
  const { request, isWanted, tell } = payment;
  let isMeantAnew = false;
  const reply = await payOnce({
    ...payment,
    order: orderIdentity(request),
    target: request.phone,
    isPending: isPendingResponse,
    isAboutOrder,
    send: ({ id }) => send({ ...request, client_trx_id: id }),
    tell: async (answer) => {
      if (request.force_recharge !== false || !isQuestion(answer)) return tell(answer);
      isMeantAnew = isWanted() && (await askWhetherMeant(answer));
      return isWanted();
    },
  });
  if (!isMeantAnew || !isWanted()) return reply;
  return pay({ ...payment, request: { ...request, force_recharge: true } });
}

const isQuestion = (reply: TelecomOrderReply) =>
  isDuplicateWarning(reply) && !isUncertain(reply) && !priceGuardResponse(reply);

/** A like order went through a short while ago. */
function askWhetherMeant({ userMessage, message, RD }: TelecomOrderReply): Promise<boolean> {
  const question = sanitizeUserMessage(
    firstText(userMessage, message, RD),
    "توجد عملية ناجحة حديثة لهذا الرقم. هل تريد تنفيذ عملية جديدة؟",
  );
  return askInAlert("تنبيه تكرار", question, [
    { text: "إلغاء", style: "cancel", answer: false },
    { text: "تنفيذ جديد", style: "destructive", answer: true },
  ]);
}

async function send(order: PaidRequest & { client_trx_id: string }): Promise<ReplyEnvelope> {
  if (!order.offerId) return API.telecomRecharge(order);
  const reply = await API.telecomPackage(order);
  // A recharge's reply has been read for its policy by the call itself.
  await absorbTelecomPolicyResponse(reply, order).catch(() => undefined);
  return reply;
}
