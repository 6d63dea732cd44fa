import { useEffect, useRef, useSyncExternalStore } from "react";
import { useApp } from "../../../frame/AppContext";
import { useOwnedStore } from "../../../frame/ownedStore";
import type { AccountScope } from "../../../services/session/accountScope";
import {
  readCachedMusicPointsBalance,
  subscribeMusicPointsBalance,
} from "../../ai/shared/discovery/musicDiscovery";
import { createMusicPoints } from "./musicPoints";
import type { MusicPointsReceipt } from "./pointsReplies";

interface MusicPointsInputs {
  scope: AccountScope;
  /** The account and its region. */
  discoveryScope: string;
  /** The points have been bought. */
  onComplete: (receipt: MusicPointsReceipt) => unknown;
}

export type MusicPoints = ReturnType<typeof useMusicPoints>;

/** The music points of the signed-in account, and the purchase of more. */
export function useMusicPoints({ scope, discoveryScope, onComplete }: MusicPointsInputs) {
  const { syncUserInfo } = useApp();
  const hearCompletion = useRef(onComplete);
  useEffect(() => {
    hearCompletion.current = onComplete;
  });
  const [{ purchase, catalog, loading, loadError, open, hasPaidSince }, points] = useOwnedStore(
    discoveryScope,
    () =>
      createMusicPoints({
        scope,
        discoveryScope,
        syncUserInfo,
        onComplete: (receipt) => hearCompletion.current(receipt),
      }),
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

/** In points; null when it is not known. An old one is the last that was. */
const useBalance = (discoveryScope: string, allowStale: boolean) =>
  useSyncExternalStore(subscribeMusicPointsBalance, () =>
    readCachedMusicPointsBalance(discoveryScope, { allowStale }),
  );
