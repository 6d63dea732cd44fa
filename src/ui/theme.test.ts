import { getSVTheme, SV_COLOR, themedStyles } from "./theme";

test("the light theme is the one without an answer, and both modes share one palette record", () => {
  expect(getSVTheme()).toMatchObject({ mode: "light", statusBarStyle: "dark-content" });
  expect(getSVTheme(true)).toMatchObject({ mode: "dark", statusBarStyle: "light-content" });
  expect(getSVTheme(true).colors).toBe(SV_COLOR.dark);
});

test("no token can be changed, however deep it lies", () => {
  const theme = getSVTheme(true);
  const low = theme.elevation.low.shadowOffset;
  for (const table of [theme, theme.colors, theme.space, theme.type.body, theme.motion.spring, low]) {
    expect(Object.isFrozen(table)).toBe(true);
  }
});

test("a style sheet is made once for each mode", () => {
  const create = jest.fn(({ colors }: ReturnType<typeof getSVTheme>) => ({ color: colors.text }));
  const stylesOf = themedStyles(create);
  expect(stylesOf(true)).toBe(stylesOf(true));
  expect(stylesOf(false).color).toBe(SV_COLOR.light.text);
  expect(create).toHaveBeenCalledTimes(2);
});
