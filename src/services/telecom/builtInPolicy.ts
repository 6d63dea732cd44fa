/*
 * Builds a complete telecom policy from one table of services per operator, without asking the
 * server. The region is normalised first; then the table is read twice, once for all services
 * whatever the region, and once per operator for the recharge modes of that region. Both readings
 * form their keys with the same function, so the serviceKey of a mode finds its entry in
 * `services`. Cross-region settlement starts switched off.
 */
import { normalizeUserRegion, type Region } from "../../lib/regions";
import { SUPPORTED_NETWORK_KEYS, type NetworkKey } from "./operators";
import {
  CROSS_REGION_NETWORKS,
  CROSS_REGION_PREFIXES,
  SETTLEMENT_MODE_SOUTH_TO_NORTH,
  TELECOM_POLICY_SCHEMA_VERSION,
  type RechargeMode,
  type TelecomPolicy,
  type TelecomService,
} from "./policyDocument";

const BOTH: readonly Region[] = ["south", "north"];
const NORTH: readonly Region[] = ["north"];

/** `rechargesIn` names the regions in which a line can be recharged by the service. */
const builtIn = (
  name: string,
  label: string,
  pricingScope: TelecomService["pricingScope"],
  crossRegionEnabled: boolean,
  rechargesIn: readonly Region[],
) => ({ name, label, pricingScope, crossRegionEnabled, rechargesIn });

type BuiltInService = ReturnType<typeof builtIn>;

/**
 * An empty rechargesIn, as on the packages, keeps a service in the list of services but out of the
 * recharge modes. The Record type demands a row for every NetworkKey, so an operator without
 * services still needs its empty list.
 */
const SERVICES: Readonly<Record<NetworkKey, readonly BuiltInService[]>> = {
  ym: [
    builtIn("recharge_standard", "سداد رصيد", "unified", true, BOTH),
    builtIn("package_standard", "باقات يمن موبايل", "unified", true, []),
  ],
  yemen4g: [
    builtIn("recharge_standard", "سداد رصيد", "regional", true, BOTH),
    builtIn("package_standard", "باقات يمن فورجي", "regional", true, []),
    builtIn("package_change", "تغيير باقة يمن فورجي", "regional", true, []),
  ],
  you: [
    builtIn("recharge_open", "رصيد مفتوح", "regional", false, BOTH),
    builtIn("dealer_instant", "شحن فوري جملة ديلر", "regional", false, BOTH),
  ],
  sabafon: [
    builtIn("postpaid_recharge", "فوترة", "regional", false, NORTH),
    builtIn("units_open", "وحدات مفتوح", "regional", false, NORTH),
    builtIn("dealer_instant", "شحن فوري جملة ديلر", "regional", false, NORTH),
  ],
  way: [],
};

/**
 * The name alone isn't unique: both ym and yemen4g have "recharge_standard". Without the operator
 * in front, one would overwrite the other when the services are turned into an object.
 */
const serviceKeyOf = (network: NetworkKey, { name }: BuiltInService) => `${network}.${name}`;

function telecomServices(): TelecomService[] {
  return (Object.keys(SERVICES) as NetworkKey[]).flatMap((network) =>
    SERVICES[network].map((service) => ({
      serviceKey: serviceKeyOf(network, service),
      network,
      label: service.label,
      pricingScope: service.pricingScope,
      crossRegionEnabled: service.crossRegionEnabled,
      pricingMode: "amount",
      offers: {},
      rates: {},
    })),
  );
}

/**
 * For sabafon this gives three modes in the north and none in the south. The rateKey of ym's
 * recharge is "unified" in both regions, while that of "recharge_open" of you is "south" or
 * "north".
 */
function rechargeModes(network: NetworkKey, region: Region): RechargeMode[] {
  return SERVICES[network]
    .filter((service) => service.rechargesIn.includes(region))
    .map((service) => ({
      key: service.name,
      serviceKey: serviceKeyOf(network, service),
      label: service.label,
      unitRate: 0,
      rateKey: service.pricingScope === "unified" ? "unified" : region,
    }));
}

/** The services and recharge modes until the server's policy arrives. It has no prices. */
export function createBuiltInTelecomPolicy(region?: string | null): TelecomPolicy {
  // Everything that depends on the region uses this one value, so the route and the rate keys
  // can't disagree.
  const sessionRegion = normalizeUserRegion(region);
  return {
    schemaVersion: TELECOM_POLICY_SCHEMA_VERSION,
    revision: 0,
    loaded: true,
    source: "builtin",
    sessionRegion,
    regionalRoute: sessionRegion,
    receivedAt: 0,
    networks: Object.fromEntries(
      SUPPORTED_NETWORK_KEYS.map((network) => [
        network,
        { rechargeModes: rechargeModes(network, sessionRegion) },
      ]),
    ),
    services: Object.fromEntries(telecomServices().map((service) => [service.serviceKey, service])),
    crossRegion: {
      mode: SETTLEMENT_MODE_SOUTH_TO_NORTH,
      available: false,
      enabled: false,
      providerRoute: "north",
      exchangeRate: 0,
      eligibleNetworks: [...CROSS_REGION_NETWORKS],
      eligiblePrefixes: [...CROSS_REGION_PREFIXES],
      networks: {},
    },
  };
}
