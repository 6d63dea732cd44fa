import { useSyncExternalStore } from "react";
import { useOwnedStore } from "../../../frame/ownedStore";
import type { AccountScope } from "../../../services/session/accountScope";
import {
  readCachedMusicPointsBalance,
  subscribeMusicPointsBalance,
} from "../../ai/shared/discovery/musicDiscovery";
import { createMusicPoints } from "./musicPoints";

export type MusicPoints = ReturnType<typeof useMusicPoints>;

/** The music points of the signed-in account, and the purchase of more. `discoveryScope`: the account and its region. */
export function useMusicPoints(scope: AccountScope, discoveryScope: string) {
  const [{ purchase, catalog, loading, loadError, open, hasPaidSince }, points] = useOwnedStore(
    discoveryScope,
    () => createMusicPoints(scope, discoveryScope),
  );
  const balance = useBalance(discoveryScope, true);
  const currentBalance = useBalance(discoveryScope, false);
  return {
    ...purchase,
    error: loadError || purchase.error,
    balance,
    balanceDirty: currentBalance === null && (balance !== null || hasPaidSince),
    catalog,
    loading,
    open,
    controller: points.controller,
    show: points.show,
    hide: points.hide,
    reload: points.reload,
  };
}

/** The balance in music points, or null if unknown. With `allowStale` also a balance that may be out of date. */
const useBalance = (discoveryScope: string, allowStale: boolean) =>
  useSyncExternalStore(subscribeMusicPointsBalance, () =>
    readCachedMusicPointsBalance(discoveryScope, { allowStale }),
  );
