/*
 * Builds the table of main tabs, which ties each tab's id to its label, its two icons and the
 * screen it opens. The home screen is imported directly and so loads with this module, while the
 * other three are wrapped in `lazyScreen` with a dynamic import.
 */
import type { ComponentType } from "react";
import type { ScreenProps } from "../../frame/navigation";
import { HomeScreen } from "../../features/home/homeTab/HomeScreen";
import type { SVIconName } from "../../ui";
import { lazyScreen } from "../lazyScreen";
import type { MainTabId } from "../navigation/routeStack";

export interface MainTab {
  /**
   * The type comes from the route stack, so an id that the navigation doesn't know fails the type
   * check.
   */
  id: MainTabId;
  label: string;
  icon: SVIconName;
  activeIcon: SVIconName;
  screen: ComponentType<ScreenProps>;
}

/**
 * `import()` resolves to the whole module, so the loader picks the named export. The wrapper is
 * made once, outside any component: made during a render, it would be a new component type each
 * time, and React would remount the screen.
 */
const TelecomWorkspaceScreen = lazyScreen(
  async () => (await import("../../features/telecom/TelecomWorkspaceScreen")).TelecomWorkspaceScreen,
);

const SettingsHubScreen = lazyScreen(
  async () => (await import("../../features/accounts/account/SettingsHubScreen")).SettingsHubScreen,
);

const ServicesHubScreen = lazyScreen(
  async () => (await import("../../features/home/servicesTab/ServicesHubScreen")).ServicesHubScreen,
);

/** The four tabs in the order of the dock. */
export const MAIN_TABS: readonly MainTab[] = [
  { id: "home", label: "الرئيسية", icon: "home-outline", activeIcon: "home", screen: HomeScreen },
  {
    id: "telecom",
    label: "الشحن",
    icon: "phone-portrait-outline",
    activeIcon: "phone-portrait",
    screen: TelecomWorkspaceScreen,
  },
  { id: "services", label: "الخدمات", icon: "grid-outline", activeIcon: "grid", screen: ServicesHubScreen },
  {
    id: "settings",
    label: "الحساب",
    icon: "person-outline",
    activeIcon: "person",
    screen: SettingsHubScreen,
  },
];
