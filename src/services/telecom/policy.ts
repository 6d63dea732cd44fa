import { appEvents } from "../../lib/appEvents";
import { normalizeUserRegion, type Region } from "../../lib/regions";
import { text } from "../../lib/text";
import { asRecord, firstNonEmpty } from "../../lib/values";
import { CONFIG } from "../requests/config";
import { readJson, writeJson } from "../stored";
import { createBuiltInTelecomPolicy } from "./builtInPolicy";
import {
  cleanRechargeModes,
  normalizeTelecomPolicy,
  SETTLEMENT_MODE_SOUTH_TO_NORTH,
  type TelecomPolicy,
} from "./policyDocument";

export { SETTLEMENT_MODE_REGIONAL, SETTLEMENT_MODE_SOUTH_TO_NORTH } from "./policyDocument";
export type { RechargeMode, TelecomPolicy, TelecomService } from "./policyDocument";

const POLICY_CHANGED = "sarvo:telecom:policy";

/** One policy per region, shared by all accounts. */
const held = new Map<Region, TelecomPolicy>();

const storageKey = (region: Region) => `@sarvo_telecom_policy_v2:${region}`;

/** The policy in memory. Without one, returns a new built-in policy at every call. */
export function getTelecomPolicySnapshot(region?: string | null): TelecomPolicy {
  return held.get(normalizeUserRegion(region)) ?? createBuiltInTelecomPolicy(region);
}

/** The listener is called with each new policy of either region. Returns the unsubscribe function. */
export function subscribeTelecomPolicy(listener: (policy: TelecomPolicy) => void): () => void {
  if (typeof listener !== "function") return () => undefined;
  return appEvents.on(POLICY_CHANGED, listener as (payload: unknown) => void);
}

function hold(policy: TelecomPolicy): TelecomPolicy {
  held.set(policy.sessionRegion, policy);
  return policy;
}

function announce(policy: TelecomPolicy): TelecomPolicy {
  appEvents.emit(POLICY_CHANGED, policy);
  return policy;
}

function heldFromServer(region: Region): TelecomPolicy | null {
  const policy = held.get(region);
  return policy && policy.source !== "builtin" ? policy : null;
}

/** The region of the signed-in account, by which everything in telecom is priced. */
export async function signedInRegion(): Promise<Region> {
  return normalizeUserRegion(asRecord(await readJson(CONFIG.USER_INFO_KEY)).region);
}

/** The region's policy from memory, else from storage, else the built-in one. Never fails. */
export async function hydrateTelecomPolicy(wantedRegion?: string | null): Promise<TelecomPolicy> {
  const region = wantedRegion ? normalizeUserRegion(wantedRegion) : await signedInRegion();
  const current = heldFromServer(region);
  if (current) return current;

  const stored = normalizeTelecomPolicy(await readJson(storageKey(region)), {
    fallbackRegion: region,
    source: "cache",
  });
  // The server's policy may have arrived while storage was read. An older copy must not replace it.
  const arrived = heldFromServer(region);
  if (arrived) return arrived;
  return announce(hold(stored?.sessionRegion === region ? stored : createBuiltInTelecomPolicy(region)));
}

/** Rejects if the policy can't be stored. It still applies until the app ends. */
export async function persistPolicy(policy: TelecomPolicy | null): Promise<TelecomPolicy | null> {
  const clean = normalizeTelecomPolicy(policy?.loaded === true ? policy : null, {
    source: policy?.source || "cache",
    receivedAt: policy?.receivedAt,
  });
  if (!clean) return null;
  announce(hold(clean));
  await writeJson(storageKey(clean.sessionRegion), clean);
  return clean;
}

export async function commitTelecomPolicy(
  document: unknown,
  fallbackRegion?: string | null,
): Promise<TelecomPolicy | null> {
  const receivedAt = Date.now();
  return persistPolicy(normalizeTelecomPolicy(document, { fallbackRegion, source: "server", receivedAt }));
}

/** If the reply has new recharge modes, they replace those of the order's operator on the order's route. */
async function absorbRechargeModes(reply: object, order: object): Promise<TelecomPolicy | null> {
  const rechargeModes = cleanRechargeModes(asRecord(reply).rechargeModes);
  const { network, sessionRegion, userRegion, settlementMode, settlement_mode } = asRecord(order);
  const networkKey = text(network).toLowerCase();
  if (!rechargeModes.length || !networkKey) return null;

  const policy = await hydrateTelecomPolicy(text(firstNonEmpty(sessionRegion, userRegion)));
  const { crossRegion, networks } = policy;
  const replacement = { [networkKey]: { rechargeModes } };
  const isCrossRegion =
    text(firstNonEmpty(settlementMode, settlement_mode)).toLowerCase() === SETTLEMENT_MODE_SOUTH_TO_NORTH;
  return persistPolicy({
    ...policy,
    source: "server_hint",
    ...(isCrossRegion
      ? { crossRegion: { ...crossRegion, networks: { ...crossRegion.networks, ...replacement } } }
      : { networks: { ...networks, ...replacement } }),
  });
}

/** Stores the policy that the reply is or contains, else its new recharge modes. Returns null if it has neither. */
export async function absorbTelecomPolicyResponse(
  reply: object = {},
  order: object = {},
): Promise<TelecomPolicy | null> {
  const { telecomPolicy, telecom_policy } = asRecord(reply);
  return (
    (await commitTelecomPolicy(firstNonEmpty(telecomPolicy, telecom_policy))) ??
    (await commitTelecomPolicy(reply)) ??
    (await absorbRechargeModes(reply, order))
  );
}
