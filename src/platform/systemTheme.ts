import { NavigationBar } from "expo-navigation-bar";
import { Appearance } from "react-native";

/** What the system draws for the app, such as its bars, follows the app's own theme and not the phone's. */
export function setSystemTheme(isDarkMode: boolean): void {
  Appearance.setColorScheme(isDarkMode ? "dark" : "light");
  // The colour of the buttons; the bar behind them takes the other one.
  NavigationBar.setStyle(isDarkMode ? "light" : "dark");
}
