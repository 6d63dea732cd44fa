import { useEffect, useEffectEvent } from "react";
import { toNumber } from "../../lib/numbers";
import type { UserInfo } from "../../services/account/userInfo";
import {
  refreshOperationsForUser,
  subscribeOperationsForUser,
  type OperationRecord,
} from "../../services/operations/ledger";
import { subscribeOperationsMutations } from "../../services/operations/mutations";
import { operationIdentity } from "../../services/operations/record";
import { getAccountScope, isPersistentAccountScope } from "../../services/session/accountScope";

interface Options {
  isAuth: boolean;
  userInfo: UserInfo | null;
  syncUserInfo: (force?: boolean) => Promise<UserInfo | null>;
}

type Operations = readonly OperationRecord[];

/** True if a pending operation has been settled. Its money may have been returned. */
function hasSettled(before: Operations, now: Operations): boolean {
  const open = new Set(before.filter(({ status }) => status === "pending").map(operationIdentity));
  return (
    open.size > 0 && now.some((record) => record.status !== "pending" && open.has(operationIdentity(record)))
  );
}

/** True if the newest operation has another balance than the shown one, or is new and has none. */
function hasOtherBalance([last]: Operations, [newest]: Operations, balance: unknown): boolean {
  if (!newest) return false;
  if (newest.balanceAfter !== null) return toNumber(newest.balanceAfter) !== toNumber(balance);
  return !last || operationIdentity(last) !== operationIdentity(newest);
}

/** Refreshes the balance whenever the operations log shows that it may have changed. */
export function useBalanceFromLog({ isAuth, userInfo, syncUserInfo }: Options): void {
  const scope = getAccountScope(userInfo);
  const isActive = isAuth && isPersistentAccountScope(scope);

  const refreshIfChanged = useEffectEvent((before: Operations, now: Operations) => {
    if (hasSettled(before, now) || hasOtherBalance(before, now, userInfo?.balance)) void syncUserInfo(true);
  });
  const listen = useEffectEvent((listener: Parameters<typeof subscribeOperationsForUser>[1]) =>
    subscribeOperationsForUser(userInfo, listener),
  );
  // After a payment, the log reloads by itself. This waits for the same load. If it fails, the log has no new balance.
  const followPayment = useEffectEvent(() => {
    refreshOperationsForUser(userInfo).catch(() => void syncUserInfo(true));
  });

  useEffect(() => (isActive ? subscribeOperationsMutations(followPayment) : undefined), [isActive]);

  useEffect(() => {
    if (!isActive) return undefined;
    let known: Operations | null = null;
    return listen(({ loaded, items }) => {
      // Before `loaded`, the items are a stored copy that is older than the balance.
      if (known && known !== items) refreshIfChanged(known, items);
      if (loaded) known = items;
    });
  }, [isActive, scope]);
}
