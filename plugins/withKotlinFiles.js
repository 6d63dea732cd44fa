const { cpSync, existsSync } = require("node:fs");
const { join } = require("node:path");
const { withDangerousMod } = require("expo/config-plugins");

/**
 * Adds the Kotlin files in `android` to the Android project. Stops if it has them already, because the other plugins
 * would add their lines a second time. As the last plugin in the list it runs first, before they have changed anything.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) =>
  withDangerousMod(config, [
    "android",
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, "app/src/main/java/plugins");
      if (existsSync(folder)) {
        throw new Error("The Android project exists already: run 'npx expo prebuild -p android --clean'.");
      }
      cpSync(join(module.path, "android"), folder, { recursive: true });
      return project;
    },
  ]);
