import { createContext, useContext, type ReactNode } from "react";
import { getSVTheme, themedStyles, type SVTheme } from "./theme";

/**
 * The theme of everything inside it. `<DarkMode value={true}>` surrounds a part that is dark in both themes. Dark by
 * default, as the app is until the stored theme was read.
 */
export const DarkMode = createContext(true);

/** The surrounding theme. Some components of the kit have a property `isDarkMode`, which wins over it. */
export function useDarkMode(isDarkMode?: boolean): boolean {
  const surrounding = useContext(DarkMode);
  return isDarkMode ?? surrounding;
}

const DARK_THEME = getSVTheme(true);
const LIGHT_THEME = getSVTheme(false);

export function useSVTheme(isDarkMode?: boolean): SVTheme {
  return useDarkMode(isDarkMode) ? DARK_THEME : LIGHT_THEME;
}

/** Makes a hook that returns the styles of the theme: `const useStyles = makeStyles(…)`, outside the component. */
export function makeStyles<T>(create: (theme: SVTheme) => T): (isDarkMode?: boolean) => T {
  const stylesOf = themedStyles(create);
  return function useStyles(isDarkMode) {
    return stylesOf(useDarkMode(isDarkMode));
  };
}

/** For the content of a component with the property `isDarkMode`, which then also counts there. */
export function InTheme({ isDarkMode, children }: { isDarkMode?: boolean; children: ReactNode }) {
  return isDarkMode === undefined ? children : <DarkMode value={isDarkMode}>{children}</DarkMode>;
}
