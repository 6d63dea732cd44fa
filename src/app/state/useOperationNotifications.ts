/*
 * Turns notification events into refreshes of account data. While a signed-in account with a
 * persistent scope is active, one listener hears both received and opened notifications, drops
 * those without an operation reference, and remembers the keys it has handled. A notification that
 * is received and then opened therefore causes one refresh, not two.
 */
import { useEffect, useEffectEvent } from "react";
import { NOTIFICATION_OPENED, NOTIFICATION_RECEIVED } from "../../frame/notificationEvent";
import { appEvents } from "../../lib/appEvents";
import { asRecord, firstNonEmpty } from "../../lib/values";
import type { UserInfo } from "../../services/account/userInfo";
import { refreshOperationsForUser } from "../../services/operations/ledger";
import { publicOperationReference } from "../../services/operations/references";
import { getAccountScope, isPersistentAccountScope } from "../../services/session/accountScope";

const REMEMBERED_EVENTS = 40;

interface Options {
  isAuth: boolean;
  userInfo: UserInfo | null;
  syncUserInfo: (force?: boolean) => Promise<UserInfo | null>;
}

/** Refreshes the balance and the operations log once for each notification about an operation of the account. */
export function useOperationNotifications({ isAuth, userInfo, syncUserInfo }: Options): void {
  const scope = getAccountScope(userInfo);
  const isActive = isAuth && isPersistentAccountScope(scope);

  // The two requests run side by side, and a failure of one neither stops the other nor surfaces
  // as an unhandled rejection.
  const refresh = useEffectEvent(() => {
    syncUserInfo(true).catch(() => undefined);
    refreshOperationsForUser(userInfo).catch(() => undefined);
  });

  useEffect(() => {
    if (!isActive) return undefined;
    // Lives inside the effect, so another scope starts with an empty memory.
    let handled: string[] = [];

    const hear = (payload: unknown) => {
      const event = asRecord(payload);
      if (!publicOperationReference(event)) return;
      const key = String(firstNonEmpty(event.operationUid, event.notificationId, event.id) ?? "");
      if (handled.includes(key)) return;
      // Drops the oldest key: the 41st pushes out the first.
      handled = [...handled, key].slice(-REMEMBERED_EVENTS);
      refresh();
    };

    const stopReceived = appEvents.on(NOTIFICATION_RECEIVED, hear);
    const stopOpened = appEvents.on(NOTIFICATION_OPENED, hear);
    return () => {
      stopReceived();
      stopOpened();
    };
  }, [isActive, scope]);
}
