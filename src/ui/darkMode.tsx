import { createContext, useContext, type ReactNode } from "react";
import { getSVTheme, themedStyles, type SVTheme } from "./theme";

/** Dark by default, as the app is until the stored theme was read. */
export const DarkMode = createContext(true);

/**
 * The theme in which a component is drawn. Only a component that can be dark in a light app takes `isDarkMode`. It passes
 * it to these hooks, and draws other components inside `InTheme`.
 */
export function useDarkMode(isDarkMode?: boolean): boolean {
  const surrounding = useContext(DarkMode);
  return isDarkMode ?? surrounding;
}

const DARK_THEME = getSVTheme(true);
const LIGHT_THEME = getSVTheme(false);

export function useSVTheme(isDarkMode?: boolean): SVTheme {
  return useDarkMode(isDarkMode) ? DARK_THEME : LIGHT_THEME;
}

/** Makes a hook that returns the styles of the theme. Call it at the top of a module: `const useStyles = makeStyles(…)`. */
export function makeStyles<T>(create: (theme: SVTheme) => T): (isDarkMode?: boolean) => T {
  const stylesOf = themedStyles(create);
  return function useStyles(isDarkMode) {
    return stylesOf(useDarkMode(isDarkMode));
  };
}

/** Without `isDarkMode`, the surrounding theme is kept. */
export function InTheme({ isDarkMode, children }: { isDarkMode?: boolean; children: ReactNode }) {
  return isDarkMode === undefined ? children : <DarkMode value={isDarkMode}>{children}</DarkMode>;
}
