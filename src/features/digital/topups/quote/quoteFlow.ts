import { mayPay } from "../../../../frame/mayPay";
import { createOwnedStore } from "../../../../frame/ownedStore";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { text } from "../../../../lib/text";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { paidAttempt } from "../../../../services/paidAttempts";
import { isDone, isUncertain, replyText } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { tellResumedOrder } from "../../tellResumedOrder";
import {
  digitalExecutionResult,
  isPayable,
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

const NO_QUOTE: QuoteState = { quote: null, quoteLoading: false, quoteError: "", executing: false };
const NO_PRICE = "تعذر تجهيز سعر التنفيذ.";

export interface QuoteOwner {
  scope: AccountScope;
  syncUserInfo: (force: boolean) => Promise<unknown>;
}

/** Prices an order and carries it out once. */
export function createQuoteFlow({ scope, syncUserInfo }: QuoteOwner) {
  const store = createOwnedStore(NO_QUOTE);
  const { snapshot, update, capture } = store;
  const requests = createLatestOnly();
  let quoting: Promise<DigitalQuote | null> | null = null;
  let execution: Promise<DigitalExecutionRecord | null> | null = null;
  /** What the quote is for. */
  let quoted: DigitalQuoteRequest | null = null;

  function requestQuote(request: DigitalQuoteRequest): Promise<DigitalQuote | null> {
    if (execution) return Promise.resolve(null);
    quoting ??= askPrice(request);
    return quoting;
  }

  async function askPrice(request: DigitalQuoteRequest): Promise<DigitalQuote | null> {
    const isNewest = requests.start();
    const isStillHere = capture();
    dismissKeyboard();
    update({ quoteError: "", quoteLoading: true });
    const reply = await API.createDigitalQuote(request);
    if (!isNewest()) return null;
    quoting = null;
    if (!isStillHere()) return null;
    const quote = isDone(reply) ? readDigitalQuote(reply) : null;
    quoted = request;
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

  async function execute(
    quote: DigitalQuote,
    request: DigitalQuoteRequest,
  ): Promise<DigitalExecutionRecord | null> {
    const isStillHere = capture();
    update({ executing: true });
    const sameOrder = orderIdentity(request);
    if (!(await mayPay(scope, sameOrder, customerOf(request))) || !isStillHere()) return null;

    let paidQuoteId = "";
    const { reply, markSeen } = await paidAttempt(
      scope,
      sameOrder,
      (quoteId) => {
        paidQuoteId = quoteId;
        return API.executeDigitalQuote(quoteId);
      },
      // An order whose reply was lost goes out again with what was quoted then.
      { newRequestId: async () => text(quote.quoteId) },
    );
    if (!isStillHere()) {
      void syncUserInfo(true);
      return null;
    }

    const isShownPrice = !paidQuoteId || paidQuoteId === text(quote.quoteId);
    const record = digitalExecutionResult(isShownPrice ? quote : withoutPrice(quote), reply, {
      uncertain: isUncertain(reply),
    });
    update({ quote: record });
    if (record.executed && reply.resumedAttempt) tellResumedOrder();
    if (!record.pending) void syncUserInfo(true);
    void markSeen();
    return record;
  }

  /** False while an order is carried out: nothing may hide how it ends. */
  function clearQuote(quoteError = ""): boolean {
    if (execution) return false;
    const { quote } = snapshot();
    requests.start();
    quoting = null;
    update({ ...NO_QUOTE, quoteError });
    // It may have been paid. Not before the agent has read that: a rejected session ends in the sign-in.
    if (quote?.outcome === "pending") void syncUserInfo(true);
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
function orderIdentity(request: DigitalQuoteRequest): unknown {
  const { serviceType, productId, fields } = request;
  return [serviceType, serviceType === "game" ? request.gameId : request.serviceId, productId, fields];
}

/** The player or account as the log names it. */
function customerOf({ fields }: DigitalQuoteRequest): string {
  return fields.playerId ?? fields.accountId ?? fields.phoneNumber ?? "";
}

/** Nobody was shown the price that an earlier quote had. */
const withoutPrice = ({ finalAmountYER, final_amount_yer, amount, ...quote }: DigitalQuote): DigitalQuote =>
  quote;
