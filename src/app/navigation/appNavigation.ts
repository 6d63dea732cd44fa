import type { AppNavigation, BackHandler } from "../../frame/navigation";
import { createStore } from "../../lib/store";
import { isPersistentAccountScope, type AccountScope } from "../../services/session/accountScope";
import { noteUserAction } from "../../ui/attention";
import { isOutcomeNew } from "../../ui/justShown";
import {
  canPopNavigationRoute,
  createNavigationStack,
  currentRoute,
  popNavigationRoute,
  pushNavigationRoute,
  switchMainTab,
  type RouteStack,
} from "./routeStack";

interface BackLayer {
  token: symbol;
  ownerRoute: string;
  handler: BackHandler;
}

interface NavigationState {
  stack: RouteStack;
  isDrawerOpen: boolean;
}

/** Holds the route stack, the drawer's state and the back-button handlers. Screens use its `navigation` object. */
export function createAppNavigation(isRoute: (name: string) => boolean) {
  const store = createStore<NavigationState>({ stack: createNavigationStack(), isDrawerOpen: false });
  let backLayers: BackLayer[] = [];
  let account: AccountScope = "";

  const current = () => currentRoute(store.snapshot().stack);
  const closeDrawer = () => store.update({ isDrawerOpen: false });
  /** Calls the newest handler first. Returns true if one of them has handled the press. */
  const callBackLayers = (layers: readonly BackLayer[]) =>
    [...layers].reverse().some(({ handler }) => {
      try {
        return handler() === true;
      } catch (error) {
        console.warn("Navigation back layer failed:", error);
        return false;
      }
    });
  const moveTo = (stack: RouteStack) => {
    noteUserAction();
    store.update({ stack, isDrawerOpen: false });
  };

  const navigation: AppNavigation = {
    openDrawer: () => store.update({ isDrawerOpen: true }),
    closeDrawer,
    toggleDrawer: () => store.update({ isDrawerOpen: !store.snapshot().isDrawerOpen }),

    navigate(route) {
      if (isRoute(route)) moveTo(pushNavigationRoute(store.snapshot().stack, route));
    },

    goBack() {
      if (isOutcomeNew()) return true;
      const route = current();
      if (callBackLayers(backLayers.filter(({ ownerRoute }) => ownerRoute === route))) return true;
      const { stack } = store.snapshot();
      const shorter = popNavigationRoute(stack);
      if (shorter === stack) return false;
      moveTo(shorter);
      return true;
    },

    registerBackHandler(handler) {
      if (typeof handler !== "function") return () => undefined;
      const token = Symbol("back layer");
      backLayers = [...backLayers, { token, ownerRoute: current(), handler }];
      return () => {
        backLayers = backLayers.filter((layer) => layer.token !== token);
      };
    },

    canGoBack: () => canPopNavigationRoute(store.snapshot().stack),
    getCurrentRoute: current,
  };

  return {
    navigation,
    store,
    /** The same account returns to its last screen; another one starts at home. */
    enterAs(next: AccountScope): void {
      if (!isPersistentAccountScope(next)) return;
      if (account && account !== next) store.update({ stack: createNavigationStack() });
      account = next;
    },
    pickTab: (tabId: string) => moveTo(switchMainTab(store.snapshot().stack, tabId)),
    /** The phone's own back button: an open drawer closes first. */
    pressHardwareBack(): boolean {
      if (!store.snapshot().isDrawerOpen) return navigation.goBack();
      closeDrawer();
      return true;
    },
    /** The same while no route is shown, as on the sign-in screen. The hidden route must stay open. */
    pressBackOutsideRoutes: () => callBackLayers(backLayers),
  };
}
