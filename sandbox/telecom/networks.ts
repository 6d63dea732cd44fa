import type { NetworkKey } from "../../src/services/telecom/operators";

export type Network = NetworkKey;

/** The first two digits of each operator's numbers. */
const PREFIXES: Record<Network, string[]> = {
  ym: ["77", "78"],
  you: ["73"],
  sabafon: ["71"],
  way: ["70"],
  yemen4g: ["10"],
};

export const NETWORKS = Object.keys(PREFIXES) as Network[];

export function networkOf(phone: string): Network | undefined {
  if (phone.length !== 9) return undefined;
  return NETWORKS.find((network) => PREFIXES[network].includes(phone.slice(0, 2)));
}
