import { parseMoney, roundMoney } from "../../../lib/money";
import {
  SETTLEMENT_MODE_REGIONAL,
  SETTLEMENT_MODE_SOUTH_TO_NORTH,
  type TelecomPolicy,
} from "../../../services/telecom/policyDocument";
import { quoteTelecomWalletAmount, type WalletQuote } from "../../../services/telecom/quotes";
import type { TelecomOrderDraft } from "./draft";

export interface NorthSwitch {
  isNorthMode: boolean;
  northEnabled: boolean;
  northExchangeRate: number;
}

/** The exchange rate of an order that goes through the northern account; 0 for every other order. */
export function activeNorthRate({ isNorthMode, northEnabled, northExchangeRate }: NorthSwitch): number {
  const isActive = isNorthMode && northEnabled && Number.isFinite(northExchangeRate) && northExchangeRate > 0;
  return isActive ? northExchangeRate : 0;
}

export function settlementMode(northRate: number): string {
  return northRate > 0 ? SETTLEMENT_MODE_SOUTH_TO_NORTH : SETTLEMENT_MODE_REGIONAL;
}

interface PricedService {
  serviceKey?: string;
  offerId?: string;
  nominalAmount: number;
}

/** The wallet price of any telecom order; null when the policy has none. */
export function quoteOrder(policy: TelecomPolicy, service: PricedService, northRate = 0): WalletQuote | null {
  if (!service.serviceKey || service.nominalAmount <= 0) return null;
  return quoteTelecomWalletAmount(policy, {
    ...service,
    settlementMode: settlementMode(northRate),
    providerRoute: northRate > 0 ? "north" : policy.sessionRegion,
    exchangeRate: northRate,
  });
}

export interface OrderTerms {
  policy: TelecomPolicy;
  accountType: string;
  northRate: number;
}

export interface OrderAmounts {
  loan: number;
  /** The amount that the operator credits, including a loan that is paid off. */
  nominalAmount: number;
  /** The wallet price, or 0 if there is none. */
  expectedWalletAmount: number;
  /** The policy behind the price. */
  policyRevision: number;
}

function baseAmount(draft: TelecomOrderDraft): number {
  const amounts = [draft.providerAmount, draft.basePrice, draft.isRecharge ? draft.customerEnteredAmount : 0];
  return amounts.map(parseMoney).find((amount) => amount > 0) ?? 0;
}

/** True if the draft's price is newer than the quote: confirmed under a newer policy, or named by the server. */
function isOutdated(quote: WalletQuote, draft: TelecomOrderDraft): boolean {
  const confirmed = draft.policyRevision ?? 0;
  return (
    quote.policyRevision < confirmed || (draft.isServerPrice === true && quote.policyRevision === confirmed)
  );
}

export function orderAmounts(draft: TelecomOrderDraft, terms: OrderTerms): OrderAmounts {
  const loan = terms.accountType === "postpaid" ? 0 : parseMoney(draft.dynamicLoan);
  const nominalAmount = roundMoney(baseAmount(draft) + loan);
  const { serviceKey, offerId } = draft;
  const quote = quoteOrder(terms.policy, { serviceKey, offerId, nominalAmount }, terms.northRate);
  const draftPrice = parseMoney(draft.expectedWalletAmount ?? draft.walletPreview);

  if (quote && !(draftPrice > 0 && isOutdated(quote, draft))) {
    const { walletAmount, policyRevision } = quote;
    return { loan, nominalAmount, expectedWalletAmount: walletAmount, policyRevision };
  }
  const policyRevision = draft.policyRevision || terms.policy.revision;
  return { loan, nominalAmount, expectedWalletAmount: draftPrice, policyRevision };
}
