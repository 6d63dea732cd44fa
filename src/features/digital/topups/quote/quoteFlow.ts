import { createOwnedStore } from "../../../../frame/ownedStore";
import { payOnce } from "../../../../frame/payOnce";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { isDone, isUncertain, replyText } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { tellResumedOrder } from "../../tellResumedOrder";
import {
  accountIn,
  digitalExecutionResult,
  isDigitalOrderPending,
  isPayable,
  quotedPrice,
  readDigitalQuote,
  type DigitalExecutionRecord,
  type DigitalQuote,
  type DigitalQuoteRequest,
} from "./digitalQuote";

interface QuoteState {
  /** The price to be confirmed, then what became of it. */
  quote: DigitalQuote | DigitalExecutionRecord | null;
  quoteLoading: boolean;
  quoteError: string;
  executing: boolean;
}

interface PricedOrder {
  request: DigitalQuoteRequest;
  customer: readonly string[];
}

const NO_QUOTE: QuoteState = { quote: null, quoteLoading: false, quoteError: "", executing: false };
const NO_PRICE = "تعذر تجهيز سعر التنفيذ.";

/** Prices an order and carries it out once. */
export function createQuoteFlow(scope: AccountScope) {
  const store = createOwnedStore(NO_QUOTE);
  const { snapshot, update, capture } = store;
  const requests = createLatestOnly();
  let quoting: Promise<DigitalQuote | null> | null = null;
  let execution: Promise<DigitalExecutionRecord | null> | null = null;
  /** What the quote is for. */
  let quoted: PricedOrder | null = null;

  /** `customer` tells whose order it is, however that was typed. */
  function requestQuote(
    request: DigitalQuoteRequest,
    customer: readonly string[],
  ): Promise<DigitalQuote | null> {
    if (execution) return Promise.resolve(null);
    quoting ??= askPrice({ request, customer });
    return quoting;
  }

  async function askPrice(order: PricedOrder): Promise<DigitalQuote | null> {
    const isNewest = requests.start();
    const isStillHere = capture();
    dismissKeyboard();
    update({ quoteError: "", quoteLoading: true });
    const reply = await API.createDigitalQuote(order.request);
    if (!isNewest()) return null;
    quoting = null;
    if (!isStillHere()) return null;
    const quote = isDone(reply) ? readDigitalQuote(reply) : null;
    quoted = order;
    update({ quote, quoteError: quote ? "" : replyText(reply, NO_PRICE), quoteLoading: false });
    return quote;
  }

  /** Pressed twice, it pays once. */
  function executeQuote(): Promise<DigitalExecutionRecord | null> {
    const { quote } = snapshot();
    if (!quote || quote.outcome || !quoted || !isPayable(quote)) return Promise.resolve(null);
    execution ??= execute(quote, quoted).finally(() => {
      execution = null;
      update({ executing: false });
    });
    return execution;
  }

  async function execute(quote: DigitalQuote, order: PricedOrder): Promise<DigitalExecutionRecord | null> {
    const isStillHere = capture();
    const quoteId = text(quote.quoteId);
    let record: DigitalExecutionRecord | null = null;
    update({ executing: true });
    await payOnce({
      scope,
      order: orderIdentity(order),
      price: rialsText(quotedPrice(quote), 3),
      quote: quoteId,
      target: accountIn(order.request.fields),
      newRequestId: async () => quoteId,
      isWanted: isStillHere,
      isPending: isDigitalOrderPending,
      send: ({ id }) => API.executeDigitalQuote(id),
      tell(reply, attempt) {
        if (!isStillHere()) return false;
        const isShownPrice = !attempt || attempt.id === quoteId;
        record = digitalExecutionResult(isShownPrice ? quote : withoutPrice(quote), reply, {
          uncertain: isUncertain(reply),
          account: attempt?.target,
        });
        update({ quote: record });
        if (record.executed && reply.resumedAttempt) tellResumedOrder();
        return true;
      },
    });
    return record;
  }

  /** False while an order is carried out: nothing may hide how it ends. */
  function clearQuote(quoteError = ""): boolean {
    if (execution) return false;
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
    rejectQuote: (problem: string) => clearQuote(problem || NO_PRICE),
  };
}

/** What a person would call the same order. */
function orderIdentity({ request, customer }: PricedOrder): unknown {
  const { serviceType, productId } = request;
  const serviceId = serviceType === "game" ? request.gameId : request.serviceId;
  return [serviceType, serviceId, productId, ...customer];
}

/** Nobody was shown the price that an earlier quote had. */
const withoutPrice = ({ finalAmountYER, final_amount_yer, amount, ...quote }: DigitalQuote): DigitalQuote =>
  quote;
