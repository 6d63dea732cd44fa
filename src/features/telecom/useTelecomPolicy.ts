import { useEffect, useState } from "react";
import { normalizeUserRegion } from "../../lib/regions";
import {
  getTelecomPolicySnapshot,
  hydrateTelecomPolicy,
  subscribeTelecomPolicy,
  type TelecomPolicy,
} from "../../services/telecom/policy";

/** The policy in force for a user of the region, from the first frame on and with every change. */
export function useTelecomPolicy(userRegion: unknown): TelecomPolicy {
  const region = normalizeUserRegion(userRegion);
  const [policy, setPolicy] = useState(() => getTelecomPolicySnapshot(region));

  useEffect(() => {
    let isCurrent = true;
    const take = (published: TelecomPolicy) => {
      if (isCurrent && published.loaded && published.sessionRegion === region) setPolicy(published);
    };
    const unsubscribe = subscribeTelecomPolicy(take);
    hydrateTelecomPolicy(region).then(take, () => undefined);
    return () => {
      isCurrent = false;
      unsubscribe();
    };
  }, [region]);

  return policy.sessionRegion === region ? policy : getTelecomPolicySnapshot(region);
}
