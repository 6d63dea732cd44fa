const { copyFileSync } = require("node:fs");
const { basename, join } = require("node:path");
const { withDangerousMod, withMainApplication } = require("expo/config-plugins");

const SOURCE = require.resolve("./android/DeadConnections.kt");
const START = "super.onCreate()";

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
    const { contents } = application.modResults;
    if (!contents.includes(START)) throw new Error(`MainApplication.kt has no ${START} any more.`);
    // Before any code asks for the HTTP client.
    const call = `${START}\n    com.sarvo.network.avoidDeadConnections(this)`;
    application.modResults.contents = contents.replace(START, call);
    return application;
  });
};
