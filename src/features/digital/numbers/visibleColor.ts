import { getSVTheme } from "../../../ui";

/** The brand's colour, or the text colour if it would be invisible: black in the dark theme, yellow in the light one. */
export function visibleColor(color: string, isDarkMode: boolean): string {
  const [red = 0, green = 0, blue = 0] = (color.match(/[0-9a-f]{2}/gi) ?? []).map((part) =>
    parseInt(part, 16),
  );
  const brightness = 0.3 * red + 0.59 * green + 0.11 * blue;
  const isLost = isDarkMode ? brightness < 60 : brightness > 200;
  return isLost ? getSVTheme(isDarkMode).colors.text : color;
}
