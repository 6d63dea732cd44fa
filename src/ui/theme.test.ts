/*
 * Checks that each mode gets its own palette, that the theme is frozen down to its nested tables,
 * and that a style sheet is kept once made.
 */
import { getSVTheme, SV_COLOR, themedStyles } from "./theme";

test("the theme is light by default, and its colours are those of SV_COLOR", () => {
  expect(getSVTheme()).toMatchObject({ mode: "light", statusBarStyle: "dark-content" });
  expect(getSVTheme(true)).toMatchObject({ mode: "dark", statusBarStyle: "light-content" });
  expect(getSVTheme(true).colors).toBe(SV_COLOR.dark);
});

test("no token can be changed, at any depth", () => {
  const theme = getSVTheme(true);
  const low = theme.elevation.low.shadowOffset;
  // `getSVTheme` freezes only the object it returns, so the nested entries show that the shared
  // tables were frozen recursively.
  for (const table of [theme, theme.colors, theme.space, theme.type.body, theme.motion.spring, low]) {
    expect(Object.isFrozen(table)).toBe(true);
  }
});

test("a style sheet is made once for each mode", () => {
  const create = jest.fn(({ colors }: ReturnType<typeof getSVTheme>) => ({ color: colors.text }));
  const stylesOf = themedStyles(create);
  expect(stylesOf(true)).toBe(stylesOf(true));
  expect(stylesOf(false).color).toBe(SV_COLOR.light.text);
  // Three calls but two creations: the second dark one gets the kept sheet.
  expect(create).toHaveBeenCalledTimes(2);
});
