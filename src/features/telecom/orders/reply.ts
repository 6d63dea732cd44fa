import { text } from "../../../lib/text";
import { firstNonEmpty } from "../../../lib/values";
import { isUncertain, type ReplyEnvelope } from "../../../services/replies";
import { roundMoney } from "./money";
import { hasSuccessWording, isPendingState, RESULT_CODE, resultCode, stateWord } from "./replyWords";

/** The server's answer to a recharge or a package order. */
export type TelecomOrderReply = ReplyEnvelope;

type MaybeReply = TelecomOrderReply | null | undefined;

const PRICE_GUARD_CODES = ["PRICE_CHANGED", "PRICE_CONFIRMATION_REQUIRED"];

/** The wallet price is another one now; nothing was bought. */
export function priceGuardResponse(reply: MaybeReply): boolean {
  return PRICE_GUARD_CODES.includes(text(firstNonEmpty(reply?.errorCode, reply?.code)).toUpperCase());
}

/** A like order went through a short while ago; the server asks whether this one is meant. */
export function isDuplicateWarning(reply: MaybeReply): boolean {
  return (
    resultCode(reply?.RC, reply?.AC, reply?.rc, reply?.ac) === RESULT_CODE.duplicateWarning ||
    text(firstNonEmpty(reply?.RD, reply?.code)).toLowerCase() === "duplicate_warning"
  );
}

function orderState(reply: MaybeReply): string {
  return stateWord(reply?.operationState, reply?.status, reply?.state);
}

export function isPendingResponse(reply: MaybeReply): boolean {
  return (
    reply?.settlementPending === true ||
    reply?.pending === true ||
    resultCode(reply?.RC, reply?.rc) === RESULT_CODE.pending ||
    isPendingState(orderState(reply))
  );
}

export function isSuccessResponse(reply: MaybeReply): boolean {
  if (isPendingResponse(reply)) return false;
  return (
    resultCode(reply?.RC, reply?.rc) === RESULT_CODE.done ||
    reply?.success === true ||
    orderState(reply) === "success" ||
    // The question about a like order names that one's success.
    (!isDuplicateWarning(reply) && hasSuccessWording(firstNonEmpty(reply?.RD, reply?.message)))
  );
}

type ReplyClass = "uncertain" | "price-changed" | "pending" | "success" | "refused";

/** What a reply means; the first test that holds decides. `payTelecomOrder` has answered duplicate warnings. */
export function classifyReply(
  reply: MaybeReply,
  isSuccess: (reply: MaybeReply) => boolean = isSuccessResponse,
): ReplyClass {
  // A pending order's outcome is open, too, but the server has taken it.
  if (isUncertain(reply) && !isPendingResponse(reply)) return "uncertain";
  if (priceGuardResponse(reply)) return "price-changed";
  if (isPendingResponse(reply)) return "pending";
  return isSuccess(reply) ? "success" : "refused";
}

/** What the wallet paid by the server's word, else what was expected. */
export function getAuthoritativeDeductedAmount(reply: MaybeReply, expectedAmount: unknown): number {
  const deducted = Number(reply?.deductedAmount ?? NaN);
  return Number.isFinite(deducted) && deducted >= 0 ? roundMoney(deducted) : roundMoney(expectedAmount);
}
