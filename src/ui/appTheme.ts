import { createStore } from "../lib/store";

/** The app's own theme, for what is drawn outside its tree and can't read it from `AppContext`. */
export const appTheme = createStore({ isDarkMode: true });
