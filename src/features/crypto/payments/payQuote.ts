import { paidAttempt } from "../../../services/paidAttempts";
import { isUncertain, replyText } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { createCryptoV2RequestId, type SentQuote } from "../wallet/orders";
import { CryptoWalletError, refusesOrder } from "../wallet/errors";

export interface QuotePayment<Result> {
  /** What the person would call the same order: what, how much, to whom. */
  order: readonly unknown[];
  kind: "fx" | "send";
  /** The confirmed price. */
  quoteToken: string;
  execute: (sent: SentQuote) => Promise<Result>;
}

type PaymentEnd<Result> =
  | { state: "done"; result: Result }
  /** Nobody knows whether money was moved. */
  | { state: "open" }
  | {
      state: "refused";
      error: CryptoWalletError;
      /** Why the phone itself held the order back; empty when the server refused it. */
      heldBack: string;
    };

/**
 * Carries out a quote as `services/paidAttempts.ts` describes: tried again after a lost reply, the order goes out with its
 * first id and its first quote.
 */
export async function payQuote<Result>(scope: AccountScope, payment: QuotePayment<Result>) {
  const { order, kind, quoteToken, execute } = payment;
  const { reply, markSeen } = await paidAttempt(
    scope,
    order,
    async (clientRequestId, quote) => {
      try {
        return { success: true, paid: await execute({ quoteToken: quote, clientRequestId }) };
      } catch (error) {
        if (error instanceof CryptoWalletError) return { ...error.reply, paid: null };
        throw error;
      }
    },
    { quote: quoteToken, newRequestId: () => createCryptoV2RequestId(kind), isAboutOrder: refusesOrder },
  );
  const end: PaymentEnd<Result> = reply.paid
    ? { state: "done", result: reply.paid as Result }
    : isUncertain(reply)
      ? { state: "open" }
      : {
          state: "refused",
          error: new CryptoWalletError("", reply),
          heldBack: "paid" in reply ? "" : replyText(reply, ""),
        };
  return { end, isResumed: reply.resumedAttempt === true, markSeen };
}
