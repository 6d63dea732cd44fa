// Phones without network time often have this zone. The app must show Yemen's days and times there, too.
process.env.TZ = "Asia/Shanghai";

/** @type {import("jest").Config} */
module.exports = {
  preset: "jest-expo/web",
  testEnvironment: "<rootDir>/scripts/jest/environment.js",
  globalSetup: "<rootDir>/scripts/jest/startSandbox.js",
  globalTeardown: "<rootDir>/scripts/jest/stopSandbox.js",
  setupFiles: [
    "fake-indexeddb/auto",
    "<rootDir>/scripts/jest/dialogs.js",
    "<rootDir>/scripts/jest/iconFont.js",
    "<rootDir>/scripts/jest/pressing.js",
  ],
  setupFilesAfterEnv: ["<rootDir>/scripts/jest/alerts.js", "<rootDir>/scripts/jest/waits.js"],
  transformIgnorePatterns: ["/node_modules/(?!(react-native|@react-native|expo|@expo|@noble))"],
  testMatch: ["<rootDir>/src/**/*.test.{ts,tsx}", "<rootDir>/{plugins,sandbox}/**/*.test.ts"],
  testTimeout: 90_000,
};
