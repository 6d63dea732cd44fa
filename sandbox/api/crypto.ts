/*
 * Runs a dollar wallet beside the account's rial balance: deposits, exchange between the two, and
 * sending. Exchange and send take two calls. The first stores the figures under a random token,
 * and the second reads them back by that token, so a client can't change an amount in between. The
 * calls that move money are wrapped in `oncePerRequest`, which answers repeats from stored
 * replies. `refuse` doesn't return, so the code after a check can rely on it.
 */
import { randomBytes } from "node:crypto";
import { SERVICES } from "../crypto/services";
import {
  addOperation,
  balancesOf,
  checkoutUrl,
  isWaitingForPayment,
  reserve,
  walletOf,
  type CryptoOperation,
} from "../crypto/wallet";
import { number, text, type Body } from "../http/body";
import type { Call, Endpoint, Endpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { perAccount } from "../state/accounts";
import { book, toMoney, writtenTime } from "../state/ledger";

/** The amount of a send chooses its outcome. With any other amount it is accepted. */
const FEE_CHANGES_ONCE = 7;
/**
 * The order is stored as `submission_unknown` and has no `txid`.
 */
const IS_UNCERTAIN = 8;
/**
 * The order is made, but the connection is cut before the client hears of it.
 */
const REPLY_IS_LOST = 9;

/** The reply to an exchange of this amount lacks the new balances. */
const WITHOUT_BALANCES = 3;
/** A deposit in this coin gets no payment page. */
const WITHOUT_CHECKOUT = "DOGE";

/**
 * Rials for one dollar, in both directions: 10 dollars give 5300 rials, and 5300 rials give 10
 * dollars.
 */
const RATE = 530;
/**
 * Both fees are in dollars and don't depend on the amount: sending 10 costs 11.2.
 */
const NETWORK_FEE = 1;
const PLATFORM_FEE = 0.2;

interface FxQuote {
  direction: string;
  usd: number;
  yer: number;
}

/**
 * What the customer agreed to pay. `send` takes its figures from here and not from the request.
 */
interface SendQuote {
  amount: number;
  total: number;
  currency: string;
  network: string;
  address: string;
  hasNewFee: boolean;
}

/**
 * Kept per account, so a token is of no use to another account.
 */
const fxQuotesOf = perAccount(() => new Map<string, FxQuote>());
const sendQuotesOf = perAccount(() => new Map<string, SendQuote>());

/** The result of each `client_request_id`. A refused request isn't stored, so it may be sent again with the same id. */
const answersOf = perAccount(() => new Map<string, Reply>());

export const cryptoEndpoints: Endpoints = {
  "GET /api/crypto/v2/balances": ({ account }) => ({ balances: balancesOf(account) }),

  "GET /api/crypto/v2/services/deposit": () => ({
    services: SERVICES.map((service) => ({ ...service, fee_amount: 0, fee_percent: 0.5 })),
  }),
  "GET /api/crypto/v2/services/send": () => ({
    services: SERVICES.map((service) => ({ ...service, fee_amount: NETWORK_FEE, fee_percent: 0 })),
  }),

  "GET /api/crypto/v2/operations": ({ account, body }) => {
    const { operations, exchanges } = walletOf(account);
    // A limit of 0 also means 30. It applies to each list separately.
    const limit = number(body.limit) || 30;
    return { operations: { crypto: operations.slice(0, limit), fx: exchanges.slice(0, limit) } };
  },
  "GET /api/crypto/v2/operations/:id": ({ account, path }) => {
    const id = path.split("/").at(-1);
    const operation = walletOf(account).operations.find((known) => known.id === id);
    return operation ? { operation } : refuse("crypto_operation_not_found", {}, 404);
  },

  "POST /api/crypto/v2/deposit": oncePerRequest(deposit, (answer) => {
    // A repeat for a closed deposit is refused instead of replayed, so another deposit needs a new
    // request id.
    const { status } = answer.order as CryptoOperation;
    if (status === "completed" || status === "cancelled") refuse("crypto_deposit_request_closed");
  }),

  "POST /api/crypto/v2/fx/quote": ({ account, body }) => {
    const amount = readAmount(body.amount, "fx_amount_invalid");
    const direction = body.direction === "yer_to_usd" ? "yer_to_usd" : "usd_to_yer";
    const isFromDollars = direction === "usd_to_yer";
    // The amount is in the currency being given away; the other side is derived and rounded as
    // money.
    const usd = isFromDollars ? amount : toMoney(amount / RATE);
    const yer = isFromDollars ? toMoney(amount * RATE) : amount;
    const token = newToken();
    fxQuotesOf(account).set(token, { direction, usd, yer });
    const target = isFromDollars ? { target_yer: yer } : { target_usd: usd };
    return done({ quote: { token, rate_yer_per_usd: RATE, fee_percent: 0, ...target } });
  },
  "POST /api/crypto/v2/fx/execute": oncePerRequest(exchange),

  "POST /api/crypto/v2/send/quote": ({ account, body }) => {
    const amount = readAmount(body.amount_usd, "crypto_send_amount_invalid");
    const { currency, network } = readService(body, "crypto_send_currency_network_unavailable");
    const total = toMoney(amount + NETWORK_FEE + PLATFORM_FEE);
    const token = newToken();
    const quote = { amount, total, currency, network, address: text(body.address) };
    // An earlier quote of the same amount that is still stored counts as a repeat. The first quote
    // of 7 is marked, and `send` refuses it without deleting it. The second quote finds it, isn't
    // marked and goes through.
    const isRepeat = [...sendQuotesOf(account).values()].some((known) => known.amount === amount);
    sendQuotesOf(account).set(token, { ...quote, hasNewFee: amount === FEE_CHANGES_ONCE && !isRepeat });
    return done({
      quote: {
        ...{ token, currency, network },
        amount_usd: amount,
        network_fee_usd: NETWORK_FEE,
        platform_fee_usd: PLATFORM_FEE,
        total_fee_usd: NETWORK_FEE + PLATFORM_FEE,
        total_debit_usd: total,
      },
    });
  },
  "POST /api/crypto/v2/send": oncePerRequest(send),
};

function deposit({ account, body }: Call): Reply {
  const amount = readAmount(body.amount_usd, "crypto_deposit_amount_invalid");
  const { currency, network } = readService(body, "crypto_deposit_currency_network_unavailable");
  const hasCheckout = currency !== WITHOUT_CHECKOUT;
  // Without a payment page the order starts as `creating` and has no `checkout_url`, and the
  // reply's `checkout` is empty.
  const order = addOperation(account, {
    direction: "deposit",
    status: hasCheckout ? "awaiting_payment" : "creating",
    requested_usd: amount,
    fee_usd: 0,
    ...{ currency, network },
    ...(hasCheckout && { checkout_url: checkoutUrl(newToken()) }),
  });
  const expires_at = new Date(Date.now() + 60 * 60 * 1000).toISOString();
  return done({ order, checkout: isWaitingForPayment(order) ? { url: order.checkout_url, expires_at } : {} });
}

function exchange({ account, body }: Call): Reply {
  const quotes = fxQuotesOf(account);
  const quote = quotes.get(text(body.quote_token)) ?? refuse("fx_quote_invalid_or_expired");
  const { direction, usd, yer } = quote;
  const wallet = walletOf(account);
  const isFromDollars = direction === "usd_to_yer";
  // Checked before anything changes, so a refused exchange leaves the quote usable once there is
  // enough money.
  if (isFromDollars ? usd > wallet.dollars : yer > account.balance)
    refuse("fx_balance_or_quote_conflict", {}, 409);
  // A quote is good for one exchange.
  quotes.delete(text(body.quote_token));

  // The two sides must move in opposite directions: selling dollars lowers `dollars` and books a
  // credit in rials. Dollars are changed directly, rials only through the ledger.
  wallet.dollars = toMoney(wallet.dollars + (isFromDollars ? -usd : usd));
  book(account, {
    title: isFromDollars ? "مصارفة دولار إلى ريال" : "مصارفة ريال إلى دولار",
    category: "wallet",
    kind: isFromDollars ? "credit" : "debit",
    amount: yer,
  });
  const operation = {
    id: `fx_${randomBytes(8).toString("hex")}`,
    direction,
    usd_amount: usd,
    yer_amount: yer,
    status: "completed",
    created_at: writtenTime(Date.now()),
  };
  // Newest first, as the operations endpoint cuts the list from its start.
  wallet.exchanges.unshift(operation);
  // Compares what was paid: dollars in one direction, rials in the other.
  const hasBalances = (isFromDollars ? usd : yer) !== WITHOUT_BALANCES;
  return done({ operation, ...(hasBalances && { balances: balancesOf(account) }) });
}

function send({ account, body, breakConnection }: Call): Reply {
  const quotes = sendQuotesOf(account);
  const quote = quotes.get(text(body.quote_token)) ?? refuse("crypto_send_quote_invalid_or_expired");
  // The refusals from here to the balance check come before the quote is deleted, so after a wrong
  // password the same quote can be sent again.
  if (body.current_password !== account.password) refuse("current_password_invalid", {}, 403);
  if (quote.hasNewFee) refuse("crypto_send_fee_changed");
  const { amount, total, currency, network, address } = quote;
  if (total > walletOf(account).dollars) refuseForLackOfDollars();
  quotes.delete(text(body.quote_token));

  // Takes the total with its fees, the same figure that was compared with the balance, not just
  // the amount sent.
  reserve(account, total);
  const order = addOperation(account, {
    direction: "send",
    status: amount === IS_UNCERTAIN ? "submission_unknown" : "processing",
    requested_usd: amount,
    fee_usd: PLATFORM_FEE,
    network_fee_usd: NETWORK_FEE,
    total_fee_usd: NETWORK_FEE + PLATFORM_FEE,
    debited_usd: total,
    ...{ currency, network, address },
    ...(amount !== IS_UNCERTAIN && { txid: randomBytes(32).toString("hex") }),
  });
  // Has to follow the reservation and the new order, so that the money is gone although no reply
  // arrives. The client can only find out by repeating its request or listing the operations.
  if (amount === REPLY_IS_LOST) breakConnection();
  return done({ order, uncertain: amount === IS_UNCERTAIN });
}

/**
 * The return type `never` lets `send` carry on after the call without a `return`. The code travels
 * in the details, as the first argument is a text for the user.
 */
function refuseForLackOfDollars(): never {
  const message = "رصيد الدولار لا يكفي لهذا الإرسال مع رسومه.";
  const code = "INSUFFICIENT_BALANCE";
  const origin = { publicErrorCode: "USER_INSUFFICIENT_BALANCE", errorOrigin: "user_wallet" };
  refuse(message, { message, code, ...origin }, 409);
}

/** A repeated `client_request_id` gets the first reply, unless `check` now refuses it. */
function oncePerRequest(endpoint: (call: Call) => Reply, check?: (answer: Reply) => void): Endpoint {
  return (call) => {
    const requestId = text(call.body.client_request_id);
    // `cv2_`, letters or digits, `_` and 40 lowercase hex digits. A missing id fails as well, so
    // nothing runs without one.
    if (!/^cv2_[A-Za-z0-9]+_[0-9a-f]{40}$/.test(requestId)) refuse("client_request_id_invalid");
    // Deposits, exchanges and sends share this map, so an id must be unique across all three.
    const answers = answersOf(call.account);
    const known = answers.get(requestId);
    if (known) {
      check?.(known);
      // Marks a copy; the stored reply stays as it was.
      return { ...known, replayed: true };
    }
    const answer = endpoint(call);
    answers.set(requestId, answer);
    return answer;
  };
}

function readAmount(value: unknown, code: string): number {
  const amount = number(value);
  // Written so that NaN is refused too, along with zero and negative amounts.
  return amount > 0 ? amount : refuse(code);
}

function readService(body: Body, code: string): { currency: string; network: string } {
  // Currency and network must belong to the same service; two values that are only offered in
  // other pairs are refused.
  const isOffered = SERVICES.some(
    ({ currency, network }) => currency === body.currency && network === body.network,
  );
  if (!isOffered) refuse(code);
  return { currency: text(body.currency), network: text(body.network) };
}

const newToken = () => randomBytes(24).toString("hex");
