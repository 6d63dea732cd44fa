import { findDirectory, findSignatures, unpack } from "./archive";
import { isIntact } from "./contents";
import { readManifest, type ApkManifest } from "./manifest";
import type { ApkFile } from "./apkFile";
import { readSigners } from "./signers";

export interface InstalledApp extends ApkManifest {
  /** The SHA-256 of its signer's certificate; empty if the build settings have none. */
  signerFingerprint: string;
}

export interface ApkCheck {
  validForInstall: boolean;
  code: string;
  fileSize: number;
  currentVersionCode: number;
  versionCode?: number;
  signatureMatches?: boolean;
  archiveSignerCount?: number;
  archiveReadMode?: "signing_info";
}

/**
 * Checks whether the APK can replace the installed app, so that the agent isn't sent to an installer that refuses it.
 * Android itself verifies the signature at every installation.
 */
export async function checkApk(file: ApkFile, installed: InstalledApp): Promise<ApkCheck> {
  const found: ApkCheck = {
    validForInstall: false,
    // Set before each step to what is wrong if that step fails.
    code: "apk_incomplete",
    fileSize: file.size,
    currentVersionCode: installed.versionCode,
  };
  try {
    const { directory, end } = findDirectory(file);

    found.code = "archive_signature_unreadable";
    const layout = { directory, end, signatures: findSignatures(file, directory) };
    const signers = readSigners(file, layout);
    const isWhole = await isIntact(file, layout, signers);
    const fingerprints = new Set(signers.map(({ fingerprint }) => fingerprint));
    found.archiveSignerCount = fingerprints.size;
    found.archiveReadMode = "signing_info";

    found.code = "apk_incomplete";
    if (!isWhole) return found;

    found.code = "apk_unreadable";
    const { applicationId, versionCode } = readManifest(unpack(file, layout, "AndroidManifest.xml"));
    found.versionCode = versionCode;
    const { signerFingerprint } = installed;
    // Without a fingerprint to compare with, only Android's installer refuses the APK of another signer.
    // Each Android version verifies one of the signatures, so all must have the app's certificate.
    if (signerFingerprint) {
      found.signatureMatches = fingerprints.size === 1 && fingerprints.has(signerFingerprint);
    }

    if (applicationId !== installed.applicationId) found.code = "package_mismatch";
    else if (found.signatureMatches === false) found.code = "signature_mismatch";
    else if (versionCode <= installed.versionCode) found.code = "version_not_newer";
    else Object.assign(found, { validForInstall: true, code: "valid" });
  } catch (error) {
    console.warn("The downloaded APK could not be read:", error);
  }
  return found;
}
