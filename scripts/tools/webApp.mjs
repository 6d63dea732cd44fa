/*
 * Builds the browser app with Expo when a source is newer than the built page, going by
 * modification times.
 */
import { existsSync, readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import { projectFolder, runOrStop } from "./run.mjs";

const SOURCES = [
  "index.ts",
  "app.config.ts",
  "babel.config.js",
  "metro.config.js",
  "package-lock.json",
  "src",
  "assets",
  "public",
];

/** Builds the browser app into dist, unless nothing has changed since the last build. */
export async function buildWebApp() {
  const page = join(projectFolder, "dist/index.html");
  // Each name in `SOURCES` must exist, as `statSync` throws for a missing path.
  const newest = Math.max(...SOURCES.map((name) => lastChange(join(projectFolder, name))));
  if (existsSync(page) && statSync(page).mtimeMs > newest) return;

  console.log("Building the browser app…");
  await runOrStop(
    "Building the browser app",
    "npx",
    ["expo", "export", "-p", "web", "--output-dir", "dist"],
    { env: { EXPO_PUBLIC_SANDBOX: "1" } },
  );
}

function lastChange(path) {
  const info = statSync(path);
  if (!info.isDirectory()) return info.mtimeMs;
  // The folder's own time counts too: it changes when an entry is deleted, which the remaining
  // files wouldn't show.
  return Math.max(info.mtimeMs, ...readdirSync(path).map((name) => lastChange(join(path, name))));
}
