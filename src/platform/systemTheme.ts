import { NavigationBar } from "expo-navigation-bar";
import { Appearance } from "react-native";

/** Makes Android draw its bars and dialogs in the app's theme instead of the phone's. */
export function setSystemTheme(isDarkMode: boolean): void {
  Appearance.setColorScheme(isDarkMode ? "dark" : "light");
  // The colour of the buttons. The bar behind them gets the opposite one.
  NavigationBar.setStyle(isDarkMode ? "light" : "dark");
}
