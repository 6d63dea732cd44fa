import { useEffect, useRef } from "react";

/** The tabs and screens that can be opened. `src/app/screens.tsx` has their components. */
export type RouteName =
  | "الرئيسية"
  | "الاتصالات"
  | "الخدمات"
  | "الإعدادات والأمان"
  | "سجل العمليات"
  | "دفتر الديون"
  | "WalletFunding"
  | "CustomerTransfer"
  | "SMM"
  | "Crypto"
  | "SMS"
  | "Games"
  | "DigitalStore"
  | "AI_VIDEO"
  | "AI_IMAGE"
  | "AI_MUSIC_COVER";

/** What every screen receives. Routes are opened by name and carry no parameters. */
export interface AppNavigation {
  openDrawer: () => void;
  closeDrawer: () => void;
  toggleDrawer: () => void;
  navigate: (route: RouteName) => void;
  /** True if something was closed or left. False leaves the press to Android. */
  goBack: () => boolean;
  /** Returns the function that removes the handler. */
  registerBackHandler: (handler: BackHandler) => () => void;
  canGoBack: () => boolean;
  getCurrentRoute: () => string;
}

/** Only the value true consumes the back press. */
export type BackHandler = () => unknown;

export interface ScreenProps {
  navigation: AppNavigation;
}

/** While enabled, `handler` is called first when the user goes back from the current route. */
export function useNavigationBackLayer(
  navigation: AppNavigation,
  handler: BackHandler,
  enabled = true,
): void {
  const latestHandler = useRef(handler);
  useEffect(() => {
    latestHandler.current = handler;
  });

  useEffect(() => {
    if (!enabled) return undefined;
    return navigation.registerBackHandler(() => latestHandler.current() === true);
  }, [navigation, enabled]);
}
