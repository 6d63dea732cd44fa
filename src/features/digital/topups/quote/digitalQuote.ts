import { toNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { firstNonEmpty, firstPresent, isRecord, type Values } from "../../../../lib/values";
import { isDone, refusalReason, replyText, type ReplyEnvelope } from "../../../../services/replies";

/** What a price is asked for. */
export type DigitalQuoteRequest = {
  productId: unknown;
  /** What was entered, by the names of the fields. */
  fields: Readonly<Record<string, string>>;
} & (
  { serviceType: "game"; gameId: unknown; playerName: string } | { serviceType: "chat"; serviceId: unknown }
);

/** The price offer as the server sent it: `quoteId`, titles and amount, none of them checked. */
export interface DigitalQuote extends Values {
  outcome?: undefined;
}

/** What became of a quote: stands in its place once it was to be carried out. */
export interface DigitalExecutionRecord extends Values {
  operationRef: unknown;
  executed: boolean;
  pending: boolean;
  outcome: "pending" | "success" | "failed";
  /** The server says why it refused the request, though it may have carried out an earlier copy. */
  refused: boolean;
  resultMessage: string;
  /** As it was typed for this very order; empty where nothing was sent. */
  account: string;
}

/** The player or account, as the log names it. */
export const accountIn = (fields: DigitalQuoteRequest["fields"]): string =>
  fields.playerId ?? fields.accountId ?? fields.phoneNumber ?? Object.values(fields)[0] ?? "";

export function readDigitalQuote(reply: ReplyEnvelope): DigitalQuote {
  return { ...([reply.quote, reply.data].find(isRecord) ?? reply), outcome: undefined };
}

/** In rials; 0 when the quote names none. */
export function quotedPrice(quote: Values): number {
  return toNumber(firstPresent(quote.finalAmountYER, quote.final_amount_yer, quote.amount));
}

/** Only a price that was shown may be paid. The server marks a quote that it has carried out already. */
export function isPayable(quote: DigitalQuote): boolean {
  return text(quote.quoteId) !== "" && quote.executed === undefined && quotedPrice(quote) > 0;
}

const STILL_OPEN: readonly unknown[] = ["pending", "executing", "processing", "unknown"];

/** The order was taken; how it ends is still to come. */
export const isDigitalOrderPending = (reply: ReplyEnvelope | null): boolean =>
  reply?.pending === true || STILL_OPEN.includes(reply?.status);

const LOOK_FIRST = "تحقق من سجل العمليات قبل إنشاء طلب آخر.";

export function digitalExecutionResult(
  quote: DigitalQuote,
  reply: ReplyEnvelope | null,
  { uncertain = false, account = "" } = {},
): DigitalExecutionRecord {
  const pending = uncertain || isDigitalOrderPending(reply);
  const executed = !pending && isDone(reply);
  const refusal = uncertain && reply ? refusalReason(reply) : "";
  return {
    ...reply,
    ...quote,
    operationRef: firstNonEmpty(reply?.operationRef, reply?.ref, reply?.TRANID) ?? null,
    executed,
    pending,
    outcome: pending ? "pending" : executed ? "success" : "failed",
    refused: refusal !== "",
    resultMessage: pending
      ? (refusal ? `${refusal}\n` : "الطلب قيد المتابعة. ") + LOOK_FIRST
      : executed
        ? "تم تنفيذ الطلب بنجاح."
        : replyText(reply, "لم يتم تأكيد تنفيذ الطلب."),
    account,
  };
}
