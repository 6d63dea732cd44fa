import { useEffect, useState } from "react";
import { normalizeUserRegion } from "../../lib/regions";
import { createSingleFlight } from "../../lib/singleFlight";
import { API } from "../../services/api";
import { getAuthSessionOwnerEpoch } from "../../services/session/secureSession";
import { LOCAL_PHONE_LENGTH } from "../../services/telecom/operators";
import {
  getTelecomPolicySnapshot,
  hydrateTelecomPolicy,
  type RechargeMode,
  subscribeTelecomPolicy,
  type TelecomPolicy,
} from "../../services/telecom/policy";

const singleFlight = createSingleFlight();

/** For callers without a price. Callers that ask at the same time share one request. */
export const fetchTelecomPolicy = () =>
  singleFlight(String(getAuthSessionOwnerEpoch()), API.refreshTelecomPolicy);

/**
 * The built-in policy has no prices, and the agent should see one before pressing. The stored one may be from a day on
 * which an operator was switched off.
 */
const NOT_FROM_SERVER = ["builtin", "cache"];

/** The region's current policy, from the first frame on. */
export function useTelecomPolicy(userRegion: unknown): TelecomPolicy {
  const region = normalizeUserRegion(userRegion);
  const [policy, setPolicy] = useState(() => getTelecomPolicySnapshot(region));

  useEffect(() => {
    let isCurrent = true;
    const take = (published: TelecomPolicy) => {
      if (isCurrent && published.loaded && published.sessionRegion === region) setPolicy(published);
    };
    const unsubscribe = subscribeTelecomPolicy(take);
    hydrateTelecomPolicy(region)
      .then((hydrated) => {
        take(hydrated);
        return NOT_FROM_SERVER.includes(hydrated.source) ? fetchTelecomPolicy() : undefined;
      })
      .catch(() => undefined);
    return () => {
      isCurrent = false;
      unsubscribe();
    };
  }, [region]);

  return policy.sessionRegion === region ? policy : getTelecomPolicySnapshot(region);
}

/** Asks for the policy again, once for each number, if it has no recharge mode for the number's operator. */
export function useMissingModes(modes: readonly RechargeMode[], phone: string, network: string | null): void {
  const isMissing = phone.length === LOCAL_PHONE_LENGTH && Boolean(network) && !modes.length;
  useEffect(() => {
    if (isMissing) fetchTelecomPolicy().catch(() => undefined);
  }, [phone, isMissing]);
}
