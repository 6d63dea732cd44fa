import { toNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { asRecord } from "../../../../lib/values";
import type { ReplyEnvelope } from "../../../../services/replies";
import { serverNow } from "../../../../services/serverClock";

/** The final price of one order. */
export interface OzmoStoreQuote {
  quoteId: string;
  /** In rials, shown as the server sends it. */
  finalAmountYER: unknown;
  /** Epoch ms from which the quote can't be paid any more; Infinity if only the server knows. */
  expiresAt: number;
}

/** Null if the reply has no price that could be confirmed. */
export function readOzmoQuote(reply: ReplyEnvelope, now = serverNow()): OzmoStoreQuote | null {
  const { quoteId, finalAmountYER, expiresAt } = asRecord(reply.quote);
  const isPriced = reply.success === true && text(quoteId) !== "" && toNumber(finalAmountYER) > 0;
  if (!isPriced) return null;
  const end = toNumber(expiresAt);
  // If a new price seems to have expired already, the clock is wrong.
  return { quoteId: text(quoteId), finalAmountYER, expiresAt: end > now ? end : Infinity };
}

export const isExpired = ({ expiresAt }: OzmoStoreQuote, now = serverNow()): boolean => expiresAt <= now;
