import { mayPay } from "../../../frame/mayPay";
import { API } from "../../../services/api";
import { paidAttempt, type PaidOutcome } from "../../../services/paidAttempts";
import type { AccountScope } from "../../../services/session/accountScope";
import { absorbTelecomPolicyResponse } from "../../../services/telecom/policy";
import { getPackageAlternativeFromResponse } from "./alternative";
import { isDuplicateWarning, priceGuardResponse, type TelecomOrderReply } from "./reply";
import type { TelecomOrderRequest } from "./request";

type SentOrder = Pick<TelecomOrderRequest, "phone" | "amount" | "rechargeMode" | "offerId">;

/** What a person would call the same order, from whichever screen and in whichever way it is paid or activated. */
export function orderIdentity({ phone, amount, rechargeMode, offerId }: SentOrder): unknown {
  return offerId ? ["package", phone, offerId] : ["recharge", phone, rechargeMode, amount];
}

/** For an order that was just entered: asks which is meant while the outcome of a like one is open. */
export function mayPayTelecomOrder(scope: AccountScope, order: SentOrder): Promise<boolean> {
  return mayPay(scope, orderIdentity(order), order.phone);
}

const isAboutOrder = (reply: TelecomOrderReply) =>
  priceGuardResponse(reply) ||
  isDuplicateWarning(reply) ||
  getPackageAlternativeFromResponse(reply, null, "") !== null;

/** Sends a recharge or package order. Tried again after a lost reply, it goes out as the same order. */
export async function sendTelecomOrder(scope: AccountScope, order: SentOrder): Promise<PaidOutcome> {
  const send = order.offerId ? API.telecomPackage : API.telecomRecharge;
  const outcome = await paidAttempt(
    scope,
    orderIdentity(order),
    (client_trx_id) => send({ ...order, client_trx_id }),
    { isAboutOrder },
  );
  // A recharge's reply has been read for its policy by the call itself.
  if (order.offerId) await absorbTelecomPolicyResponse(outcome.reply, order).catch(() => undefined);
  return outcome;
}
