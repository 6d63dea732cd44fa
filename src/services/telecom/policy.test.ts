/*
 * Tests how telecom policies are read, held in memory, announced and stored. A policy lives in two
 * places: a map inside the module, which each freshStart() begins empty, and storage, which
 * outlasts it. A restart is therefore played by loading the module again over the same storage.
 * The stored keys are removed before each test, so a test sees just what it wrote itself.
 */
import { storage } from "../../platform/storage";
import { CONFIG } from "../requests/config";
import type * as PolicyModule from "./policy";
import type { TelecomPolicy } from "./policyDocument";

const SOUTH_KEY = "@sarvo_telecom_policy_v2:south";
const NORTH_KEY = "@sarvo_telecom_policy_v2:north";

/**
 * Names no region, so it counts as south unless the caller gives another. Cleaning turns revision
 * 7.9 into 7 and the network " YM " into "ym".
 */
const document = {
  schemaVersion: 2,
  success: true,
  revision: 7.9,
  networks: { " YM ": { rechargeModes: [{ key: "recharge_standard", label: "سداد رصيد" }] } },
};
/**
 * Just the first entry survives cleaning: the second repeats its key and the third has no label.
 */
const newModes = [
  { key: "recharge_open", label: "رصيد مفتوح" },
  { key: "recharge_open", label: "مكرر" },
  { key: "nameless" },
];

/** Loads the module again, as at a start of the app. */
function freshStart(): typeof PolicyModule {
  let policy: typeof PolicyModule | undefined;
  // The isolated registry gives the module a new, empty map of held policies. isolateModules
  // returns nothing, so the callback hands the module out through the variable.
  jest.isolateModules(() => (policy = jest.requireActual<typeof PolicyModule>("./policy")));
  if (!policy) throw new Error("The module did not load.");
  return policy;
}

const keysOf = (policy: TelecomPolicy, network: string) =>
  policy.networks[network]?.rechargeModes.map((mode) => mode.key);

beforeEach(() => storage.multiRemove([SOUTH_KEY, NORTH_KEY, CONFIG.USER_INFO_KEY]));

test("a policy from the server is published and stored, and still applies after a restart", async () => {
  const policies = freshStart();
  const heard: TelecomPolicy[] = [];
  const warn = jest.spyOn(console, "warn").mockImplementation();
  // Subscribed first, so that the second listener is reached only if this error is contained.
  // Listeners run before the write, so an escaping error would also leave the policy unstored.
  policies.subscribeTelecomPolicy(() => {
    throw new Error("a broken listener");
  });
  policies.subscribeTelecomPolicy((policy) => heard.push(policy));

  const committed = await policies.absorbTelecomPolicyResponse({ ...document, worker_url: "x" });
  warn.mockRestore();

  expect(committed).toMatchObject({ revision: 7, source: "server", sessionRegion: "south" });
  expect(committed).not.toHaveProperty("worker_url");
  expect(heard).toEqual([committed]);
  expect(policies.getTelecomPolicySnapshot()).toBe(committed);
  // The new instance has nothing in memory and must read storage, where the source "server" is
  // overridden by "cache". The rest, receivedAt included, comes back unchanged.
  expect(await freshStart().hydrateTelecomPolicy("south")).toEqual({ ...committed, source: "cache" });
});

test.each([
  ["another schema", { ...document, schemaVersion: 1 }],
  ["no networks", { ...document, networks: undefined }],
  ["a refusal", { ...document, success: false, RC: 0 }],
])("a reply is no policy with %s", async (_case, reply) => {
  // Null means that all three attempts failed: a nested policy, the reply itself as a policy, and
  // top-level recharge modes.
  expect(await freshStart().absorbTelecomPolicyResponse(reply)).toBeNull();
  expect(await storage.getItem(SOUTH_KEY)).toBeNull();
});

test("the region is the signed-in user's, and another region's stored policy is not used", async () => {
  await storage.setItem(CONFIG.USER_INFO_KEY, JSON.stringify({ region: "North " }));
  // Filed under north although the document says south. The document's own region wins over the
  // fallback, so hydration sees the mismatch and takes the built-in policy.
  await storage.setItem(NORTH_KEY, JSON.stringify({ ...document, sessionRegion: "south" }));

  const policy = await freshStart().hydrateTelecomPolicy();

  expect(policy).toMatchObject({ source: "builtin", sessionRegion: "north" });
});

test("a stored policy doesn't replace a newer one that arrives while it is read", async () => {
  await freshStart().commitTelecomPolicy(document);
  const policies = freshStart();

  // Deliberately not awaited: it has found no policy in memory and is waiting for storage. The
  // commit below puts revision 8 in memory before its own first wait, so the read resumes to find
  // it and drops the stored revision 7.
  const hydrating = policies.hydrateTelecomPolicy("south");
  await policies.commitTelecomPolicy({ ...document, revision: 8 });

  expect((await hydrating).revision).toBe(8);
  expect(policies.getTelecomPolicySnapshot("south").revision).toBe(8);
});

test("new recharge modes in a reply replace those of the order's operator on its route", async () => {
  const policies = freshStart();
  await policies.commitTelecomPolicy(document);

  // The order names no region and nobody is signed in, so the modes go into the south policy
  // committed above.
  const regional = await policies.absorbTelecomPolicyResponse(
    { rechargeModes: newModes },
    { network: "You" },
  );
  expect(regional).toMatchObject({ source: "server_hint", revision: 7 });
  expect(regional && keysOf(regional, "you")).toEqual(["recharge_open"]);
  expect(regional && keysOf(regional, "ym")).toEqual(["recharge_standard"]);

  const crossRegion = await policies.absorbTelecomPolicyResponse(
    { rechargeModes: newModes },
    { network: "ym", settlement_mode: "south_to_north" },
  );
  expect(crossRegion?.crossRegion.networks.ym?.rechargeModes).toHaveLength(1);
  expect(crossRegion && keysOf(crossRegion, "ym")).toEqual(["recharge_standard"]);
  expect(await policies.absorbTelecomPolicyResponse({ rechargeModes: newModes }, {})).toBeNull();
});

test("a policy that can't be stored still applies", async () => {
  const policies = freshStart();
  const heard = jest.fn();
  policies.subscribeTelecomPolicy(heard);
  // Fails a single write. The rejection comes after the policy was held and announced, because
  // storing is the last step.
  jest.spyOn(IDBObjectStore.prototype, "put").mockImplementationOnce(() => {
    throw new Error("The disk is full.");
  });

  await expect(policies.commitTelecomPolicy(document)).rejects.toThrow("The disk is full.");

  expect(policies.getTelecomPolicySnapshot().revision).toBe(7);
  expect(heard).toHaveBeenCalledTimes(1);
});

test("invalid rates, networks and prefixes are dropped", async () => {
  // A rate of 0 or "x" is left out, a service without a network is dropped, and the text "true"
  // doesn't count as true. Prefixes keep their digits alone, so "7-8" becomes "78".
  const policy = await freshStart().commitTelecomPolicy({
    ...document,
    services: {
      "YOU.open": { network: "you", rates: { south: 1.05, north: 0, unified: "x" } },
      "no.network": { rates: { south: 1 } },
    },
    crossRegion: {
      available: "true",
      eligibleNetworks: ["YM", "you", "yemen4g"],
      eligiblePrefixes: [77, "7-8", ""],
    },
  });

  expect(policy?.services).toEqual({
    "you.open": expect.objectContaining({ label: "you.open", pricingMode: "amount", rates: { south: 1.05 } }),
  });
  expect(policy?.crossRegion).toMatchObject({
    available: false,
    eligibleNetworks: ["ym", "yemen4g"],
    eligiblePrefixes: ["77", "78"],
  });
});
