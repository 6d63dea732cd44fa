import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import { run } from "./run.mjs";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "chrome"];

/** The browser for the journeys: the one that CHROMIUM_PATH names, one on the PATH, or a newly installed one. */
export async function findBrowser() {
  const found = process.env.CHROMIUM_PATH ?? lookUp();
  if (found) return found;

  if (process.getuid?.() === 0) {
    console.log("Installing Chromium…");
    await run("apt-get", ["update"]);
    await run("apt-get", ["install", "-y", "chromium", "fonts-noto-core"]);
    const installed = lookUp();
    if (installed) return installed;
  }
  console.error(
    "The journeys need Chromium or Chrome: install it, or name it with CHROMIUM_PATH=/path/to/chrome.",
  );
  process.exit(1);
}

function lookUp() {
  const folders = (process.env.PATH ?? "").split(delimiter);
  return folders.flatMap((folder) => NAMES.map((name) => join(folder, name))).find(isExecutable);
}

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
