import { Appearance } from "react-native";

/** What the system draws for the app, such as its alerts, follows the app's own theme and not the phone's. */
export function setSystemTheme(isDarkMode: boolean): void {
  Appearance.setColorScheme(isDarkMode ? "dark" : "light");
}
