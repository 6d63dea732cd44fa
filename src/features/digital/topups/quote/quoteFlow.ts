/*
 * Takes one top-up at a time from its price to its outcome. `requestQuote` stores the server's
 * offer, `executeQuote` hands it to `payOnce`, and `show` replaces it with the outcome. The
 * promises `quoting` and `execution` act as locks: a repeated call joins the one under way, and
 * during a payment no price can be requested or cleared. Replies that come after the order was
 * changed or the screen was left don't reach the state.
 */
import { createOwnedStore } from "../../../../frame/ownedStore";
import { payOnce, type Outcome } from "../../../../frame/payOnce";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { firstText, text } from "../../../../lib/text";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { isDone, replyText } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { showResumedOrder } from "../../showResumedOrder";
import type { EnteredField } from "../fields/identityFields";
import {
  accountIn,
  accountSubject,
  digitalExecutionResult,
  digitalOrderState,
  isPayable,
  quotedPrice,
  readDigitalQuote,
  type DigitalExecutionRecord,
  type DigitalQuote,
  type DigitalQuoteRequest,
} from "./digitalQuote";

/** What the agent reads about a top-up, with its price and again with its outcome. */
export interface Topup {
  /** The game or app. */
  title: string;
  productTitle: string;
  /**
   * The account must come first, as `accountIn` reads only the first entry.
   */
  customer: readonly EnteredField[];
  /** Empty unless the server has confirmed it. */
  playerName: string;
}

/** What is stored of an order. The server has the rest with its quote. */
interface TopupOrder extends Topup {
  /**
   * Kept so that a resumed order shows its own price, not that of the quote just requested.
   */
  price: number;
}

interface QuoteState {
  /** The price to be confirmed, then the outcome. */
  quote: DigitalQuote | DigitalExecutionRecord | null;
  /** What the quote is for. */
  topup: Topup | null;
  quoteLoading: boolean;
  quoteError: string;
  executing: boolean;
}

const NO_QUOTE: QuoteState = {
  quote: null,
  topup: null,
  quoteLoading: false,
  quoteError: "",
  executing: false,
};
const NO_PRICE = "تعذر تجهيز سعر التنفيذ.";
const EARLIER_REFUSED = "لم يُنفَّذ الطلب السابق:";

/** Requests the price of an order and pays it once. */
export function createQuoteFlow(scope: AccountScope) {
  const store = createOwnedStore(NO_QUOTE);
  const { snapshot, update, capture } = store;
  const requests = createLatestOnly();
  let quoting: Promise<DigitalQuote | null> | null = null;
  let execution: Promise<DigitalExecutionRecord | null> | null = null;
  // The request behind the current quote; paying needs only its `serviceType`.
  let quoted: DigitalQuoteRequest | null = null;

  function requestQuote(request: DigitalQuoteRequest, topup: Topup): Promise<DigitalQuote | null> {
    if (execution) return Promise.resolve(null);
    // While a request is under way, other arguments are ignored. An order that has changed needs
    // `clearQuote` or `rejectQuote` first.
    quoting ??= askPrice(request, topup);
    return quoting;
  }

  async function askPrice(request: DigitalQuoteRequest, entered: Topup): Promise<DigitalQuote | null> {
    const isNewest = requests.start();
    const isStillHere = capture();
    dismissKeyboard();
    update({ quoteError: "", quoteLoading: true });
    const reply = await API.createDigitalQuote(request);
    // This check comes before `quoting` is reset, because an overtaken request would otherwise
    // release the lock of the newer one.
    if (!isNewest()) return null;
    // Released even if the screen was left, or later calls would keep getting this finished
    // promise.
    quoting = null;
    if (!isStillHere()) return null;
    const quote = isDone(reply) ? readDigitalQuote(reply) : null;
    quoted = request;
    update({
      quote,
      topup: quote && withServerTitles(entered, quote),
      quoteError: quote ? "" : replyText(reply, NO_PRICE),
      quoteLoading: false,
    });
    return quote;
  }

  /** A second press doesn't pay again. */
  function executeQuote(): Promise<DigitalExecutionRecord | null> {
    const { quote, topup } = snapshot();
    // An outcome marks a quote as used, so paying again takes a new quote.
    if (!quote || quote.outcome || !quoted || !topup || !isPayable(quote)) return Promise.resolve(null);
    execution ??= execute(quote, quoted, topup).finally(() => {
      execution = null;
      update({ executing: false });
    });
    return execution;
  }

  async function execute(
    quote: DigitalQuote,
    { serviceType }: DigitalQuoteRequest,
    topup: Topup,
  ): Promise<DigitalExecutionRecord | null> {
    const isStillHere = capture();
    const quoteId = text(quote.quoteId);
    const price = quotedPrice(quote);
    // Serves as the target as typed, and as the subject in the folded form that matches other
    // spellings.
    const account = accountIn(topup.customer);
    update({ executing: true });
    await payOnce<TopupOrder>({
      scope,
      service: serviceType,
      subject: accountSubject(account),
      summary: {
        what: `${topup.title} - ${topup.productTitle}`,
        forWhom: account,
        price: rialsText(price, 3),
      },
      request: { ...topup, price },
      quote: quoteId,
      target: account,
      // The quote's id doubles as the request's id, so repeating a stored order executes the same
      // quote again.
      newRequestId: async () => quoteId,
      isWanted: isStillHere,
      // This `id` may belong to an earlier order that is being resumed, so `quoteId` can't take
      // its place.
      send: ({ id }) => API.executeDigitalQuote(id),
      stateOf: digitalOrderState,
      // False means that nobody saw the outcome, and the next order for this account then asks
      // about it.
      show: (outcome) => isStillHere() && show(outcome, quote),
    });
    // If the agent went back or left the screen, the quote has no outcome and the result is null.
    const { quote: shown } = snapshot();
    return shown?.outcome ? shown : null;
  }

  function show(outcome: Outcome<TopupOrder>, quote: DigitalQuote): true {
    if (outcome.kind === "unsent") {
      // Nothing was sent, so the reason is put into a reply of its own and the top-up on display
      // stays.
      update({ quote: digitalExecutionResult(quote, { success: false, error: outcome.reason }) });
      return true;
    }
    const { kind, reply, order, isResumed } = outcome;
    const { price: finalAmountYER, ...topup } = order.request;
    // Built from the order instead of `quote`, since a resumed order may be for another product
    // and price. The name `finalAmountYER` lets `quotedPrice` find the price.
    const paid = { quoteId: order.id, finalAmountYER };
    const result = digitalExecutionResult(paid, reply, { uncertain: kind === "open" });
    // The agent has just confirmed a new order, so the message must say that it was the earlier
    // one that failed.
    if (kind === "refused" && isResumed) result.resultMessage = `${EARLIER_REFUSED}\n${result.resultMessage}`;
    update({ quote: result, topup });
    if (kind === "done" && isResumed) showResumedOrder();
    return true;
  }

  /** Returns false while an order is being paid, as nothing may hide its outcome. */
  function clearQuote(quoteError = ""): boolean {
    if (execution) return false;
    // Outdates a price request under way; without this, its reply would show a price for an order
    // that has since changed.
    requests.start();
    quoting = null;
    update({ ...NO_QUOTE, quoteError });
    return true;
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    open: store.open,
    requestQuote,
    executeQuote,
    clearQuote: () => clearQuote(),
    // An empty problem gets the general message, as an empty `quoteError` means that there is no
    // error.
    rejectQuote: (problem: string) => clearQuote(problem || NO_PRICE),
  };
}

/**
 * The server's titles win over those of the form, so the agent confirms what the quote is really
 * for.
 */
const withServerTitles = (topup: Topup, quote: DigitalQuote): Topup => ({
  ...topup,
  title: firstText(quote.title, topup.title) || "---",
  productTitle:
    firstText(quote.productTitle, quote.skuTitle, quote.product_title, topup.productTitle) || "---",
});
