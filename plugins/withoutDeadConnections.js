const { copyFileSync } = require("node:fs");
const { basename, join } = require("node:path");
const { withDangerousMod, withMainApplication } = require("expo/config-plugins");
const replaceOnce = require("./replaceOnce");

const SOURCE = require.resolve("./android/DeadConnections.kt");

/**
 * Adds `android/DeadConnections.kt` to the Android project, which makes the HTTP client stop using dead connections.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) => {
  const withSource = withDangerousMod(config, [
    "android",
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, "app/src/main/java");
      copyFileSync(SOURCE, join(folder, basename(SOURCE)));
      return project;
    },
  ]);
  return withMainApplication(withSource, (application) => {
    application.modResults.contents = replaceOnce(
      application.modResults.contents,
      /super\.onCreate\(\)/,
      // Before any code asks for the HTTP client.
      "super.onCreate()\n    com.sarvo.network.avoidDeadConnections(this)",
    );
    return application;
  });
};
