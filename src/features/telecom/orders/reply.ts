import { roundMoney } from "../../../lib/money";
import { readNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { firstNonEmpty } from "../../../lib/values";
import { orderState, type OrderState, outcomeInWords, saysUndone } from "../../../services/orderState";
import { leavesOutcomeOpen, type ReplyEnvelope } from "../../../services/replies";
import { getPackageAlternativeFromResponse } from "./alternative";
import type { SentOrder } from "./outcome";
import { hasSuccessWording, isPendingState, RESULT_CODE, resultCode, stateWord } from "./replyWords";
import type { TelecomOrderRequest } from "./request";

/** The server's answer to a recharge or a package order. */
export type TelecomOrderReply = ReplyEnvelope;

type MaybeReply = TelecomOrderReply | null | undefined;
type SentFlags = Pick<TelecomOrderRequest, "force_recharge">;

const PRICE_GUARD_CODES = ["PRICE_CHANGED", "PRICE_CONFIRMATION_REQUIRED"];

/** True if the order was refused because its price has changed. */
export function priceGuardResponse(reply: MaybeReply): boolean {
  return PRICE_GUARD_CODES.includes(text(firstNonEmpty(reply?.errorCode, reply?.code)).toUpperCase());
}

/** The same order succeeded a short while ago. The server asks whether to place it again. */
export function isDuplicateWarning(reply: MaybeReply): boolean {
  // The `code` of a success may mean anything, and a wrong question would sell the same again.
  const code = reply?.success === true ? undefined : reply?.code;
  return (
    resultCode(reply?.RC, reply?.AC, reply?.rc, reply?.ac, code) === RESULT_CODE.duplicateWarning ||
    text(firstNonEmpty(reply?.RD, reply?.code)).toLowerCase() === "duplicate_warning"
  );
}

function stateOf(reply: MaybeReply): string {
  return stateWord(reply?.operationState, reply?.status, reply?.state);
}

/** If a reply says that it has failed, its `code` may be that of an error, where 1 doesn't mean done. */
function resultCodeOf(reply: MaybeReply): number {
  const hasFailed = (reply?.success ?? true) !== true;
  return resultCode(reply?.RC, reply?.rc, hasFailed ? undefined : reply?.code);
}

export function isPendingResponse(reply: MaybeReply): boolean {
  return (
    reply?.settlementPending === true ||
    reply?.pending === true ||
    resultCodeOf(reply) === RESULT_CODE.pending ||
    isPendingState(stateOf(reply))
  );
}

export function isSuccessResponse(reply: MaybeReply): boolean {
  if (isPendingResponse(reply)) return false;
  return (
    resultCodeOf(reply) === RESULT_CODE.done ||
    reply?.success === true ||
    stateOf(reply) === "success" ||
    // A duplicate warning reports the success of the earlier order.
    (!isDuplicateWarning(reply) &&
      hasSuccessWording(firstText(reply?.RD, reply?.message, reply?.userMessage)))
  );
}

/** True if the server asks whether the order is meant, and the agent hasn't been asked yet. */
export const asksAboutDuplicate = (reply: TelecomOrderReply, { force_recharge }: SentFlags): boolean =>
  force_recharge === false && isDuplicateWarning(reply);

const isHttpStatus = (code: number) => code >= 100 && code <= 599;

/** Some replies only have a result code in `rc` or `code`, and `orderState` only reads `RC`. */
function withResultCode(reply: TelecomOrderReply): TelecomOrderReply {
  if (!reply.undecided || outcomeInWords(reply)) return reply;
  const code = readNumber(reply.code);
  const RC = [readNumber(reply.rc), isHttpStatus(code) ? NaN : code].find((value) => !Number.isNaN(value));
  return RC === undefined ? reply : { ...reply, RC, undecided: false };
}

/**
 * What a reply says about a telecom order. This service also refuses with a new price, a question or another package,
 * whatever the reply's status, and reports some successes in words alone.
 */
export function telecomOrderState(received: TelecomOrderReply, request: SentFlags): OrderState {
  const reply = withResultCode(received);
  if (priceGuardResponse(reply) || asksAboutDuplicate(reply, request)) return "refused";
  const state = orderState(reply);
  const isRefusal = isDuplicateWarning(reply) || getPackageAlternativeFromResponse(reply, null, "") !== null;
  if (state === "open" && isRefusal) return "refused";
  // For other services, the status "accepted" means pending. A telecom reply also has it after a success.
  const isPending = state === "pending" && (isPendingResponse(reply) || reply.uncertain === true);
  const isDecided = !isPending && !leavesOutcomeOpen(reply) && !saysUndone(reply);
  return isDecided && isSuccessResponse(reply) ? "done" : state;
}

/** The amount that the server says it deducted, else the expected one. */
export function getAuthoritativeDeductedAmount(reply: MaybeReply, expectedAmount: unknown): number {
  const deducted = readNumber(reply?.deductedAmount);
  return roundMoney(deducted >= 0 ? deducted : expectedAmount);
}

/** What the wallet paid for an order that was carried out or accepted. */
export function paidAmount({ reply, order }: SentOrder): number {
  const { payFromMobileBalance, expectedWalletAmount } = order.request;
  return payFromMobileBalance ? 0 : getAuthoritativeDeductedAmount(reply, expectedWalletAmount);
}
