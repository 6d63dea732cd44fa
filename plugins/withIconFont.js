const { copyFileSync, mkdirSync } = require("node:fs");
const { join } = require("node:path");
const { withDangerousMod } = require("expo/config-plugins");

const FONT = require.resolve("@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Ionicons.ttf");
/** Android finds a font by its file's name, which must be the family that Ionicons asks for. */
const FILE = "ionicons.ttf";

/**
 * Puts the icons' font into the APK, so that the first screen appears with its icons. expo-font's own plugin would keep
 * the file's name, or copy the font to a temporary file at every start on Android 7, which fails if the storage is full.
 *
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
module.exports = (config) =>
  withDangerousMod(config, [
    "android",
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, "app/src/main/assets/fonts");
      mkdirSync(folder, { recursive: true });
      copyFileSync(FONT, join(folder, FILE));
      return project;
    },
  ]);
module.exports.FILE = FILE;
