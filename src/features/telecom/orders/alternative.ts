/*
 * Turns a server's refusal of a package into an order for the package it suggests instead.
 * `getPackageAlternativeFromResponse` reads the suggestion from the reply,
 * `buildAlternativePreview` prices it, and `alternativeDraft` combines both into a draft. The
 * functions keep no state. Each of the first two returns null if it can't go on, so the caller
 * must test the result before the next step.
 */
import { parseMoney, roundMoney } from "../../../lib/money";
import { toNumber } from "../../../lib/numbers";
import { firstText } from "../../../lib/text";
import { asRecord, firstNonEmpty, firstPresent, isRecord, type Values } from "../../../lib/values";
import type { ReplyEnvelope } from "../../../services/replies";
import { normalizeTelecomNetwork, normalizeTelecomPhone } from "../../../services/telecom/operators";
import type { TelecomOrderDraft } from "./draft";
import { buildPackageDraft } from "./packageDraft";
import { quoteOrder, type OrderTerms } from "./pricing";

/** A package that suits the line, proposed by the server in place of the refused one. */
export interface TelecomPackageAlternative {
  /**
   * The id is the one field without which no alternative is returned. Missing names, networks and
   * action types get defaults instead.
   */
  offerId: string;
  name: string;
  providerAmount: number;
  walletAmount: number;
  policyRevision: number;
  serviceKey: string;
  network: string;
  phone: string;
  actionType: string;
  payload: Values;
}

export function getPackageAlternativeFromResponse(
  reply: ReplyEnvelope | null | undefined,
  network: string | null,
  phone: string,
): TelecomPackageAlternative | null {
  // The order is the priority: the reply itself comes before its two preflight parts. The
  // suggestion and its payload are looked up separately, so they may come from different places.
  const places = [reply, reply?.ymPreflight, reply?.preflight].map(asRecord);
  const suggestion = firstNonEmpty(...places.map((place) => place.suggestedAlternative));
  if (!isRecord(suggestion)) return null;
  const payload = firstNonEmpty(
    ...places.map((place) => place.alternativePayload),
    suggestion.alternativePayload,
  );
  // A payload is required even if the suggestion is complete, as it is handed on and later read
  // for the loan and the unit rate.
  if (!isRecord(payload)) return null;

  const offerId = firstText(
    payload.offerId,
    payload.offer_id,
    payload.packageCode,
    payload.package_code,
    suggestion.offerId,
    suggestion.offer_id,
  );
  // A missing value that was turned into text arrives as one of these words, and would otherwise
  // pass as an id.
  if (!offerId || offerId === "undefined" || offerId === "null") return null;

  return {
    offerId,
    name: firstText(
      suggestion.name,
      suggestion.title,
      suggestion.offerName,
      suggestion.offer_name,
      suggestion.serviceName,
      payload.serviceName,
      payload.name,
      "الباقة البديلة",
    ),
    providerAmount: parseMoney(
      firstPresent(
        suggestion.providerAmount,
        suggestion.provider_amount,
        payload.providerAmount,
        payload.provider_amount,
        payload.nominalAmount,
        payload.nominal_amount,
      ),
    ),
    walletAmount: parseMoney(
      firstPresent(
        suggestion.walletAmount,
        suggestion.expectedWalletAmount,
        payload.walletAmount,
        payload.expectedWalletAmount,
        suggestion.price,
        suggestion.basePrice,
        payload.price,
      ),
    ),
    policyRevision: toNumber(
      firstPresent(suggestion.policyRevision, payload.policyRevision, reply?.policyRevision),
    ),
    serviceKey: firstText(
      suggestion.serviceKey,
      suggestion.service_key,
      payload.serviceKey,
      payload.service_key,
    ).toLowerCase(),
    network: normalizeTelecomNetwork(firstNonEmpty(payload.network, suggestion.network, network, "ym")),
    phone: normalizeTelecomPhone(firstNonEmpty(payload.phone, payload.target_num, payload.number, phone)),
    actionType: firstText(payload.actionType, suggestion.actionType, "activate"),
    payload,
  };
}

interface AlternativePreview {
  /**
   * In lower case, as it is compared with the refused order's key and passed to the quote.
   */
  serviceKey: string;
  loan: number;
  nominalAmount: number;
  /** 0 if there is no price. */
  walletAmount: number;
  unitRate: number;
  policyRevision: number;
}

/** Prices the alternative on the terms of the refused order; null when it cannot be sold. */
export function buildAlternativePreview(
  alternative: TelecomPackageAlternative,
  refused: TelecomOrderDraft,
  terms: OrderTerms,
): AlternativePreview | null {
  const { offerId, payload, providerAmount } = alternative;
  // Without a provider amount there is nothing to price, even if the suggestion names a wallet
  // amount.
  if (providerAmount <= 0) return null;

  const serviceKey = firstText(
    alternative.serviceKey,
    payload.serviceKey,
    refused.serviceKey,
    "ym.package_standard",
  ).toLowerCase();
  const carriedLoan = parseMoney(firstPresent(payload.dynamicLoan, refused.dynamicLoan));
  // A postpaid account carries no loan. With a provider amount of 1200 and a loan of 300, the
  // nominal amount is 1500, but 1200 for a postpaid account.
  const loan = terms.accountType === "postpaid" ? 0 : carriedLoan;
  const nominalAmount = roundMoney(providerAmount + loan);
  const preview = { serviceKey, loan, nominalAmount };

  const quote = quoteOrder(terms.policy, { serviceKey, offerId, nominalAmount }, terms.northRate);
  // The policy's own quote wins over the server's figures, and brings its own unit rate and
  // revision.
  if (quote) {
    const { walletAmount, unitRate, policyRevision } = quote;
    return { ...preview, walletAmount, unitRate, policyRevision };
  }

  const { policyRevision } = alternative;
  const unitRate = parseMoney(payload.unitRate) || parseMoney(refused.unitRate);
  // The unit rate may be the refused order's, so it is applied only if the service is the same and
  // the server named a policy revision.
  const isSameService = serviceKey === refused.serviceKey && policyRevision > 0;
  // A nominal amount of 1500 at a unit rate of 1.2 gives 1800. A north rate of 0 counts as 1, so
  // it can't make the price 0.
  const byUnitRate = isSameService ? roundMoney(nominalAmount * unitRate * (terms.northRate || 1)) : 0;
  // The price that the server named comes before the calculated one. If both are 0, the preview is
  // still returned, with a wallet amount of 0.
  return { ...preview, walletAmount: alternative.walletAmount || byUnitRate, unitRate, policyRevision };
}

/**
 * Expects the preview that was built from the same alternative, as the name and id come from one
 * and the prices from the other.
 */
export function alternativeDraft(
  alternative: TelecomPackageAlternative,
  preview: AlternativePreview,
): TelecomOrderDraft {
  const { name, offerId, providerAmount, actionType } = alternative;
  return buildPackageDraft({ name, offerId, providerAmount }, preview, preview.loan, actionType);
}
