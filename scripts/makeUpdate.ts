/*
 * Exports the Android app with Expo and hands the result to writeSignedUpdate, together with the
 * signing key, the app's config and the current commit. Settings and key are checked first, so
 * that a mistake shows before the long export. Any error ends the command with its message and
 * exit code 1.
 */
import { execFileSync } from "node:child_process";
import { createPrivateKey, X509Certificate } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { getConfig } from "expo/config";
import neededSettings from "../plugins/neededSettings";
import { OTA_CONTRACT } from "../src/features/updates/ota/contract";
import { projectFolder, runOrStop } from "./tools/run.mjs";
import { writeSignedUpdate } from "./tools/signedUpdate";

/** Builds an update for the installed apps into `updates`, with the settings of their release. */
async function makeUpdate() {
  const { env } = process;
  // A sandbox build does without the release's settings, but still needs the key and the
  // certificate.
  const needed = env.EXPO_PUBLIC_SANDBOX === "1" ? [] : neededSettings;
  const missing = ["SARVO_UPDATES_KEY", "SARVO_UPDATES_CERTIFICATE", ...needed].filter((name) => !env[name]);
  if (missing.length)
    throw new Error(`An update needs the settings of the release: set ${missing.join(", ")}.`);

  const key = createPrivateKey(readFileSync(env.SARVO_UPDATES_KEY!));
  const certificate = new X509Certificate(readFileSync(env.SARVO_UPDATES_CERTIFICATE!));
  // Signing would also work with a key that doesn't belong to the certificate; the mismatch would
  // only show on the phones.
  if (!certificate.checkPrivateKey(key)) {
    throw new Error("Phones would refuse the update: SARVO_UPDATES_KEY isn't the certificate's key.");
  }

  const exported = join(projectFolder, "node_modules/.cache/update");
  console.info("Building the update…");
  await runOrStop("Building the update", "npx", [
    "expo",
    "export",
    "-p",
    "android",
    "--output-dir",
    exported,
  ]);

  const folder = join(projectFolder, "updates");
  // The public config goes into the update. The key's id is read from the full one, with "root" if
  // none is set.
  const pointer = writeSignedUpdate(exported, folder, {
    contract: OTA_CONTRACT,
    appConfig: getConfig(projectFolder, { isPublicConfig: true }).exp,
    key,
    keyId: getConfig(projectFolder).exp.updates?.codeSigningMetadata?.keyid ?? "root",
    commit: execFileSync("git", ["rev-parse", "HEAD"], { cwd: projectFolder, encoding: "utf8" }).trim(),
    // For example {"svAcceptance":"true"}, to try the update on a phone before it is published for all.
    metadata: JSON.parse(env.SARVO_UPDATE_METADATA || "{}"),
  });
  const megabytes = (pointer.sizeBytes / 1024 / 1024).toFixed(1);
  console.info(`Update ${pointer.updateId}, at most ${megabytes} MB, is in ${folder}.`);
}

makeUpdate().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
