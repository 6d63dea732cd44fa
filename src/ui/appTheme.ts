import { createStore } from "../lib/store";

/** The app's theme for alerts, which are drawn outside `AppProvider`. */
export const appTheme = createStore({ isDarkMode: true });
