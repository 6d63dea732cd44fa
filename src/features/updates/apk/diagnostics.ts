/*
 * Reduces a download status or an installation result to a fixed set of fields that support can
 * read. Both kinds of report go through the same steps, and what is missing or has an unexpected
 * form becomes null, "unknown" or is left out.
 */
import { firstText } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import type { ApkDownloadStatus, ApkInstallResult } from "./apkDownloader";

/** Details of a download or installation for support, in the order in which they are shown. */
export interface ApkDiagnostics {
  code: string;
  sdkInt: number | null;
  bytesDownloaded: number | null;
  totalBytes: number | null;
  fileSize: number | null;
  versionCode: number | null;
  currentVersionCode: number | null;
  signatureMatches: boolean | null;
  installedSignerCount: number | null;
  archiveSignerCount: number | null;
  installedReadMode?: string;
  archiveReadMode?: string;
}

const READ_MODES: readonly unknown[] = ["signing_info", "legacy_signatures", "unavailable"];

/**
 * Turns "42" into 42; undefined or a word gives null.
 */
const countOf = (value: unknown) => (Number.isFinite(Number(value)) ? Number(value) : null);
/**
 * Returns an object to spread, so an unlisted mode leaves its field out altogether.
 */
const readMode = (name: string, value: unknown) => (READ_MODES.includes(value) ? { [name]: value } : {});

/** Keeps only known fields in known forms, so that no other data of the phone is sent to support. */
export function apkDownloadDiagnostics(source: ApkDownloadStatus | ApkInstallResult): ApkDiagnostics {
  const report = asRecord(source);
  // A download status carries its check as `apkValidation`, an installation result as
  // `validation`.
  const validation = asRecord(report.apkValidation ?? report.validation);
  // The file check's own code goes before the general ones. "file_error" passes the pattern below,
  // while "Error 404" becomes "unknown" because of its capital and space.
  const code = firstText(validation.code, report.code, report.reasonText, report.status);
  const { signatureMatches } = validation;
  return {
    code: /^[a-z0-9_]{1,64}$/.test(code) ? code : "unknown",
    sdkInt: countOf(validation.sdkInt),
    bytesDownloaded: countOf(report.bytesDownloaded),
    totalBytes: countOf(report.totalBytes),
    fileSize: countOf(validation.fileSize),
    versionCode: countOf(validation.versionCode),
    currentVersionCode: countOf(validation.currentVersionCode),
    signatureMatches: typeof signatureMatches === "boolean" ? signatureMatches : null,
    installedSignerCount: countOf(validation.installedSignerCount),
    archiveSignerCount: countOf(validation.archiveSignerCount),
    ...readMode("installedReadMode", validation.installedReadMode),
    ...readMode("archiveReadMode", validation.archiveReadMode),
  };
}
