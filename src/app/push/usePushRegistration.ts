/*
 * Ties push registration to the sign-in state of a component. The scope is derived from the user
 * and drives both effects: one tells the registration whose phone this is, the other starts the
 * delayed offer.
 */
import { useEffect, useLayoutEffect, useState } from "react";
import type { UserInfo } from "../../services/account/userInfo";
import { getAccountScope, isPersistentAccountScope } from "../../services/session/accountScope";
import { offerNotificationsSoon } from "./notificationOffer";
import { createPushRegistration } from "./pushRegistration";

interface SignInState {
  appReady: boolean;
  isAuth: boolean;
  userInfo: UserInfo | null;
}

/** The returned functions stay the same while the component is mounted. */
export function usePushRegistration({ appReady, isAuth, userInfo }: SignInState) {
  // The state is never set, so it keeps one registration object with stable functions.
  const [registration] = useState(createPushRegistration);
  const { registerCurrentPushToken, resetPushRegistration } = registration;
  const scope = isAuth ? getAccountScope(userInfo) : "";

  // Layout effects run before the other effects, so the scope is set before an offer can register.
  useLayoutEffect(() => registration.setScope(scope), [registration, scope]);

  useEffect(() => {
    if (!appReady || !isPersistentAccountScope(scope)) return undefined;
    // The returned cancel function runs at a change of account and at unmount.
    return offerNotificationsSoon(scope, registerCurrentPushToken);
  }, [appReady, scope, registerCurrentPushToken]);

  return { registerCurrentPushToken, resetPushRegistration };
}
