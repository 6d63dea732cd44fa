import { toNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { asRecord } from "../../../../lib/values";
import type { ReplyEnvelope } from "../../../../services/replies";

/** The final price of one order. */
export interface OzmoStoreQuote {
  quoteId: string;
  /** In rials, shown as the server sends it. */
  finalAmountYER: unknown;
  /** Epoch ms from which it may no longer be paid. */
  expiresAt: unknown;
}

/** Null when the reply has no price that could be confirmed. */
export function readOzmoQuote(reply: ReplyEnvelope): OzmoStoreQuote | null {
  const { quoteId, finalAmountYER, expiresAt } = asRecord(reply.quote);
  const isPriced = reply.success === true && text(quoteId) !== "" && toNumber(finalAmountYER) > 0;
  return isPriced ? { quoteId: text(quoteId), finalAmountYER, expiresAt } : null;
}

/** A quote without a moment never expires here; the server knows better. */
export const isExpired = ({ expiresAt }: OzmoStoreQuote, now = Date.now()): boolean =>
  Number(text(expiresAt) || NaN) <= now;
