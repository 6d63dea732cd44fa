import { askInAlert } from "../../../frame/askInAlert";
import { payOnce, type Payment } from "../../../frame/payOnce";
import { firstText } from "../../../lib/text";
import { API } from "../../../services/api";
import { isUncertain, type ReplyEnvelope } from "../../../services/replies";
import { absorbTelecomPolicyResponse } from "../../../services/telecom/policy";
import { getPackageAlternativeFromResponse } from "./alternative";
import { sanitizeUserMessage } from "./messages";
import { isDuplicateWarning, isPendingResponse, priceGuardResponse, type TelecomOrderReply } from "./reply";
import type { TelecomOrderRequest } from "./request";

type PaidRequest = Pick<TelecomOrderRequest, "phone" | "amount" | "rechargeMode" | "offerId"> & {
  /** False: the server may ask whether the order is meant, and the answer is sent as true. */
  force_recharge?: boolean;
};

/** What a person would call the same order, from whichever screen and in whichever mode it is paid or activated. */
export function orderIdentity({ phone, amount, offerId }: PaidRequest): unknown {
  // The log writes a package's code in capitals, whatever the catalogue does.
  return offerId ? ["package", phone, offerId.toUpperCase()] : ["recharge", phone, amount];
}

const isAboutOrder = (reply: TelecomOrderReply) =>
  priceGuardResponse(reply) ||
  isDuplicateWarning(reply) ||
  getPackageAlternativeFromResponse(reply, null, "") !== null;

interface TelecomPayment extends Pick<Payment, "scope" | "price" | "isRetry" | "isNew" | "prepare" | "tell"> {
  request: PaidRequest;
  isWanted: () => boolean;
}

/** Pays for a recharge or a package, from whichever sheet. */
export async function payTelecomOrder(payment: TelecomPayment): Promise<ReplyEnvelope | null> {
  const { request, isWanted, tell } = payment;
  let sent = request;
  let isMeantAnew = false;
  const reply = await payOnce({
    ...payment,
    order: orderIdentity(request),
    target: request.phone,
    isPending: isPendingResponse,
    isAboutOrder,
    send({ id, request: first }: { id: string; request?: Partial<PaidRequest> }) {
      // Each mode has a price of its own, and the question has named that of the first try.
      if (first && first.rechargeMode !== request.rechargeMode) sent = { ...request, ...first };
      return send({ ...sent, client_trx_id: id });
    },
    tell: async (answer) => {
      if (request.force_recharge !== false || !isQuestion(answer)) return tell(answer);
      isMeantAnew = isWanted() && (await askWhetherMeant(answer));
      return isWanted();
    },
  });
  if (!isMeantAnew || !isWanted()) return reply;
  // Who has gone on with an open order hasn't said that none of them is meant.
  const again = { ...payment, isRetry: false, isNew: !reply?.resumedAttempt };
  return payTelecomOrder({ ...again, request: { ...sent, force_recharge: true } });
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
