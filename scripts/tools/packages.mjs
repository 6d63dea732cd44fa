/*
 * Keeps `node_modules` in step with the lock file, whose SHA-256 is remembered in a marker inside
 * that folder.
 */
import { createHash } from "node:crypto";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { projectFolder, runOrStop } from "./run.mjs";

/** Installs the packages when they are missing or belong to another lock file. */
export async function installPackages() {
  const marker = join(projectFolder, "node_modules/.installed-lock");
  const lock = createHash("sha256")
    .update(readFileSync(join(projectFolder, "package-lock.json")))
    .digest("hex");
  if (existsSync(marker) && readFileSync(marker, "utf8") === lock) return;

  console.log("Installing packages…");
  await runOrStop("Installing the packages", "npm", ["ci", "--no-audit", "--no-fund"]);
  // Reached only after a successful installation, as `runOrStop` ends the process otherwise. The
  // next start then tries again.
  writeFileSync(marker, lock);
}
