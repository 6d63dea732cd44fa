/*
 * Builds a policy for tests by passing a small document through the real normalizer, so tests get
 * the shape that the app works with.
 */
import { normalizeTelecomPolicy, type TelecomPolicy } from "../../../services/telecom/policyDocument";

/** A policy of the south with one priced service per kind; for tests. */
export function policyAt(revision: number, unifiedRate: number): TelecomPolicy {
  const service = { network: "ym", pricingScope: "unified", rates: { unified: unifiedRate } };
  const policy = normalizeTelecomPolicy({
    schemaVersion: 2,
    success: true,
    revision,
    sessionRegion: "south",
    networks: {},
    services: { "ym.recharge_standard": service, "ym.package_standard": service },
    crossRegion: { available: true, enabled: true, exchangeRate: 0.3 },
  });
  // A refused document stops the test here, instead of failing later on an empty policy.
  if (!policy) throw new Error("The test policy was refused.");
  return policy;
}
