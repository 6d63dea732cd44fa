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
  network: NetworkKey,
  name: string,
  label: string,
  pricingScope: TelecomService["pricingScope"],
  crossRegionEnabled: boolean,
  rechargesIn: readonly Region[],
) => ({ network, name, label, pricingScope, crossRegionEnabled, rechargesIn });

type BuiltInService = ReturnType<typeof builtIn>;

const SERVICES: readonly BuiltInService[] = [
  builtIn("ym", "recharge_standard", "سداد رصيد", "unified", true, BOTH),
  builtIn("ym", "package_standard", "باقات يمن موبايل", "unified", true, []),
  builtIn("yemen4g", "recharge_standard", "سداد رصيد", "regional", true, BOTH),
  builtIn("yemen4g", "package_standard", "باقات يمن فورجي", "regional", true, []),
  builtIn("yemen4g", "package_change", "تغيير باقة يمن فورجي", "regional", true, []),
  builtIn("you", "recharge_open", "رصيد مفتوح", "regional", false, BOTH),
  builtIn("you", "dealer_instant", "شحن فوري جملة ديلر", "regional", false, BOTH),
  builtIn("sabafon", "postpaid_recharge", "فوترة", "regional", false, NORTH),
  builtIn("sabafon", "units_open", "وحدات مفتوح", "regional", false, NORTH),
  builtIn("sabafon", "dealer_instant", "شحن فوري جملة ديلر", "regional", false, NORTH),
];

const serviceKeyOf = ({ network, name }: BuiltInService) => `${network}.${name}`;

function telecomService(service: BuiltInService): TelecomService {
  const { network, label, pricingScope, crossRegionEnabled } = service;
  return {
    serviceKey: serviceKeyOf(service),
    network,
    label,
    pricingScope,
    crossRegionEnabled,
    pricingMode: "amount",
    offers: {},
    rates: {},
  };
}

function rechargeModes(network: NetworkKey, region: Region): RechargeMode[] {
  return SERVICES.filter(
    (service) => service.network === network && service.rechargesIn.includes(region),
  ).map((service) => ({
    key: service.name,
    serviceKey: serviceKeyOf(service),
    label: service.label,
    unitRate: 0,
    rateKey: service.pricingScope === "unified" ? "unified" : region,
  }));
}

/** The services and recharge modes until the server's policy arrives. It has no prices. */
export function createBuiltInTelecomPolicy(region?: string | null): TelecomPolicy {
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
    services: Object.fromEntries(SERVICES.map((service) => [serviceKeyOf(service), telecomService(service)])),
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
