import { toNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { isDone, type ReplyEnvelope } from "../../../../services/replies";

/** The final price of one number. The purchase only sends the token. */
export interface VirtualNumberQuote {
  quoteToken: string;
  salePriceYER: number;
}

/** Null if the reply has no price that could be confirmed. */
export function readQuote(reply: ReplyEnvelope): VirtualNumberQuote | null {
  const quoteToken = text(reply.quoteToken);
  const salePriceYER = toNumber(reply.salePriceYER);
  return isDone(reply) && quoteToken && salePriceYER > 0 ? { quoteToken, salePriceYER } : null;
}
