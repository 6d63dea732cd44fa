import { useEffect, useState } from "react";
import { useApp } from "../../frame/AppContext";
import { appEvents } from "../../lib/appEvents";
import { getLaunchLink, onLink } from "../../platform/links";
import { isSheetOpen } from "../../ui/attention";
import { QuickRechargeSheet } from "../quickRechargeSheet";

const OPEN_QUICK_RECHARGE = "open_quick_recharge";

const asksForQuickRecharge = (link: string | null) => link?.includes("quick") === true;

/**
 * Opens the quick recharge sheet for a link or an app event, as soon as a user is signed in and the app is unlocked. It
 * is never opened above another sheet.
 */
export function GlobalDeepLinkEngine() {
  const { appReady, isAuth, isLocked, isSigningOut } = useApp();
  const [isAskedFor, setIsAskedFor] = useState(false);

  useEffect(() => {
    const ask = () => {
      if (!isSheetOpen()) setIsAskedFor(true);
    };
    const askByLink = (link: string | null) => {
      if (asksForQuickRecharge(link)) ask();
    };
    getLaunchLink().then(askByLink, () => undefined);
    const stopLinks = onLink(askByLink);
    const stopEvents = appEvents.on(OPEN_QUICK_RECHARGE, ask);
    return () => {
      stopLinks();
      stopEvents();
    };
  }, []);

  if (!isAskedFor || !appReady || !isAuth || isLocked || isSigningOut) return null;
  return <QuickRechargeSheet visible onClose={() => setIsAskedFor(false)} />;
}
