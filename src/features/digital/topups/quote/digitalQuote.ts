import { toNumber } from "../../../../lib/numbers";
import { text, toLatinDigits } from "../../../../lib/text";
import { firstNonEmpty, firstPresent, isRecord, type Values } from "../../../../lib/values";
import { orderState, type OrderState } from "../../../../services/orderState";
import { isDone, refusalReason, replyText, type ReplyEnvelope } from "../../../../services/replies";
import type { EnteredField } from "../fields/identityFields";

/** The body of a price request. */
export type DigitalQuoteRequest = {
  productId: unknown;
  /** The entered values by field name. */
  fields: Readonly<Record<string, string>>;
} & (
  { serviceType: "game"; gameId: unknown; playerName: string } | { serviceType: "chat"; serviceId: unknown }
);

/** The price offer as the server sent it: `quoteId`, titles and amount, none of them checked. */
export interface DigitalQuote extends Values {
  outcome?: undefined;
}

/** The outcome of a quote, which it replaces after the payment. */
export interface DigitalExecutionRecord extends Values {
  operationRef: unknown;
  executed: boolean;
  pending: boolean;
  outcome: "pending" | "success" | "failed";
  /** The server has refused the request and named a reason, but may have carried out an earlier copy. */
  refused: boolean;
  resultMessage: string;
}

/** The player or account, whose field is the first of the form. An optional one may be empty the next time. */
export const accountIn = ([account]: readonly EnteredField[]): string => account?.value ?? "";

/** The same for all spellings of an account. Only the last 9 digits count, as a phone number may have a country code. */
export function accountSubject(account: string): string {
  const id = toLatinDigits(account)
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]/gu, "");
  return /^\d+$/.test(id) ? id.slice(-9) : id;
}

export function readDigitalQuote(reply: ReplyEnvelope): DigitalQuote {
  return { ...([reply.quote, reply.data].find(isRecord) ?? reply), outcome: undefined };
}

/** In rials; 0 if the quote names none. */
export function quotedPrice(quote: Values): number {
  return toNumber(firstPresent(quote.finalAmountYER, quote.final_amount_yer, quote.amount));
}

/** False if there is no price to show, or if the server has already carried out the quote. */
export function isPayable(quote: DigitalQuote): boolean {
  return text(quote.quoteId) !== "" && quote.executed === undefined && quotedPrice(quote) > 0;
}

const PENDING_STATUSES: readonly unknown[] = ["pending", "executing", "processing", "unknown"];

/** For top-ups, `RC` 2 alone is a refusal, and only these four statuses make a "done" reply pending. */
export function digitalOrderState(reply: ReplyEnvelope): OrderState {
  if (reply.pending === true || PENDING_STATUSES.includes(reply.status)) return "pending";
  if (isDone(reply)) return "done";
  return orderState(Number(reply.RC) === 2 ? { ...reply, RC: 0 } : reply);
}

const OUTCOMES = { done: "success", refused: "failed", pending: "pending", open: "pending" } as const;
const LOOK_FIRST = "تحقق من سجل العمليات قبل إنشاء طلب آخر.";

/** `uncertain`: the reply, if there is one, says nothing about the order, which may have been carried out. */
export function digitalExecutionResult(
  quote: DigitalQuote,
  answer?: ReplyEnvelope | null,
  { uncertain = false } = {},
): DigitalExecutionRecord {
  const reply = answer ?? { success: false };
  const state = uncertain ? "open" : digitalOrderState(reply);
  const outcome = OUTCOMES[state];
  const refusal = state === "open" ? refusalReason(reply) : "";
  const messages = {
    success: "تم تنفيذ الطلب بنجاح.",
    failed: replyText(reply, "لم يتم تأكيد تنفيذ الطلب."),
    pending: (refusal ? `${refusal}\n` : "الطلب قيد المتابعة. ") + LOOK_FIRST,
  };
  return {
    ...reply,
    ...quote,
    operationRef: firstNonEmpty(reply.operationRef, reply.ref, reply.TRANID) ?? null,
    executed: outcome === "success",
    pending: outcome === "pending",
    outcome,
    refused: refusal !== "",
    resultMessage: messages[outcome],
  };
}
