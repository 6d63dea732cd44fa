/*
 * Turns the server's catalogue reply into a sorted list of Yemen 4G packages without duplicates,
 * and answers questions about their sizes. normalizeYemen4gCatalog finds the network's entries,
 * reads each package with one set of field names and drops those that lack a needed value. The
 * lookups by size work on that list and share its tolerance. The identity from
 * getYemen4gPackageIdentity serves both to remove duplicates here and to remember the agent's
 * choice in the sale.
 */
import { positiveNumber, roundTo, toNumber } from "../../../lib/numbers";
import { firstText } from "../../../lib/text";
import { textOrder } from "../../../lib/textOrder";
import { asList, asRecord, isRecord, type Values } from "../../../lib/values";
import { isReadableCatalog } from "../catalog";
import { extractYemen4gPackageSizeGb } from "./yemen4gSize";

/** A Yemen 4G package, with all other fields that the server sent. */
export interface Yemen4gPackage {
  offerId: string;
  name: string;
  providerAmount: number;
  /** The server's exact wallet price, which an order has to confirm. */
  price: number;
  /** The same, rounded to the two decimals that are shown. */
  basePrice: number;
  /**
   * Not needed for a package to be listed, so it may be 0 here.
   */
  policyRevision: number;
  serviceKey: string;
  /**
   * In gigabytes. A package whose size cannot be read gets 0 and is dropped.
   */
  sizeGb: number;
  details: string;
  categoryId: string;
  /**
   * Looked up by the key of the group that held the package, even if the entry names a category id
   * of its own.
   */
  categoryTitle: string;
  actionType: string;
  [field: string]: unknown;
}

/**
 * Names are compared in lower case and without spaces, so new ones must be written that way:
 * "Yemen 4G" becomes "yemen4g" and matches.
 */
const NETWORK_NAMES = ["yemen4g", "y4g", "yemen_4g", "yemen-4g", "4g", "10", "يمنفورجي", "يمن4g"];
const DEFAULT_TITLE = "باقات يمن فورجي";
/** Sizes closer than this are the same size. */
const SIZE_TOLERANCE_GB = 0.01;

const firstPositive = (...values: unknown[]) => values.map(positiveNumber).find(Boolean) ?? 0;

const arabicOrder = textOrder("ar");
/**
 * Compares the rounded price, so 1000.001 and 1000.004 count as equal and the name decides.
 */
const byPriceAndName = (one: Yemen4gPackage, other: Yemen4gPackage) =>
  one.basePrice - other.basePrice || arabicOrder(one.name, other.name);

/** The record's entry for Yemen 4G, under any of the network's names. */
function entriesOfYemen4g(value: unknown): unknown[] {
  return Object.entries(asRecord(value))
    .filter(([network]) => NETWORK_NAMES.includes(network.toLowerCase().replace(/\s/g, "")))
    .map(([, entry]) => entry);
}

function readCategoryTitles(categories: unknown): Map<string, string> {
  // If an id occurs twice, the later title wins. Categories without an id are left out.
  return new Map(
    entriesOfYemen4g(categories)
      .flatMap(asList)
      .map(asRecord)
      .map((category): [string, string] => [
        firstText(category.id, category.category_id, category.categoryId),
        firstText(category.title, category.name, DEFAULT_TITLE),
      ])
      .filter(([id]) => id),
  );
}

function readPackage(entry: Values, categoryId: string, categoryTitle: string): Yemen4gPackage | null {
  const price = firstPositive(entry.price, entry.basePrice);
  // The raw entry is spread first, so that the fields read below replace raw ones of the same
  // name.
  const pkg: Yemen4gPackage = {
    ...entry,
    offerId: firstText(entry.offerId, entry.offer_id, entry.OFFER_ID),
    name: firstText(entry.name, entry.offer_name, entry.title),
    providerAmount: firstPositive(entry.providerAmount, entry.provider_amount),
    price,
    basePrice: roundTo(price, 2),
    policyRevision: toNumber(entry.policyRevision),
    serviceKey: firstText(entry.serviceKey, entry.service_key),
    sizeGb: extractYemen4gPackageSizeGb(entry),
    details: firstText(entry.details, entry.description),
    categoryId: firstText(entry.categoryId, entry.category_id, categoryId),
    categoryTitle,
    actionType: firstText(entry.actionType, entry.action_type, "activate"),
  };
  // The rounded price is tested, so a price of 0.004 becomes 0 and the package is dropped.
  const isComplete = pkg.offerId && pkg.name && pkg.providerAmount && pkg.basePrice && pkg.sizeGb;
  return isComplete ? pkg : null;
}

/**
 * One offer can appear with several action types, so the id alone is not enough. An empty type
 * counts as "activate": offer 77 gives "77:activate".
 */
export function getYemen4gPackageIdentity(pkg: Pick<Yemen4gPackage, "offerId" | "actionType">): string {
  return `${pkg.offerId}:${pkg.actionType || "activate"}`;
}

/** The packages that can be sold, smallest size first. */
export function normalizeYemen4gCatalog(reply: Values): Yemen4gPackage[] {
  if (!isReadableCatalog(reply)) return [];
  const titles = readCategoryTitles(reply.categories);
  const packages = new Map<string, Yemen4gPackage>();
  for (const groups of entriesOfYemen4g(reply.packages)) {
    // The packages may come as a plain list or as a record of lists by category. A plain list is
    // treated as one category named "default".
    const categories = Object.entries(Array.isArray(groups) ? { default: groups } : asRecord(groups));
    for (const [categoryId, list] of categories) {
      for (const entry of asList(list).filter(isRecord)) {
        const pkg = readPackage(entry, categoryId, titles.get(categoryId) ?? DEFAULT_TITLE);
        const identity = pkg && getYemen4gPackageIdentity(pkg);
        // The first package with an identity stays, and later ones with the same identity are
        // ignored.
        if (identity && !packages.has(identity)) packages.set(identity, pkg);
      }
    }
  }
  return [...packages.values()].sort((one, other) => {
    // Sizes that differ by no more than the tolerance are ordered by price: 1.5 and 1.505 GB are
    // 0.005 apart, so the cheaper comes first.
    const difference = one.sizeGb - other.sizeGb;
    return Math.abs(difference) > SIZE_TOLERANCE_GB ? difference : byPriceAndName(one, other);
  });
}

/** The packages of one size, cheapest first. */
export function findYemen4gPackagesBySize(
  packages: readonly Yemen4gPackage[],
  size: unknown,
): Yemen4gPackage[] {
  const wanted = positiveNumber(size);
  if (!wanted) return [];
  // filter makes a new array, so sorting it leaves the caller's list as it was.
  return packages.filter((pkg) => Math.abs(pkg.sizeGb - wanted) < SIZE_TOLERANCE_GB).sort(byPriceAndName);
}

/**
 * The distinct sizes in ascending order. The comparison is numeric because the default sort goes
 * by text and would put 10 before 2.
 */
export function listYemen4gPackageSizes(packages: readonly Yemen4gPackage[]): number[] {
  const sizes = packages.map((pkg) => roundTo(positiveNumber(pkg.sizeGb), 3)).filter(Boolean);
  return [...new Set(sizes)].sort((one, other) => one - other);
}

/**
 * Drops needless zeros, so "1.50" becomes "1.5". Text that is not a number gives an empty string.
 */
export function formatYemen4gSize(size: number | string): string {
  const gigabytes = Number(size);
  return Number.isFinite(gigabytes) ? String(roundTo(gigabytes, 3)) : "";
}
