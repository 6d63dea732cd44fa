import { createStore } from "../lib/store";

/** The app's theme for components outside the provider of `AppContext`, such as alerts. */
export const appTheme = createStore({ isDarkMode: true });
