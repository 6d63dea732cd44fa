/*
 * Finds a Chromium or Chrome for the journeys. If there is none, root gets one through apt-get;
 * when that isn't possible or doesn't help, the process ends with a message.
 */
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import { run } from "./run.mjs";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "chrome"];

/** The browser for the journeys. Installs one if there is none. */
export async function findBrowser() {
  const found = lookUpBrowser();
  if (found) return found;

  // `getuid` doesn't exist on Windows, where the optional call skips the installation.
  if (process.getuid?.() === 0) {
    console.log("Installing Chromium…");
    await run("apt-get", ["update"]);
    await run("apt-get", ["install", "-y", "chromium", "fonts-noto-core"]);
    const installed = lookUpBrowser();
    if (installed) return installed;
  }
  console.error(
    "The journeys need Chromium or Chrome: install it, or name it with CHROMIUM_PATH=/path/to/chrome.",
  );
  process.exit(1);
}

/** The one that CHROMIUM_PATH names, else one on the PATH. */
export function lookUpBrowser() {
  // Taken as it is, without a look at whether the file can be run.
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  const folders = (process.env.PATH ?? "").split(delimiter);
  // The order of the folders counts before the order of `NAMES`.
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
