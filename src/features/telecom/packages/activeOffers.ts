import { parseMoney } from "../../../lib/money";
import { firstText, text } from "../../../lib/text";
import { asList, asRecord, type Values } from "../../../lib/values";
import type { NetworkKey } from "../../../services/telecom/operators";
import {
  normalizeOfferId,
  type PackageCategory,
  type TelecomCatalog,
  type TelecomPackage,
} from "./packageCatalog";

/** Whether the line's current offer costs something, so that it can be bought again. */
export function isRenewableActiveOffer(offer: Values | null | undefined): boolean {
  return parseMoney(offer?.amount) > 0 || parseMoney(offer?.price_unite) > 0;
}

/** The date alone of an offer's date and time. */
export function formatOfferDate(value: unknown): string {
  const date = text(value);
  return /^(undefined|null)$/i.test(date) ? "" : (date.split(/[T ]/)[0] ?? "");
}

export interface ListedPackage {
  pkg: TelecomPackage;
  category: PackageCategory;
}

/** An offer that runs on the line now. */
export interface ActiveOfferEntry {
  displayName: string;
  endDate: string;
  /** Its package in today's catalogue; null if it isn't sold any more. */
  listed: ListedPackage | null;
}

function findByOfferId(catalog: TelecomCatalog, network: NetworkKey, offerId: string): ListedPackage | null {
  const wanted = normalizeOfferId(offerId);
  if (!wanted) return null;
  for (const category of catalog.categories[network] ?? []) {
    const pkg = catalog.packages[network]?.[category.id]?.find(
      (listed) => normalizeOfferId(listed.offerId) === wanted,
    );
    if (pkg) return { pkg, category };
  }
  return null;
}

/** The line's offers that can be bought again. */
export function listActiveOffers(
  lineData: Values | null,
  catalog: TelecomCatalog,
  network: NetworkKey,
): ActiveOfferEntry[] {
  return asList(lineData?.CurrentOffers)
    .map(asRecord)
    .filter(isRenewableActiveOffer)
    .map((offer) => {
      const listed = findByOfferId(catalog, network, firstText(offer.offer_id, offer.offerId));
      return {
        displayName: firstText(offer.offer_name, offer.offerName, listed?.pkg.name, "باقة نشطة"),
        endDate: formatOfferDate(firstText(offer.exp_date, offer.offerEndDate)),
        listed,
      };
    });
}
