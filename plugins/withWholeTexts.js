const {
  AndroidConfig: { Styles },
  withAndroidStyles,
} = require("expo/config-plugins");

const TEXT_VIEW = { name: "AppTextView", parent: "@android:style/Widget.TextView" };

/**
 * React Native makes a text's view as wide as the sum of its letters' advances. Android 15 and later break lines by the
 * letters' visible bounds, which can be wider, so the last word moves to a line that isn't shown.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) =>
  withAndroidStyles(config, (styles) => {
    const breakLinesByAdvances = {
      parent: TEXT_VIEW,
      name: "android:useBoundsForWidth",
      value: "false",
      targetApi: "35",
    };
    const useInTheme = {
      parent: Styles.getAppThemeGroup(),
      name: "android:textViewStyle",
      value: `@style/${TEXT_VIEW.name}`,
    };
    styles.modResults = [breakLinesByAdvances, useInTheme].reduce(
      (all, item) => Styles.assignStylesValue(all, { add: true, ...item }),
      styles.modResults,
    );
    return styles;
  });
