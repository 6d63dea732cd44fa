const { withMainApplication } = require("expo/config-plugins");
const replaceOnce = require("./replaceOnce");

/**
 * Makes the HTTP client stop using dead connections, with `android/DeadConnections.kt`.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) =>
  withMainApplication(config, (application) => {
    application.modResults.contents = replaceOnce(
      application.modResults.contents,
      /super\.onCreate\(\)/,
      // Before any code asks for the HTTP client.
      "super.onCreate()\n    com.sarvo.network.avoidDeadConnections(this)",
    );
    return application;
  });
