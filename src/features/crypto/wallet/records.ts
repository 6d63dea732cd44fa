import { normalizeUserRegion, type Region } from "../../../lib/regions";
import { firstText, text } from "../../../lib/text";
import { asList, asRecord, firstPresent, isRecord } from "../../../lib/values";

/*
 * The wallet's records. Fields that are passed on as the server sent them are `unknown`. Each reader also accepts its own
 * result, because cached copies are read with it again.
 */

export interface CryptoBalances {
  readonly region: Region;
  /** Rials. */
  readonly yer: string;
  /** Dollars free to use. */
  readonly usdAvailable: string;
  /** Dollars held for operations that are still open. */
  readonly usdReserved: string;
}

/** One currency on one network. */
export interface CryptoService {
  readonly currency: string;
  readonly network: string;
  readonly available: boolean;
  readonly minAmount?: unknown;
  readonly maxAmount?: unknown;
  readonly feeAmount?: unknown;
  readonly feePercent?: unknown;
}

type Sent<Field extends string> = Readonly<Partial<Record<Field, unknown>>>;

/** A deposit or a send. */
export type CryptoOperation = Sent<
  | "id"
  | "direction"
  | "status"
  | "requested_usd"
  | "fee_usd"
  | "network_fee_usd"
  | "total_fee_usd"
  | "debited_usd"
  | "credited_usd"
  | "currency"
  | "network"
  | "address"
  | "txid"
  | "checkout_url"
  | "failure_code"
  | "created_at"
  | "updated_at"
>;

/** One exchange between rials and dollars. */
export type CryptoFxOperation = Sent<
  "id" | "direction" | "usd_amount" | "yer_amount" | "status" | "created_at"
>;

export interface CryptoOperationsList {
  readonly crypto: readonly CryptoOperation[];
  readonly fx: readonly CryptoFxOperation[];
}

export type CryptoFxQuote = Sent<"token" | "rate_yer_per_usd" | "fee_percent" | "target_yer" | "target_usd">;

export type CryptoSendQuote = Sent<
  | "token"
  | "amount_usd"
  | "network_fee_usd"
  | "platform_fee_usd"
  | "total_fee_usd"
  | "total_debit_usd"
  | "currency"
  | "network"
>;

export interface CryptoDepositResult {
  /** The server has received the request before, and repeats its first reply. */
  readonly replayed: boolean;
  readonly checkoutUrl: string;
  readonly expiresAt?: unknown;
  readonly operation?: CryptoOperation;
}

export interface CryptoFxResult {
  /** The server has accepted the exchange but not carried it out yet. */
  readonly uncertain: boolean;
  readonly replayed: boolean;
  readonly operation?: CryptoFxOperation;
  readonly balances?: CryptoBalances;
}

export interface CryptoSendResult {
  /** There is no final result yet; the amount stays reserved. */
  readonly uncertain: boolean;
  readonly replayed: boolean;
  readonly operation?: CryptoOperation;
}

const HIDDEN_UNTIL_PAYABLE = ["creating", "submission_unknown"];

const decimalText = (...values: unknown[]) => text(firstPresent(...values, "0"));

export function normalizeBalances(source: unknown): CryptoBalances {
  const { region, YER, USD, yer, usdAvailable, usdReserved } = asRecord(source);
  const dollars = asRecord(USD);
  return {
    region: normalizeUserRegion(region),
    yer: decimalText(asRecord(YER).available, yer),
    usdAvailable: decimalText(dollars.available, usdAvailable),
    usdReserved: decimalText(dollars.reserved, usdReserved),
  };
}

/** In the server's order. */
export function normalizeServices(source: unknown): CryptoService[] {
  return asList(source)
    .map(asRecord)
    .map((service) => ({
      currency: text(service.currency).toUpperCase(),
      network: text(service.network).toUpperCase(),
      available: service.available !== false,
      minAmount: firstPresent(service.min_amount, service.minAmount),
      maxAmount: firstPresent(service.max_amount, service.maxAmount),
      feeAmount: firstPresent(service.fee_amount, service.feeAmount),
      feePercent: firstPresent(service.fee_percent, service.feePercent),
    }))
    .filter(({ currency, network }) => currency && network);
}

/** Leaves out deposits that have no payment page yet. */
export function normalizeOperations(source: unknown): CryptoOperationsList {
  const { crypto, fx } = asRecord(source);
  const isShown = ({ direction, status, checkout_url }: CryptoOperation) =>
    direction !== "deposit" || !HIDDEN_UNTIL_PAYABLE.includes(text(status)) || firstText(checkout_url) !== "";
  return { crypto: asList(crypto).filter(isRecord).filter(isShown), fx: asList(fx).filter(isRecord) };
}
