/*
 * Binds one transfer controller to the signed-in account and returns its latest state for the
 * screen. The effect creates a controller per account scope, loads it, and has it check the
 * outcome whenever the app returns to the foreground. The controller reports through `publish`,
 * which stores its state together with the scope. Each render compares that scope with the current
 * one, so a state is returned only to the account it belongs to.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { onForeground, untilForeground, untilRead } from "../../../platform/appState";
import { storage } from "../../../platform/storage";
import type { UserInfo } from "../../../services/account/userInfo";
import { API } from "../../../services/api";
import { refreshOperationsForUser } from "../../../services/operations/ledger";
import { notifyMovedMoney } from "../../../services/operations/mutations";
import {
  getAccountScope,
  isPersistentAccountScope,
  type AccountScope,
} from "../../../services/session/accountScope";
import { captureOwner } from "../../../services/session/owner";
import { mayStartOver } from "./mayStartOver";
import { createTransferController, type TransferController } from "./transferController";
import { INITIAL_TRANSFER_STATE, type CustomerTransferState } from "./transferState";

/**
 * Not busy, unlike the initial state, because without an account no controller is created that
 * could ever end the loading.
 */
const NO_ACCOUNT: CustomerTransferState = {
  ...INITIAL_TRANSFER_STATE,
  phase: "blocked",
  busy: false,
  error: "يرجى تسجيل الدخول مجددًا للتحقق من هوية الحساب.",
};

/**
 * Kept as one value, so that a state can't be paired with the controller or scope of another
 * account.
 */
interface Published {
  scope: AccountScope;
  state: CustomerTransferState;
  controller: TransferController;
}

/** Runs the signed-in account's transfer while the screen is open. The controller is null until it has a state. */
export function useCustomerTransfer(
  userInfo: UserInfo | null,
): CustomerTransferState & { controller: TransferController | null } {
  const scope = getAccountScope(userInfo);
  const [published, setPublished] = useState<Published | null>(null);

  // An effect event reads the latest `userInfo` without being a dependency of the effect. A new
  // user object with the same scope therefore doesn't close a controller in the middle of a
  // transfer. A failed refresh is ignored.
  const refreshLog = useEffectEvent(() => void refreshOperationsForUser(userInfo).catch(() => undefined));

  useEffect(() => {
    if (!isPersistentAccountScope(scope)) return undefined;
    const controller = createTransferController({
      api: API,
      storage,
      scope,
      isCurrent: captureOwner(),
      untilInFront: untilForeground,
      untilRead,
      mayStartOver: () => mayStartOver(scope),
      // Refers to the constant that is being assigned here, so the factory must not publish before
      // it has returned; that would throw a ReferenceError.
      publish: (state) => setPublished({ scope, state, controller }),
      onComplete: ({ operationRef }) => notifyMovedMoney("/api/customer-transfers/execute", operationRef),
      onNotExecuted: () => refreshLog(),
    });
    void controller.load();
    const stopListening = onForeground(() => void controller.check());
    // Runs on unmount and on a change of scope. The listener goes first, so that no return to the
    // app calls `check` on a closed controller.
    return () => {
      stopListening();
      controller.close();
    };
  }, [scope]);

  if (!isPersistentAccountScope(scope)) return { ...NO_ACCOUNT, controller: null };
  // After a change from account A to B, the first render still finds A's state here, since effects
  // run later. B gets the loading state until its own controller publishes.
  if (published?.scope !== scope) return { ...INITIAL_TRANSFER_STATE, controller: null };
  return { ...published.state, controller: published.controller };
}
