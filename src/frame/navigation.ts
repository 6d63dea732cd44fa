import { useEffect, useRef } from "react";

/** What every screen receives. Routes are opened by name and carry no parameters. */
export interface AppNavigation {
  openDrawer: () => void;
  closeDrawer: () => void;
  toggleDrawer: () => void;
  navigate: (route: string) => void;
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
