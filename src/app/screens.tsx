/*
 * Maps route names to their screens, icons and drawer settings, and derives the drawer's list and
 * the route check from that one table. Most screens are loaded through a dynamic import, while the
 * shell is imported directly and serves four routes, told apart by their `tabId`. The table is
 * typed by plain strings for look-ups, but `satisfies` makes the compiler demand an entry for each
 * `RouteName`. The freeze covers the table itself, not the entries in it.
 */
import type { ComponentType } from "react";
import type { RouteName, ScreenProps } from "../frame/navigation";
import type { SVIconName } from "../ui";
import { lazyScreen } from "./lazyScreen";
import { HOME_ROUTE, MAIN_TAB_ROUTE_BY_ID, type MainTabId } from "./navigation/routeStack";
import MainAppNavigator from "./shell/MainAppNavigator";

/**
 * Several entries may share a component, as the four tab routes do with the shell.
 */
export interface ScreenConfigEntry {
  component: ComponentType<ScreenProps>;
  /**
   * Where it is missing, the drawer shows the route's name instead. That suits routes with Arabic
   * names; a drawer route with an English name, such as `WalletFunding`, needs a label.
   */
  label?: string;
  /** Only for the routes that show the shell with the tabs. */
  tabId?: MainTabId;
  icon: SVIconName;
  /**
   * Takes the place of `icon` in the drawer while the route is the current one.
   */
  activeIcon: SVIconName;
  /**
   * False doesn't make a route unreachable: the settings are opened from the drawer's profile, and
   * some digital services from its shortcuts.
   */
  showInDrawer: boolean;
}

/**
 * The part of a screen's entry that the drawer needs, without the component.
 */
export interface DrawerItem {
  /**
   * Passed on when the row is pressed and compared with the current route, so it must be the key
   * in the table and not the label.
   */
  name: RouteName;
  /**
   * Always filled here, unlike in the table.
   */
  label: string;
  icon: SVIconName;
  activeIcon: SVIconName;
}

/** Every route of the app, by its name. The drawer lists them in this order. */
export const SCREENS_CONFIG: Readonly<Record<string, ScreenConfigEntry>> = Object.freeze({
  WalletFunding: {
    component: lazyScreen(
      async () => (await import("../features/wallet/funding/WalletFundingScreen")).WalletFundingScreen,
    ),
    label: "شحن الرصيد",
    icon: "card-outline",
    activeIcon: "card",
    showInDrawer: true,
  },
  CustomerTransfer: {
    component: lazyScreen(
      async () => (await import("../features/wallet/transfer/CustomerTransferScreen")).default,
    ),
    label: "تحويل لعميل",
    icon: "swap-horizontal-outline",
    activeIcon: "swap-horizontal",
    showInDrawer: true,
  },
  [HOME_ROUTE]: {
    component: MainAppNavigator,
    tabId: "home",
    icon: "home-outline",
    activeIcon: "home",
    showInDrawer: true,
  },
  [MAIN_TAB_ROUTE_BY_ID.telecom]: {
    component: MainAppNavigator,
    label: "السداد والباقات",
    tabId: "telecom",
    icon: "phone-portrait-outline",
    activeIcon: "phone-portrait",
    showInDrawer: true,
  },
  [MAIN_TAB_ROUTE_BY_ID.services]: {
    component: MainAppNavigator,
    tabId: "services",
    icon: "grid-outline",
    activeIcon: "grid",
    showInDrawer: true,
  },
  SMM: {
    component: lazyScreen(
      async () => (await import("../features/digital/marketing/SMMScreenV3")).SMMScreenV3,
    ),
    icon: "share-social-outline",
    activeIcon: "share-social",
    showInDrawer: false,
  },
  Crypto: {
    component: lazyScreen(
      async () => (await import("../features/crypto/flow/CryptoFlowScreen")).CryptoFlowScreen,
    ),
    icon: "wallet-outline",
    activeIcon: "wallet",
    showInDrawer: false,
  },
  SMS: {
    component: lazyScreen(
      async () => (await import("../features/digital/numbers/VirtualNumbersScreenV2")).VirtualNumbersScreenV2,
    ),
    icon: "chatbubbles-outline",
    activeIcon: "chatbubbles",
    showInDrawer: false,
  },
  Games: {
    component: lazyScreen(
      async () => (await import("../features/digital/topups/DigitalServicesScreen")).DigitalServicesScreen,
    ),
    icon: "game-controller-outline",
    activeIcon: "game-controller",
    showInDrawer: false,
  },
  DigitalStore: {
    component: lazyScreen(
      async () => (await import("../features/digital/store/OzmoStoreScreen")).OzmoStoreScreen,
    ),
    icon: "cube-outline",
    activeIcon: "cube",
    showInDrawer: false,
  },
  AI_VIDEO: {
    component: lazyScreen(async () => (await import("../features/ai/video/AiVideoScreen")).AiVideoScreen),
    icon: "videocam-outline",
    activeIcon: "videocam",
    showInDrawer: false,
  },
  AI_IMAGE: {
    component: lazyScreen(
      async () => (await import("../features/ai/image/AiImageStudioScreen")).AiImageStudioScreen,
    ),
    icon: "images-outline",
    activeIcon: "images",
    showInDrawer: false,
  },
  AI_MUSIC_COVER: {
    component: lazyScreen(async () => (await import("../features/music")).AiMusicCoverScreen),
    icon: "musical-notes-outline",
    activeIcon: "musical-notes",
    showInDrawer: false,
  },
  "سجل العمليات": {
    component: lazyScreen(async () => (await import("../features/wallet/log/TransactionsScreen")).default),
    icon: "receipt-outline",
    activeIcon: "receipt",
    showInDrawer: true,
  },
  "دفتر الديون": {
    component: lazyScreen(async () => (await import("../features/debts/book/DebtsScreen")).DebtsScreen),
    icon: "book-outline",
    activeIcon: "book",
    showInDrawer: true,
  },
  [MAIN_TAB_ROUTE_BY_ID.settings]: {
    component: MainAppNavigator,
    tabId: "settings",
    icon: "settings-outline",
    activeIcon: "settings",
    showInDrawer: false,
  },
} satisfies Record<RouteName, ScreenConfigEntry>);

/**
 * `Object.entries` keeps the order in which the names are written above, which gives the drawer
 * its order. It types the keys as plain strings, hence the cast.
 */
const ENTRIES = Object.entries(SCREENS_CONFIG) as [RouteName, ScreenConfigEntry][];

/**
 * Computed once, as the module loads. The telecom tab, for example, keeps the name "الاتصالات" for
 * navigation but is listed as "السداد والباقات"; home has no label and is listed by its name.
 */
export const DRAWER_ITEMS: readonly DrawerItem[] = ENTRIES.filter(([, entry]) => entry.showInDrawer).map(
  ([name, { label, icon, activeIcon }]) => ({ name, label: label ?? name, icon, activeIcon }),
);

/**
 * Looks at own keys only, so a name like "toString", which each object inherits, is not taken for
 * a route.
 */
export const isRoute = (name: string): boolean => Object.hasOwn(SCREENS_CONFIG, name);
