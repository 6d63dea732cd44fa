import type { Account, Region } from "../state/accounts";
import type { Route } from "../state/ledger";
import type { Network } from "./networks";
import { CROSS_REGION_RATE, SERVICES, storedPrices, tariffOf, unitRate } from "./tariff";

const CROSS_REGION_NETWORKS: Network[] = ["ym", "yemen4g"];

const MODES: Record<Region, Record<Network, string[]>> = {
  south: {
    ym: ["recharge_standard"],
    you: ["recharge_open", "dealer_instant"],
    sabafon: [],
    yemen4g: ["recharge_standard"],
    way: [],
  },
  north: {
    ym: ["recharge_standard"],
    you: ["recharge_open", "dealer_instant"],
    sabafon: ["postpaid_recharge", "units_open", "dealer_instant"],
    yemen4g: ["recharge_standard"],
    way: [],
  },
};

/** The document from which the app calculates telecom prices. */
export function policyOf(account: Account) {
  const isSouth = account.region === "south";
  return {
    schemaVersion: 2,
    loaded: true,
    revision: tariffOf(account).revision,
    sessionRegion: account.region,
    regionalRoute: account.region,
    networks: networksOn(account, account.region),
    services: Object.fromEntries(Object.keys(SERVICES).map((key) => [key, serviceEntry(account, key)])),
    crossRegion: {
      available: isSouth,
      enabled: isSouth,
      exchangeRate: isSouth ? CROSS_REGION_RATE : 0,
      eligibleNetworks: CROSS_REGION_NETWORKS,
      eligiblePrefixes: ["77", "78", "10"],
      networks: isSouth ? networksOn(account, "north", CROSS_REGION_NETWORKS) : {},
    },
  };
}

export function isCrossRegionNetwork(network: Network): boolean {
  return CROSS_REGION_NETWORKS.includes(network);
}

export function offersMode(region: Region, network: Network, mode: string): boolean {
  return MODES[region][network].includes(mode);
}

function networksOn(account: Account, route: Route, networks = Object.keys(MODES[route]) as Network[]) {
  const modesOf = (network: Network) =>
    MODES[route][network].map((key) => {
      const serviceKey = `${network}.${key}` as const;
      const isUnified = "unified" in (SERVICES[serviceKey]?.rates ?? {});
      return {
        key,
        serviceKey,
        label: SERVICES[serviceKey]?.label,
        unitRate: unitRate(account, serviceKey, route),
        rateKey: isUnified ? "unified" : route,
      };
    });
  return Object.fromEntries(networks.map((network) => [network, { rechargeModes: modesOf(network) }]));
}

function serviceEntry(account: Account, serviceKey: string) {
  const { label, rates, isStored } = SERVICES[serviceKey as keyof typeof SERVICES]!;
  const network = serviceKey.split(".")[0] as Network;
  const isUnified = "unified" in rates;
  const { hasPrices } = tariffOf(account);
  const priced = Object.keys(rates).map((name) => [
    name,
    unitRate(account, serviceKey, name === "north" ? "north" : "south"),
  ]);
  return {
    serviceKey,
    network,
    label,
    pricingScope: isUnified ? "unified" : "regional",
    pricingMode: isStored ? "stored_package" : "amount",
    crossRegionEnabled: isCrossRegionNetwork(network),
    rates: hasPrices && !isStored ? Object.fromEntries(priced) : {},
    offers: hasPrices && isStored ? storedPrices(account, serviceKey) : {},
  };
}
