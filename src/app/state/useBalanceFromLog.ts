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

/** What was pending is settled now: the money may have come back. */
function hasSettled(before: Operations, now: Operations): boolean {
  const open = new Set(before.filter(({ status }) => status === "pending").map(operationIdentity));
  return (
    open.size > 0 && now.some((record) => record.status !== "pending" && open.has(operationIdentity(record)))
  );
}

/** The newest operation left another balance than the one that is shown, or a new one doesn't say which. */
function hasOtherBalance([last]: Operations, [newest]: Operations, balance: unknown): boolean {
  if (!newest) return false;
  if (newest.balanceAfter !== null) return toNumber(newest.balanceAfter) !== toNumber(balance);
  return !last || operationIdentity(last) !== operationIdentity(newest);
}

/** Whatever the operations log learns, and from whom, the balance is brought up to date with it. */
export function useBalanceFromLog({ isAuth, userInfo, syncUserInfo }: Options): void {
  const scope = getAccountScope(userInfo);
  const isActive = isAuth && isPersistentAccountScope(scope);

  const follow = useEffectEvent((before: Operations, now: Operations) => {
    if (hasSettled(before, now) || hasOtherBalance(before, now, userInfo?.balance)) void syncUserInfo(true);
  });
  const listen = useEffectEvent((listener: Parameters<typeof subscribeOperationsForUser>[1]) =>
    subscribeOperationsForUser(userInfo, listener),
  );
  // The log reloads by itself after a payment, and this waits for that; where it fails, it can't tell of the balance.
  const followPayment = useEffectEvent(() => {
    refreshOperationsForUser(userInfo).catch(() => void syncUserInfo(true));
  });

  useEffect(() => (isActive ? subscribeOperationsMutations(followPayment) : undefined), [isActive]);

  useEffect(() => {
    if (!isActive) return undefined;
    let known: Operations | null = null;
    return listen(({ loaded, items }) => {
      // The stored copy is older than the balance.
      if (known && known !== items) follow(known, items);
      if (loaded) known = items;
    });
  }, [isActive, scope]);
}
