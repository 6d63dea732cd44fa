import { positiveNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { asList, asRecord, firstNonEmpty, type Values } from "../../../lib/values";
import { isNetworkKey, normalizeTelecomNetwork, type NetworkKey } from "../../../services/telecom/operators";
import { isReadableCatalog } from "../catalog";

type TargetAccount = "prepaid" | "postpaid" | "all";

/** An operator's package, with all other fields that the server sent. */
export interface TelecomPackage {
  name: string;
  /** The wallet price in the user's own region; 0 when the catalogue has none. */
  price: number;
  /** The operator's value of the package, which is what gets priced. */
  providerAmount: number;
  offerId: string;
  details: string;
  target_account: TargetAccount;
  target_tech: string;
  category_id: string;
  [field: string]: unknown;
}

export interface PackageCategory {
  id: string;
  title: string;
}

export interface TelecomCatalog {
  categories: Partial<Record<NetworkKey, PackageCategory[]>>;
  /** By operator and category id. */
  packages: Partial<Record<NetworkKey, Record<string, TelecomPackage[]>>>;
}

export const EMPTY_CATALOG: TelecomCatalog = { categories: {}, packages: {} };

/** Offer ids are compared in this form: line queries and the catalogue may write them differently. */
export const normalizeOfferId = (offerId: unknown): string => text(offerId).toUpperCase();

function normalizeTargetAccount(value: unknown): TargetAccount {
  const account = text(value).toLowerCase();
  if (/pre|مسبق/.test(account)) return "prepaid";
  return /post|فوترة|فاتورة/.test(account) ? "postpaid" : "all";
}

function normalizePackage(value: unknown): TelecomPackage {
  const raw = asRecord(value);
  return {
    ...raw,
    name: firstText(raw.name, raw.offer_name, "غير معروف"),
    price: positiveNumber(raw.price),
    providerAmount: positiveNumber(firstNonEmpty(raw.providerAmount, raw.provider_amount)),
    offerId: firstText(raw.offerId, raw.offer_id, raw.OFFER_ID),
    details: text(raw.details),
    target_account: normalizeTargetAccount(raw.target_account),
    target_tech: firstText(raw.target_tech, "none"),
    category_id: firstText(raw.category_id, raw.categoryId),
  };
}

function readCategories(list: unknown): PackageCategory[] {
  return asList(list)
    .map(asRecord)
    .map((category) => ({
      id: firstText(category.id, category.category_id),
      title: firstText(category.title, "باقات"),
    }))
    .filter((category) => category.id);
}

function readPackages(groups: unknown): Record<string, TelecomPackage[]> {
  return Object.fromEntries(
    Object.entries(asRecord(groups)).map(([id, packages]) => [id, asList(packages).map(normalizePackage)]),
  );
}

/** The entries of the operators that the app knows, each under its key. */
function byNetwork(value: unknown): [NetworkKey, unknown][] {
  return Object.entries(asRecord(value)).flatMap(([operator, entry]) => {
    const network = normalizeTelecomNetwork(operator);
    return isNetworkKey(network) ? [[network, entry]] : [];
  });
}

/** The catalogue that the server sent; an empty one when this version cannot read it. */
export function normalizeCatalogData(reply: Values): TelecomCatalog {
  if (!isReadableCatalog(reply)) return EMPTY_CATALOG;
  const catalog: TelecomCatalog = { categories: {}, packages: {} };
  for (const [network, list] of byNetwork(reply.categories)) {
    catalog.categories[network] = readCategories(list);
  }
  for (const [network, groups] of byNetwork(reply.packages)) {
    catalog.packages[network] = { ...catalog.packages[network], ...readPackages(groups) };
  }
  return catalog;
}
