/*
 * Prices earlier package sales with today's catalogue. The catalogue is flattened once into a
 * record keyed by operator and offer id, and a history item is then looked up under a key built
 * the same way. Both sides pass through the same normalising functions, so a change to the key
 * must be made in the one place that both use.
 */
import { parseMoney } from "../../../lib/money";
import { firstText, text } from "../../../lib/text";
import { asList, asRecord, firstPresent, ownValue, type Values } from "../../../lib/values";
import { normalizeTelecomNetwork } from "../../../services/telecom/operators";
import { normalizeOfferId } from "../packages/packageCatalog";
import { readOfferId, type PackageHistoryItem } from "./packageHistory";

/** A package of today's catalogue with every field that the server sent. */
interface IndexedPackage extends Values {
  network: string;
  offerId: string;
  name: string;
  basePrice: number;
}

/** Today's packages by operator and offer id, so that earlier sales can be priced. */
export type PackageCatalogIndex = Readonly<Record<string, IndexedPackage>>;

/** The value as a price, or 0. */
export const parseNumericAmount = parseMoney;

const indexKey = (network: string, offerId: string) => `${network}:${normalizeOfferId(offerId)}`;

function indexPackage(network: string, source: unknown): [string, IndexedPackage][] {
  const pkg = asRecord(source);
  const offerId = normalizeOfferId(readOfferId(pkg));
  // A package without an id could never be looked up, so it adds no entry.
  if (!offerId) return [];
  const name = firstText(pkg.name, pkg.offer_name, pkg.title, pkg.package_name, "باقة");
  const price = firstPresent(pkg.price, pkg.selling_price, pkg.amount, pkg.basePrice, pkg.price_unite);
  // The spread comes first, so that the computed fields replace raw ones of the same name, such as
  // a basePrice sent as text.
  const entry = { ...pkg, network, offerId, name, basePrice: parseNumericAmount(price) };
  return [[indexKey(network, offerId), entry]];
}

export function buildPackageCatalogIndex(catalog: unknown): PackageCatalogIndex {
  // The catalogue nests operators, then groups, then lists of packages. A group that isn't a list
  // must not stop the others from being read.
  const entries = Object.entries(asRecord(asRecord(catalog).packages)).flatMap(([operator, groups]) => {
    const network = normalizeTelecomNetwork(operator);
    const packages = Object.values(asRecord(groups)).flatMap(asList);
    return packages.flatMap((pkg) => indexPackage(network, pkg));
  });
  // If an operator has the same offer id in two groups, the later package replaces the earlier
  // one.
  return Object.fromEntries(entries);
}

export function resolveCatalogPackageForHistory(
  item: { network?: unknown; offerId?: unknown },
  index: PackageCatalogIndex,
): IndexedPackage | null {
  const network = normalizeTelecomNetwork(item.network);
  const offerId = text(item.offerId);
  // An empty operator or id gives null without a look into the index.
  return (network && offerId && ownValue(index, indexKey(network, offerId))) || null;
}

/** An earlier sale at today's price. 0 means that it can't be repeated. */
interface PricedPackageItem extends PackageHistoryItem {
  basePrice: number;
  price: number;
  catalogMatched: boolean;
}

export function hydrateRecentPackageFromCatalog(
  item: PackageHistoryItem,
  index: PackageCatalogIndex,
): PricedPackageItem | null {
  // An item without an id gives null, whereas one that has left the catalogue is kept with price 0
  // and its old name.
  if (!item.offerId) return null;
  const entry = resolveCatalogPackageForHistory(item, index);
  if (!entry) return { ...item, basePrice: 0, price: 0, catalogMatched: false };
  const { name, offerId, basePrice } = entry;
  // The catalogue's name replaces all three name fields of the item, while historyAmount still
  // holds what was paid then.
  return {
    ...item,
    name,
    serviceName: name,
    pkgName: name,
    offerId,
    basePrice,
    price: basePrice,
    catalogMatched: true,
  };
}
