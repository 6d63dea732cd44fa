const { defineConfig, globalIgnores } = require("eslint/config");
const expo = require("eslint-config-expo/flat");

/** Folders that a folder's files may not import from: imports point down the list of the README only. */
const layers = ["lib", "platform", "services", "ui", "files", "frame", "features", "app"];
const layerRules = layers.map((layer, index) => ({
  files: [`src/${layer}/**/*.{ts,tsx}`],
  ignores: ["**/*.test.{ts,tsx}"],
  rules: {
    "no-restricted-imports": [
      "error",
      {
        patterns: [
          ...layers.slice(index + 1).map((higher) => ({
            // The folder "files" has no index, and the platform a module of that name.
            group: [...(higher === "files" ? [] : [`**/../${higher}`]), `**/../${higher}/**`],
            message: `src/${layer} may not import from src/${higher}.`,
          })),
          ...(layer === "platform"
            ? []
            : [
                {
                  group: ["expo-*"],
                  message: "Phone services are reached through src/platform.",
                },
                {
                  group: ["react-native"],
                  importNames: [
                    "Alert",
                    "AppState",
                    "BackHandler",
                    "Keyboard",
                    "Linking",
                    "NativeModules",
                    "PermissionsAndroid",
                    "Platform",
                    "Share",
                    "Text",
                    "Vibration",
                  ],
                  message: "This behaves differently in the browser: use src/platform.",
                },
              ]),
        ],
      },
    ],
  },
}));

module.exports = defineConfig([
  globalIgnores(["**/*.json", "dist/", "android/", "node_modules/", ".expo/", "test-results/", "**/*.json"]),
  expo,
  {
    files: ["**/*.{ts,tsx}"],
    rules: {
      "@typescript-eslint/no-explicit-any": "error",
      "no-console": ["error", { allow: ["warn", "error", "info"] }],
      "no-restricted-syntax": [
        "error",
        {
          selector: 'JSXOpeningElement[name.name="View"] > JSXAttribute[name.name="aria-live"]',
          message: "Android may leave this view out, and nothing is read aloud: use SVLiveRegion.",
        },
      ],
    },
  },
  ...layerRules,
]);
