/*
 * Sends the wallet's orders that can move money and the price requests before them, and turns the
 * replies into typed results. An exchange or a send takes two steps: a quote returns a token, and
 * the execute call passes that token on with a request id. Price requests go through priced and
 * orders through moneyMoved, which clear outdated cache entries around orThrow. Afterwards the
 * fresh balances or operation from the reply are cached again. Cache changes made here wait for a
 * check that the account from the start of the call is still the current one.
 */
import { text } from "../../../lib/text";
import { asRecord, isRecord } from "../../../lib/values";
import { API } from "../../../services/api";
import { orderState } from "../../../services/orderState";
import { hasFailed, isUncertain, type ReplyEnvelope } from "../../../services/replies";
import { captureOwner } from "../../../services/session/owner";
import { generateSecureRandomHexAsync } from "../../../services/session/secureSessionBridge";
import { dropFromCache, MONEY_ENTRIES, storeInCache } from "./cache";
import { CryptoWalletError, NO_CHECKOUT_PAGE, orThrow } from "./errors";
import { dropCacheIfSettled } from "./dropCacheIfSettled";
import {
  normalizeBalances,
  type CryptoDepositResult,
  type CryptoFxQuote,
  type CryptoFxResult,
  type CryptoOperation,
  type CryptoSendQuote,
  type CryptoSendResult,
} from "./records";
import { isInProgress } from "./statuses";

/** Deposits, exchanges and sends, with their prices. Every call throws when it has failed. */

export type FxDirection = "usd_to_yer" | "yer_to_usd";

/** The server carries out each id once, however often it arrives. */
export interface SentQuote {
  quoteToken: string;
  /**
   * Reuse the same id when repeating an order whose outcome is unknown. A new id would make the
   * repeat a second order.
   */
  clientRequestId: string;
}

/**
 * Currency and network are sent in capitals, so "usdt" on "tron" goes out as "USDT" on "TRON".
 */
export async function createCryptoV2Deposit(deposit: {
  amountUsd: string;
  currency: string;
  network: string;
  clientRequestId: string;
}): Promise<CryptoDepositResult> {
  // Taken before the first await, so that it stands for the account that placed the order and not
  // for one that signed in while the reply was under way.
  const isSameOwner = captureOwner();
  const failureText = "تعذر إنشاء صفحة الدفع.";
  const body = {
    amount_usd: text(deposit.amountUsd),
    currency: text(deposit.currency).toUpperCase(),
    network: text(deposit.network).toUpperCase(),
    client_request_id: text(deposit.clientRequestId),
  };
  const reply = await moneyMoved(API.cryptoDeposit(body), failureText);
  const operation = readOperation(reply.order);
  const checkout = asRecord(reply.checkout);
  // The page's address may be in the checkout record or on the operation itself; the checkout
  // record goes first.
  const checkoutUrl = text(checkout.url) || text(operation?.checkout_url);
  // By now moneyMoved has dropped the old entries, so a later read of the operations asks the
  // server, although this call fails.
  if (!checkoutUrl) throw new CryptoWalletError(failureText, { error: NO_CHECKOUT_PAGE });
  if (isSameOwner()) await keepOperation(operation);
  return { replayed: reply.replayed === true, checkoutUrl, expiresAt: checkout.expires_at, operation };
}

export async function createCryptoV2FxQuote(exchange: {
  direction: FxDirection;
  amount: string;
}): Promise<CryptoFxQuote> {
  const { direction, amount } = exchange;
  const asked = API.cryptoFxQuote({ direction, amount: text(amount) });
  const reply = await priced(asked, "تعذر إعداد سعر المصارفة.");
  return asRecord(reply.quote);
}

export async function executeCryptoV2Fx({ quoteToken, clientRequestId }: SentQuote): Promise<CryptoFxResult> {
  const isSameOwner = captureOwner();
  const order = API.cryptoFxExecute({
    quote_token: quoteToken,
    client_request_id: text(clientRequestId),
  });
  const reply = await moneyMoved(order, "تعذر تنفيذ المصارفة.");
  const replayed = reply.replayed === true;
  // A repeated reply has the balances from the time of the first one.
  const balances = isRecord(reply.balances) && !replayed ? normalizeBalances(reply.balances) : undefined;
  // This has to follow moneyMoved, whose drop would otherwise delete the balances just stored.
  if (balances && isSameOwner()) await storeInCache("balances", balances);
  const operation = isRecord(reply.operation) ? reply.operation : undefined;
  // Either sign is enough: a reply that counts as pending, or an operation whose status is known
  // and not final. "processing" gives true even if the reply itself isn't pending, while an
  // unknown status adds nothing.
  const uncertain = orderState(reply) === "pending" || isInProgress(operation?.status);
  return { uncertain, replayed, operation, balances };
}

export async function createCryptoV2SendQuote(send: {
  amountUsd: string;
  currency: string;
  network: string;
  address: string;
  memo?: string;
}): Promise<CryptoSendQuote> {
  const asked = API.cryptoSendQuote({
    amount_usd: text(send.amountUsd),
    currency: text(send.currency).toUpperCase(),
    network: text(send.network).toUpperCase(),
    address: text(send.address),
    memo: text(send.memo),
  });
  const reply = await priced(asked, "تعذر إعداد عرض الإرسال.");
  return asRecord(reply.quote);
}

/** The password is sent exactly as it was typed. */
export async function executeCryptoV2Send({
  quoteToken,
  currentPassword,
  clientRequestId,
}: SentQuote & { currentPassword: string }): Promise<CryptoSendResult> {
  const isSameOwner = captureOwner();
  const order = API.cryptoSend({
    quote_token: quoteToken,
    current_password: currentPassword,
    client_request_id: text(clientRequestId),
  });
  const reply = await moneyMoved(order, "تعذر تنفيذ الإرسال.");
  const operation = readOperation(reply.order);
  if (isSameOwner()) await keepOperation(operation);
  // Just the value true counts as uncertain or replayed here; a missing field gives false.
  return { uncertain: reply.uncertain === true, replayed: reply.replayed === true, operation };
}

/** A price may be refused because the account's other phone has spent the balance that is known here. */
async function priced(quote: Promise<ReplyEnvelope>, failureText: string): Promise<ReplyEnvelope> {
  const isSameOwner = captureOwner();
  const reply = await quote;
  // An uncertain reply isn't a refusal, so it leaves the cache as it is.
  const isRefused = hasFailed(reply) && !isUncertain(reply);
  if (isRefused && isSameOwner()) await dropFromCache(...MONEY_ENTRIES);
  return orThrow(quote, failureText);
}

/** Drops the cached balances and operations, even without a reply: the money may have been moved. */
async function moneyMoved(order: Promise<ReplyEnvelope>, failureText: string): Promise<ReplyEnvelope> {
  const isSameOwner = captureOwner();
  try {
    // The await is needed. Without it the finally block would run while the order is still under
    // way, and a read in between could cache the old balance again.
    return await orThrow(order, failureText);
  } finally {
    if (isSameOwner()) await dropFromCache(...MONEY_ENTRIES);
  }
}

const readOperation = (sent: unknown): CryptoOperation | undefined => (isRecord(sent) ? sent : undefined);

async function keepOperation(operation: CryptoOperation | undefined): Promise<void> {
  const id = text(operation?.id);
  // Without an id there is no key to store the operation under, so nothing is cached.
  if (!operation || !id) return;
  // The drop comes first, so that it can't remove the entry stored on the next line. That entry
  // has the key that getCryptoV2Operation reads.
  await dropCacheIfSettled([operation]);
  await storeInCache(`operation:${id}`, operation);
}

/** Rejects if the phone has no secure random source. Then nothing may be sent. */
export async function createCryptoV2RequestId(kind = "op"): Promise<string> {
  // Leaves letters and digits, ten at the most: "send-money-now" becomes "sendmoneyn".
  const name = kind.replace(/[^A-Za-z0-9]/g, "").slice(0, 10);
  return `cv2_${name}_${await generateSecureRandomHexAsync(20)}`;
}
