/*
 * Tells whether a network sells fixed amounts in a region, and picks those amounts from the
 * catalogue. The execution profile links the two: without one, the list is empty and
 * quickOrderKind takes the network as open to other amounts.
 */
import { normalizeUserRegion, type Region } from "../../../lib/regions";
import { firstText, text } from "../../../lib/text";
import { ownValue } from "../../../lib/values";
import { isNetworkKey, type NetworkKey } from "../../../services/telecom/operators";
import type { TelecomCatalog, TelecomPackage } from "../packages/packageCatalog";

/** In these regions the operator's lines are recharged by fixed amounts. The profile marks them in the catalogue. */
const PROFILES: Readonly<Record<NetworkKey, Partial<Record<Region, string>>>> = {
  ym: {},
  you: {},
  sabafon: { south: "south_credit_categories" },
  way: { south: "credit_categories", north: "credit_categories" },
  yemen4g: {},
};

/**
 * Only own keys count, so a network called "constructor" gives an empty profile and not an
 * inherited member. Case doesn't matter: "WAY" finds way.
 */
export function getFixedCreditExecutionProfile(network: unknown, region?: unknown): string {
  return ownValue(PROFILES, text(network).toLowerCase())?.[normalizeUserRegion(region)] ?? "";
}

export function getFixedCreditPackageIdentity(category: TelecomPackage | null | undefined): string {
  return category?.offerId ?? "";
}

/** The fixed amounts on offer, smallest first. */
export function listFixedCreditPackages(
  catalog: TelecomCatalog,
  network: unknown,
  region?: unknown,
): TelecomPackage[] {
  const networkKey = text(network).toLowerCase();
  const profile = getFixedCreditExecutionProfile(networkKey, region);
  // An empty profile has to stop here, or packages without a profile would match it in the filter
  // below.
  if (!profile || !isNetworkKey(networkKey)) return [];
  // Categories are merged into one list. The filter makes a new array, so the sort leaves the
  // catalogue's own order alone.
  return Object.values(catalog.packages[networkKey] ?? {})
    .flat()
    .filter(
      (pkg) =>
        firstText(pkg.execution_profile, pkg.executionProfile).toLowerCase() === profile &&
        getFixedCreditPackageIdentity(pkg) &&
        pkg.providerAmount > 0 &&
        pkg.price > 0,
    )
    .sort((one, other) => one.providerAmount - other.providerAmount);
}
