/**
 * Sets the lint rules, above all which folder of `src` may import from which. The list of layers
 * is turned into one config per folder, and these are added after Expo's rules and the general
 * ones for TypeScript. A wrong import is then reported with a message that names the way to go
 * instead.
 */
const { defineConfig, globalIgnores } = require("eslint/config");
const expo = require("eslint-config-expo/flat");

/** In the order of the README's table. Each folder may only import from those before it. */
const layers = ["lib", "platform", "services", "ui", "files", "frame", "features", "app"];
/**
 * For "services", the third layer, `slice(index + 1)` gives ui, files, frame, features and app,
 * and imports from these are refused. "app" is last and has no such limit. All patterns of a layer
 * stand in one rule, because a later config for the same file replaces the options of
 * `no-restricted-imports` and doesn't add to them. Only "platform" may use Expo's modules and the
 * listed React Native APIs directly, and "ui" may also use the plain press and text controls.
 * Elsewhere these can be imported as types. Tests are exempt.
 */
const layerRules = layers.map((layer, index) => ({
  files: [`src/${layer}/**/*.{ts,tsx}`],
  ignores: ["**/*.test.{ts,tsx}"],
  rules: {
    "no-restricted-imports": [
      "error",
      {
        patterns: [
          ...layers.slice(index + 1).map((higher) => ({
            // src/files has no index, and the pattern would also forbid the module src/platform/files.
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
                ...(layer === "ui"
                  ? []
                  : [
                      {
                        group: ["react-native"],
                        importNames: ["Button", "Pressable", "Switch", "TextInput"],
                        allowTypeImports: true,
                        message: "A press could miss the last keys: use the UI kit.",
                      },
                    ]),
              ]),
        ],
      },
    ],
  },
}));

// Later configs win, so Expo's rules come before the project's own.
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
