import { positiveNumber, roundTo, toNumber } from "../../lib/numbers";
import { normalizeUserRegion, type Region } from "../../lib/regions";
import { text } from "../../lib/text";
import { asRecord, ownValue } from "../../lib/values";
import { LOCAL_PHONE_LENGTH } from "./operators";
import {
  cleanRechargeModes,
  SETTLEMENT_MODE_REGIONAL,
  SETTLEMENT_MODE_SOUTH_TO_NORTH,
  type RechargeMode,
  type TelecomPolicy,
  type TelecomService,
} from "./policyDocument";

type MaybePolicy = TelecomPolicy | null | undefined;

/** The recharge modes offered for an operator on a settlement route. */
export function getRechargeModes(
  policy: MaybePolicy,
  network: string | null | undefined,
  settlementMode: string = SETTLEMENT_MODE_REGIONAL,
): RechargeMode[] {
  if (policy?.loaded !== true) return [];
  const { networks } = settlementMode === SETTLEMENT_MODE_SOUTH_TO_NORTH ? policy.crossRegion : policy;
  return cleanRechargeModes(ownValue(networks, text(network).toLowerCase())?.rechargeModes);
}

/** The wanted mode, else the only one. Empty if the user has to choose. */
export function resolveRechargeModeSelection(modes: readonly RechargeMode[], wantedKey = ""): string {
  const offered = cleanRechargeModes(modes);
  const wanted = offered.find((mode) => mode.key === text(wantedKey));
  return (wanted ?? (offered.length === 1 ? offered[0] : undefined))?.key ?? "";
}

export function getRechargeModeByKey(modes: readonly RechargeMode[], key: string): RechargeMode | null {
  return cleanRechargeModes(modes).find((mode) => mode.key === text(key)) ?? null;
}

function findService(policy: MaybePolicy, serviceKey?: string): TelecomService | undefined {
  return ownValue(policy?.services ?? {}, text(serviceKey).toLowerCase());
}

/** Wallet rials per rial of nominal value; 0 when the service has no price on the route. */
export function getTelecomServiceUnitRate(policy: MaybePolicy, serviceKey: string, route = "south"): number {
  const service = findService(policy, serviceKey);
  const rateName = service?.pricingScope === "unified" ? "unified" : normalizeUserRegion(route);
  return positiveNumber(service?.rates[rateName]);
}

export interface WalletQuoteRequest {
  serviceKey?: string;
  /** What the operator credits, in rials. */
  nominalAmount: number | string;
  offerId?: string;
  settlementMode?: string;
  /** "north" or "south"; without it the settlement mode and the policy's region decide. */
  providerRoute?: string;
  /** Overrides the policy's cross-region rate. */
  exchangeRate?: number;
}

/** The wallet price of one telecom order, in rials. */
export interface WalletQuote {
  policyRevision: number;
  serviceKey: string;
  nominalAmount: number;
  providerAmount: number;
  /** With up to 3 decimals. */
  walletAmount: number;
  unitRate: number;
  exchangeRate: number;
  providerRoute: Region;
  settlementMode: string;
}

type Price = Pick<WalletQuote, "walletAmount" | "unitRate">;

const isWholePositive = (value: number) => Number.isSafeInteger(value) && value >= 1;

/** The order's share of the package's stored price, exact to the thousandth of a rial. */
function storedPackagePrice(offer: unknown, route: Region, nominalAmount: number): Price | null {
  const { baseMillis, prices } = asRecord(offer);
  const base = Number(baseMillis);
  const price = Number(asRecord(prices)[route]);
  const nominal = Math.round(nominalAmount * 1000);
  if (!isWholePositive(base) || !isWholePositive(price) || !Number.isSafeInteger(nominal)) return null;
  const millis = (BigInt(nominal) * BigInt(price) + BigInt(base) / 2n) / BigInt(base);
  return { walletAmount: Number(millis) / 1000, unitRate: price / base };
}

function unitPrice(unitRate: number, nominalAmount: number): Price | null {
  return unitRate > 0 ? { walletAmount: roundTo(nominalAmount * unitRate, 3), unitRate } : null;
}

function providerRouteOf(policy: MaybePolicy, { providerRoute, settlementMode }: WalletQuoteRequest): Region {
  if (providerRoute) return normalizeUserRegion(providerRoute);
  return settlementMode === SETTLEMENT_MODE_SOUTH_TO_NORTH ? "north" : (policy?.sessionRegion ?? "south");
}

/** Null when the policy cannot price the order. */
export function quoteTelecomWalletAmount(
  policy: MaybePolicy,
  request: WalletQuoteRequest,
): WalletQuote | null {
  const { settlementMode = SETTLEMENT_MODE_REGIONAL } = request;
  const serviceKey = text(request.serviceKey).toLowerCase();
  const nominalAmount = positiveNumber(request.nominalAmount);
  if (!nominalAmount) return null;

  const providerRoute = providerRouteOf(policy, request);
  const service = findService(policy, serviceKey);
  const price =
    service?.pricingMode === "stored_package"
      ? storedPackagePrice(ownValue(service.offers, text(request.offerId)), providerRoute, nominalAmount)
      : unitPrice(getTelecomServiceUnitRate(policy, serviceKey, providerRoute), nominalAmount);
  if (!price) return null;

  const isCrossRegion = settlementMode === SETTLEMENT_MODE_SOUTH_TO_NORTH;
  const exchangeRate = isCrossRegion ? toNumber(request.exchangeRate || policy?.crossRegion.exchangeRate) : 1;
  if (exchangeRate <= 0) return null;

  return {
    policyRevision: positiveNumber(policy?.revision),
    serviceKey,
    nominalAmount,
    providerAmount: nominalAmount,
    walletAmount: isCrossRegion ? roundTo(price.walletAmount * exchangeRate, 3) : price.walletAmount,
    unitRate: price.unitRate,
    exchangeRate,
    providerRoute,
    settlementMode,
  };
}

/** Whether a wallet of the south may pay for this line on the north route. */
export function isCrossRegionEligiblePhone(
  policy: TelecomPolicy,
  phone: string,
  network?: string | null,
): boolean {
  const { eligibleNetworks, eligiblePrefixes } = policy.crossRegion;
  const digits = text(phone).replace(/\D/g, "");
  return (
    eligibleNetworks.includes(text(network).toLowerCase()) &&
    digits.length === LOCAL_PHONE_LENGTH &&
    eligiblePrefixes.some((prefix) => digits.startsWith(prefix))
  );
}

/** Whether a user of the south may send the order on the north route. */
export function canUseCrossRegion(policy: MaybePolicy, phone: string, network?: string | null): boolean {
  if (policy?.loaded !== true || policy.source === "builtin") return false;
  const { available, enabled, exchangeRate } = policy.crossRegion;
  return (
    policy.sessionRegion === "south" &&
    available &&
    enabled &&
    exchangeRate > 0 &&
    isCrossRegionEligiblePhone(policy, phone, network)
  );
}
