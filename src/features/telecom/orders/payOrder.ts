import { askInAlert } from "../../../frame/askInAlert";
import { askWhichOrder } from "../../../frame/askWhichOrder";
import { payOnce, type Attempt, type Payment } from "../../../frame/payOnce";
import { firstText, text } from "../../../lib/text";
import { asList } from "../../../lib/values";
import { API } from "../../../services/api";
import { openPaidOrders } from "../../../services/paidAttempts";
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

interface TelecomPayment extends Pick<Payment, "scope" | "price" | "isRetry" | "isNew" | "meant" | "tell"> {
  request: PaidRequest;
  /** What must stand before money moves; `order` is what the attempt is kept under. */
  prepare?: (attempt: Attempt, order: unknown) => Promise<unknown>;
  isWanted: () => boolean;
}

/** Pays for a recharge or a package, from whichever sheet. */
export async function payTelecomOrder(payment: TelecomPayment): Promise<ReplyEnvelope | null> {
  const { scope, request, isRetry, isWanted } = payment;
  const open = await findOpenRecharges(payment).catch(() => []);
  const [latest] = open;
  if (!latest || open.every(({ rechargeMode }) => rechargeMode === request.rechargeMode)) return pay(payment);
  const choice = isRetry ? latest : await askWhichOrder(scope, open, request.phone);
  if (choice === "cancel" || !isWanted()) return null;
  if (choice === "new") return pay({ ...payment, isNew: true });
  const { rechargeMode } = choice;
  // It goes out as it was first ordered, at the price that the question has named.
  return pay({ ...payment, meant: choice, request: { ...request, ...choice.request, rechargeMode } });
}

/** The agent chooses the mode each time, but what the customer asks for is the amount. The latest first. */
async function findOpenRecharges({ scope, request }: TelecomPayment) {
  if (request.offerId) return [];
  const open = (await openPaidOrders(scope)).map((attempt) => ({
    ...attempt,
    rechargeMode: text(asList(attempt.order)[2]),
  }));
  const isLike = ({ order, rechargeMode }: (typeof open)[number]) =>
    stableStringify(order) === stableStringify(orderIdentity({ ...request, rechargeMode }));
  return open.filter(isLike).sort((one, other) => other.at - one.at);
}

async function pay(payment: TelecomPayment): Promise<ReplyEnvelope | null> {
  const { request, isWanted, prepare, tell } = payment;
  const order = orderIdentity(request);
  let isMeantAnew = false;
  const reply = await payOnce({
    ...payment,
    order,
    target: request.phone,
    isPending: isPendingResponse,
    isAboutOrder,
    prepare: async (attempt) => prepare?.(attempt, order),
    send: ({ id }) => send({ ...request, client_trx_id: id }),
    tell: async (answer) => {
      if (request.force_recharge === false && isQuestion(answer)) {
        isMeantAnew = isWanted() && (await askWhetherMeant(answer));
        return isWanted();
      }
      return tell(answer);
    },
  });
  if (!isMeantAnew || !isWanted()) return reply;
  // Who has gone on with an open order hasn't said that none of them is meant.
  const isNew = !reply?.resumedAttempt;
  const again = { ...payment, isRetry: false, isNew, meant: undefined };
  return pay({ ...again, request: { ...request, force_recharge: true } });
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
