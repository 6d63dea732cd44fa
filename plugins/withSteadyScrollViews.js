const { withMainApplication } = require("expo/config-plugins");
const replaceOnce = require("./replaceOnce");

/**
 * Makes the app use the scroll views of `android/SteadyScrollViews.kt`.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) =>
  withMainApplication(config, (application) => {
    application.modResults.contents = replaceOnce(
      application.modResults.contents,
      /(?<=PackageList\(this\)\.packages\.apply \{\n)/,
      // Before React Native's own package, as it uses the first that has a view manager.
      "          add(0, com.sarvo.scrolling.SteadyScrollViews())\n",
    );
    return application;
  });
