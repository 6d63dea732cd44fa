import { toNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { asRecord } from "../../../../lib/values";
import type { ReplyEnvelope } from "../../../../services/replies";

/** The final price of one order. */
export interface OzmoStoreQuote {
  quoteId: string;
  /** In rials, shown as the server sends it. */
  finalAmountYER: unknown;
  /** Epoch ms from which it may no longer be paid; endless where only the server can tell. */
  expiresAt: number;
}

/** Null when the reply has no price that could be confirmed. */
export function readOzmoQuote(reply: ReplyEnvelope, now = Date.now()): OzmoStoreQuote | null {
  const { quoteId, finalAmountYER, expiresAt } = asRecord(reply.quote);
  const isPriced = reply.success === true && text(quoteId) !== "" && toNumber(finalAmountYER) > 0;
  if (!isPriced) return null;
  const end = toNumber(expiresAt);
  // A new price that is old already tells that the phone's clock runs ahead.
  return { quoteId: text(quoteId), finalAmountYER, expiresAt: end > now ? end : Infinity };
}

export const isExpired = ({ expiresAt }: OzmoStoreQuote, now = Date.now()): boolean => expiresAt <= now;
