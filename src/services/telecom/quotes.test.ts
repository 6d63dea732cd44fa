/*
 * Tests the wallet prices, recharge mode choices and north-route permission that quotes.ts derives
 * from a policy. The fixture policy passes through normalizeTelecomPolicy first, so the functions
 * get the same cleaned shape as in the app. Price rows follow one path: find the service, price it
 * by rate or stored offer on the route, then apply the exchange rate if the order is cross-region.
 * A quote that can't complete a step is null, not zero.
 */
import { createBuiltInTelecomPolicy } from "./builtInPolicy";
import { normalizeTelecomPolicy, SETTLEMENT_MODE_SOUTH_TO_NORTH, type TelecomPolicy } from "./policyDocument";
import {
  canUseCrossRegion,
  getRechargeModes,
  quoteTelecomWalletAmount,
  resolveRechargeModeSelection,
} from "./quotes";

const modes = [
  { key: "recharge_open", label: "رصيد مفتوح" },
  { key: "dealer_instant", label: "شحن فوري" },
];

/**
 * The changes replace whole top-level fields: `crossRegion: {}` removes the exchange rate along
 * with both flags. No region is named, so the policy belongs to the south.
 */
function policyWith(changes: object = {}): TelecomPolicy {
  const policy = normalizeTelecomPolicy({
    schemaVersion: 2,
    RC: 1,
    revision: 7,
    networks: { you: { rechargeModes: modes }, ym: { rechargeModes: modes.slice(0, 1) } },
    services: {
      "ym.recharge": { network: "ym", pricingScope: "unified", rates: { unified: 1.05 } },
      "you.open": { network: "you", rates: { south: 1.02, north: 1.04 } },
      "ym.half": { network: "ym", rates: { south: 0.5005 } },
      "ym.package": {
        network: "ym",
        pricingMode: "stored_package",
        offers: {
          A1: { baseMillis: 500, prices: { south: 520, north: 540 } },
          A2: { baseMillis: 2, prices: { south: 1 } },
          A3: { baseMillis: 2.5, prices: { south: 1 } },
          BIG: { baseMillis: 9_007_199_254_740_991, prices: { south: 9_007_199_254_740_990 } },
        },
      },
    },
    crossRegion: { available: true, enabled: true, exchangeRate: 0.3 },
    ...changes,
  });
  // Quoting accepts a null policy and answers null, so a refused fixture would let the tests that
  // expect null pass for the wrong reason.
  if (!policy) throw new Error("The test's policy was refused.");
  return policy;
}

const crossRegion = { settlementMode: SETTLEMENT_MODE_SOUTH_TO_NORTH };

// Stored prices are computed in whole thousandths, with half the base added before dividing. For
// A2, 0.003 becomes 3, and (3 × 1 + 1) / 2 gives 2, which is 0.002. For BIG the product is near
// 7.2e31, which needs BigInt to keep the last thousandth. Cross-region rows take the north price
// first: 100 × 1.04 = 104, then × 0.3 = 31.2.
test.each([
  ["a unified rate", { serviceKey: "ym.recharge", nominalAmount: 500 }, 525],
  [
    "a unified rate in the north",
    { serviceKey: "ym.recharge", nominalAmount: "500", providerRoute: "north" },
    525,
  ],
  ["the rate of the user's region", { serviceKey: " YOU.open", nominalAmount: 250 }, 255],
  ["the rate of the route", { serviceKey: "you.open", nominalAmount: 250, providerRoute: "North " }, 260],
  ["a rate whose result is rounded up", { serviceKey: "ym.half", nominalAmount: 1 }, 0.501],
  ["a stored price", { serviceKey: "ym.package", offerId: "A1", nominalAmount: 0.75 }, 0.78],
  [
    "a stored price that is rounded up",
    { serviceKey: "ym.package", offerId: "A2", nominalAmount: 0.003 },
    0.002,
  ],
  [
    "a stored price beyond 64 bits",
    { serviceKey: "ym.package", offerId: "BIG", nominalAmount: 8e12 },
    8e12 - 0.001,
  ],
  ["another region's rate", { serviceKey: "you.open", nominalAmount: 100, ...crossRegion }, 31.2],
  [
    "another region's stored price",
    { serviceKey: "ym.package", offerId: "A1", nominalAmount: 0.5, ...crossRegion },
    0.162,
  ],
  [
    "a rate given with the order",
    { serviceKey: "you.open", nominalAmount: 100, exchangeRate: 0.25, ...crossRegion },
    26,
  ],
])("the wallet price by %s", (_case, request, walletAmount) => {
  expect(quoteTelecomWalletAmount(policyWith(), request)?.walletAmount).toBe(walletAmount);
});

test("a quote contains everything that its price depends on", () => {
  const request = { serviceKey: "you.open", nominalAmount: 100, ...crossRegion };
  // unitRate stays the north rate before exchange, and providerAmount stays the nominal amount.
  // Only walletAmount includes the exchange rate.
  expect(quoteTelecomWalletAmount(policyWith(), request)).toEqual({
    policyRevision: 7,
    serviceKey: "you.open",
    nominalAmount: 100,
    providerAmount: 100,
    walletAmount: 31.2,
    unitRate: 1.04,
    exchangeRate: 0.3,
    providerRoute: "north",
    settlementMode: "south_to_north",
  });
});

// "constructor" and "toString" exist on every plain object, so a lookup that followed the
// prototype would find something. A3 fails because a base must be a whole number of thousandths,
// and A2 has no north price.
test.each([
  ["no amount", {}, { serviceKey: "ym.recharge", nominalAmount: 0 }],
  ["a text that isn't an amount", {}, { serviceKey: "ym.recharge", nominalAmount: "abc" }],
  ["an unknown service", {}, { serviceKey: "constructor", nominalAmount: 100 }],
  ["an unknown offer", {}, { serviceKey: "ym.package", offerId: "toString", nominalAmount: 1 }],
  [
    "no price on the route",
    {},
    { serviceKey: "ym.package", offerId: "A2", nominalAmount: 1, providerRoute: "north" },
  ],
  ["a broken base", {}, { serviceKey: "ym.package", offerId: "A3", nominalAmount: 1 }],
  ["no exchange rate", { crossRegion: {} }, { serviceKey: "you.open", nominalAmount: 100, ...crossRegion }],
])("no price with %s", (_case, changes, request) => {
  expect(quoteTelecomWalletAmount(policyWith(changes), request)).toBeNull();
});

test("the built-in policy offers recharge modes but no price", () => {
  for (const region of ["south", "north"]) {
    const policy = createBuiltInTelecomPolicy(region);
    for (const { serviceKey } of getRechargeModes(policy, "you")) {
      // The service exists, so the null below comes from its missing price and not from an unknown
      // key.
      expect(policy.services[serviceKey]).toBeDefined();
      expect(quoteTelecomWalletAmount(policy, { serviceKey, nominalAmount: 100 })).toBeNull();
    }
    expect(getRechargeModes(policy, "sabafon")).toHaveLength(region === "north" ? 3 : 0);
  }
});

test("with several recharge modes the user has to choose", () => {
  const offered = getRechargeModes(policyWith(), " YOU");
  expect(resolveRechargeModeSelection(offered, "dealer_instant")).toBe("dealer_instant");
  // With two modes on offer an unknown key selects nothing. The single mode of "ym" below is
  // chosen whatever key was wanted.
  expect(resolveRechargeModeSelection(offered, "other")).toBe("");
  expect(resolveRechargeModeSelection(getRechargeModes(policyWith(), "ym"), "other")).toBe("recharge_open");
});

// The fixture lists no networks or prefixes, so the defaults apply: "ym" and "yemen4g", with 77,
// 78 and 10. A number needs nine digits, and 78123456 has eight.
test.each([
  ["a line of the rule", {}, "781234567", "ym", true],
  ["another operator", {}, "781234567", "you", false],
  ["an operator that the rule leaves out", { eligibleNetworks: ["yemen4g"] }, "781234567", "ym", false],
  ["an incomplete number", {}, "78123456", "ym", false],
  ["another prefix", {}, "731234567", "ym", false],
  ["a rule that is enabled but not available", { available: undefined }, "781234567", "ym", false],
  ["a rule without an exchange rate", { exchangeRate: 0 }, "781234567", "ym", false],
])("the north route for %s", (_case, rule, phone, network, allowed) => {
  // The row's rule is merged here because policyWith would otherwise replace the complete
  // crossRegion field.
  const policy = policyWith({ crossRegion: { available: true, enabled: true, exchangeRate: 0.3, ...rule } });
  expect(canUseCrossRegion(policy, phone, network)).toBe(allowed);
  // Repeated for each row, so even the line that is allowed above is refused to a user of the
  // north, and under a built-in policy.
  expect(canUseCrossRegion({ ...policy, sessionRegion: "north" }, phone, network)).toBe(false);
  expect(canUseCrossRegion({ ...policy, source: "builtin" }, phone, network)).toBe(false);
});
