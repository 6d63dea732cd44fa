import { useEffect, useEffectEvent } from "react";
import { useScreenInFront } from "../../../frame/screenInFront";
import type { UserInfo } from "../../../services/account/userInfo";
import { ensureOperationsForUser } from "../../../services/operations/ledger";
import { useOperationsFeed } from "../../wallet/log/useOperationsFeed";

const SHOWN = 3;

/** The newest operations, checked again whenever the home tab comes to the front. */
export function useLastOperations(userInfo: UserInfo | null) {
  const { items, initialLoading, refreshedAt, refresh } = useOperationsFeed(userInfo);
  const isInFront = useScreenInFront();
  const checkAgain = useEffectEvent(() => void ensureOperationsForUser(userInfo).catch(() => undefined));
  useEffect(() => {
    if (isInFront) checkAgain();
  }, [isInFront]);

  return {
    items: items.slice(0, SHOWN),
    isLoading: initialLoading,
    /** False until the first refresh has succeeded. Until then an empty list means nothing. */
    isKnown: refreshedAt > 0,
    refresh,
  };
}
