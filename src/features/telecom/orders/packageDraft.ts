/*
 * Prices a catalogue package and turns it into an order draft. The policy's quote comes first, and
 * the catalogue's own price is used only if there is no quote and no north rate. The resulting
 * quote can be handed to `buildPackageDraft` as its price, together with the loan it was made
 * with.
 */
import { positiveNumber, roundTo, toNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { firstNonEmpty, type Values } from "../../../lib/values";
import { SETTLEMENT_MODE_REGIONAL, type TelecomPolicy } from "../../../services/telecom/policyDocument";
import type { WalletQuote } from "../../../services/telecom/quotes";
import type { TelecomOrderDraft } from "./draft";
import { quoteOrder } from "./pricing";

/** The key of the policy's service that prices a catalogue package. */
export function packageServiceKey(network: string | null, pkg: Values): string {
  // A key named by the package wins. Otherwise it is built: network "ym" without a profile gives
  // "ym.package_standard". Without a network the key is empty, and the package gets no price.
  const named = firstText(pkg.serviceKey, pkg.service_key).toLowerCase();
  if (named) return named;
  const profile = text(firstNonEmpty(pkg.execution_profile, pkg.executionProfile, "package_standard"));
  return network && profile ? `${network}.${profile.toLowerCase()}` : "";
}

export interface PackageTerms {
  network: string | null;
  policy: TelecomPolicy;
  northRate: number;
}

/** The catalogue's own price, which is for the user's region. */
function catalogQuote(
  pkg: Values,
  service: { serviceKey: string; nominalAmount: number },
  extra: number,
  terms: PackageTerms,
): WalletQuote | null {
  // All three values are needed: the rate prices the loan, and the quote has to name a whole
  // policy revision above 0.
  const price = toNumber(pkg.price);
  const unitRate = toNumber(pkg.unitRate);
  const policyRevision = toNumber(pkg.policyRevision);
  if (price <= 0 || unitRate <= 0 || policyRevision <= 0 || !Number.isInteger(policyRevision)) return null;
  // The catalogue's price covers the package alone, so just the loan is multiplied by the rate:
  // price 1020, rate 1.02 and loan 500 give 1020 + 510 = 1530.
  return {
    policyRevision,
    serviceKey: service.serviceKey,
    nominalAmount: service.nominalAmount,
    providerAmount: service.nominalAmount,
    walletAmount: roundTo(price + extra * unitRate, 3),
    unitRate,
    exchangeRate: 1,
    providerRoute: terms.policy.sessionRegion,
    settlementMode: SETTLEMENT_MODE_REGIONAL,
  };
}

/** The wallet price of a catalogue package, with the loan that it pays off; null if it has no price. */
export function quotePackageWalletAmount(
  pkg: Values,
  loan: unknown,
  terms: PackageTerms,
): WalletQuote | null {
  const providerAmount = positiveNumber(firstNonEmpty(pkg.providerAmount, pkg.provider_amount));
  const serviceKey = packageServiceKey(terms.network, pkg);
  if (!providerAmount || !serviceKey) return null;

  const extra = positiveNumber(loan);
  const nominalAmount = providerAmount + extra;
  const offerId = firstText(pkg.offerId, pkg.offer_id);
  const quote = quoteOrder(terms.policy, { serviceKey, offerId, nominalAmount }, terms.northRate);
  // With a north rate a missing quote stays null, because the catalogue's price is regional and
  // would be wrong there.
  if (quote || terms.northRate > 0) return quote;
  return catalogQuote(pkg, { serviceKey, nominalAmount }, extra, terms);
}

type PackagePrice = Pick<WalletQuote, "walletAmount" | "policyRevision" | "serviceKey" | "unitRate">;

export function buildPackageDraft(
  pkg: Values,
  price: PackagePrice,
  loan: number,
  actionType = "activate",
): TelecomOrderDraft {
  // This is the package without its loan, which goes separately into `dynamicLoan`. `orderAmounts`
  // adds the two, so the quote's `providerAmount`, which includes the loan, would count it twice.
  // The wallet price below does include the loan.
  const providerAmount = positiveNumber(firstNonEmpty(pkg.providerAmount, pkg.provider_amount));
  return {
    name: firstText(pkg.name, pkg.offer_name, "باقة"),
    isRecharge: false,
    providerAmount,
    basePrice: providerAmount,
    dynamicLoan: loan,
    serviceKey: price.serviceKey,
    offerId: firstText(pkg.offerId, pkg.offer_id),
    expectedWalletAmount: price.walletAmount,
    walletPreview: price.walletAmount,
    policyRevision: price.policyRevision,
    unitRate: price.unitRate,
    actionType,
  };
}
