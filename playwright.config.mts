/*
 * Runs the browser tests on a phone-sized Arabic page in Aden's time zone, against a server that
 * Playwright starts itself. Tests of one file may run at the same time, so they can't rely on each
 * other's order or data.
 */
import { defineConfig } from "@playwright/test";
import { lookUpBrowser } from "./scripts/tools/browser.mjs";

/**
 * Used for the server, the address it is awaited at and the pages, so that one variable moves them
 * all to a free port.
 */
const port = Number(process.env.E2E_PORT ?? 8790);

export default defineConfig({
  testDir: "e2e",
  outputDir: "test-results",
  timeout: 60_000,
  expect: { timeout: 10_000 },
  workers: 4,
  fullyParallel: true,
  retries: process.env.CI ? 1 : 0,
  reporter: [["list"]],
  use: {
    actionTimeout: 30_000,
    baseURL: `http://127.0.0.1:${port}`,
    viewport: { width: 412, height: 892 },
    deviceScaleFactor: 2,
    hasTouch: true,
    locale: "ar",
    timezoneId: "Asia/Aden",
    screenshot: "only-on-failure",
    launchOptions: {
      executablePath: lookUpBrowser(),
      args: [
        "--disable-background-networking",
        "--disable-component-update",
        "--disable-sync",
        "--disable-quic",
      ],
    },
  },
  webServer: {
    command: "npm start",
    env: { PORT: String(port), REPLY_SHAPE: "other" },
    url: `http://127.0.0.1:${port}/sandbox`,
    reuseExistingServer: false,
    // It may have to build the app first.
    timeout: 300_000,
  },
});
