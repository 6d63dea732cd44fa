/**
 * Adds the app's two named colours to Android's day and night resources and points items of the
 * app theme at them by name, so Android itself picks the light or dark value. The three steps form
 * a chain: each takes the config that the step before returned, and skipping one in the chain
 * would drop its change.
 */
const {
  AndroidConfig: { Colors, Styles },
  withAndroidColors,
  withAndroidColorsNight,
  withAndroidStyles,
} = require("expo/config-plugins");

/** The app's colours for what Android itself draws, such as alerts. */
const COLORS = {
  systemSurface: { light: "#F5F6FA", dark: "#101525" },
  systemAccent: { light: "#5848E5", dark: "#A8B2FF" },
};

const STYLE_ITEMS = {
  colorAccent: "@color/systemAccent",
  colorBackgroundFloating: "@color/systemSurface",
  dialogCornerRadius: "20dp",
};

function assignColors(resources, mode) {
  return Object.entries(COLORS).reduce(
    (all, [name, value]) => Colors.assignColorValue(all, { name, value: value[mode] }),
    resources,
  );
}

/** @type {import("expo/config-plugins").ConfigPlugin} */
module.exports = (config) => {
  const withDay = withAndroidColors(config, (colors) => {
    colors.modResults = assignColors(colors.modResults, "light");
    return colors;
  });
  const withNight = withAndroidColorsNight(withDay, (colors) => {
    colors.modResults = assignColors(colors.modResults, "dark");
    return colors;
  });
  return withAndroidStyles(withNight, (styles) => {
    const parent = Styles.getAppThemeGroup();
    styles.modResults = Object.entries(STYLE_ITEMS).reduce(
      (all, [name, value]) => Styles.assignStylesValue(all, { add: true, parent, name, value }),
      styles.modResults,
    );
    return styles;
  });
};
