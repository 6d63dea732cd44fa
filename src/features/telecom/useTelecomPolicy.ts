import { useEffect, useState } from "react";
import { normalizeUserRegion } from "../../lib/regions";
import { createSingleFlight } from "../../lib/singleFlight";
import { API } from "../../services/api";
import { getAuthSessionOwnerEpoch } from "../../services/session/secureSession";
import {
  getTelecomPolicySnapshot,
  hydrateTelecomPolicy,
  subscribeTelecomPolicy,
  type TelecomPolicy,
} from "../../services/telecom/policy";

const singleFlight = createSingleFlight();

/** For callers without a price. Callers that ask at the same time share one request. */
export const fetchTelecomPolicy = () =>
  singleFlight(String(getAuthSessionOwnerEpoch()), API.refreshTelecomPolicy);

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
        // The built-in policy has no prices, and the agent should see one before pressing.
        return hydrated.source === "builtin" ? fetchTelecomPolicy() : undefined;
      })
      .catch(() => undefined);
    return () => {
      isCurrent = false;
      unsubscribe();
    };
  }, [region]);

  return policy.sessionRegion === region ? policy : getTelecomPolicySnapshot(region);
}
