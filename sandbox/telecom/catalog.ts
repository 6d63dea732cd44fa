import type { Account } from "../state/accounts";
import { categoriesOf, PACKAGES, serviceKeyOf, type Package } from "./packages";
import { NETWORKS, type Network } from "./networks";
import { tariffOf, unitRate, walletPrice } from "./tariff";

export function catalogOf(account: Account) {
  return {
    schemaVersion: 2,
    categories: Object.fromEntries(NETWORKS.map((network) => [network, categoriesOf(network)])),
    packages: Object.fromEntries(NETWORKS.map((network) => [network, packagesOf(account, network)])),
  };
}

/** A package with its price for this account. */
export function pricedPackage(account: Account, sold: Package) {
  const { network: _network, categoryId, ...entry } = sold;
  const serviceKey = serviceKeyOf(sold);
  return {
    ...entry,
    category_id: categoryId,
    serviceKey,
    price: walletPrice(account, serviceKey, entry.providerAmount, false),
    unitRate: unitRate(account, serviceKey, account.region),
    policyRevision: tariffOf(account).revision,
    actionType: "activate",
  };
}

function packagesOf(account: Account, network: Network) {
  const lists: Record<string, unknown[]> = {};
  for (const entry of PACKAGES.filter((listed) => listed.network === network)) {
    (lists[entry.categoryId] ??= []).push(pricedPackage(account, entry));
  }
  return lists;
}
