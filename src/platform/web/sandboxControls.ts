import { asRecord } from "../../lib/values";
import { buildSettings } from "../buildSettings";
import type { PermissionStatus } from "../permissions";

/** How the browser's stand-ins for the phone's services behave. Kept after a reload. */
export interface SandboxSettings {
  notificationPermission: PermissionStatus;
  contactsPermission: PermissionStatus;
  cameraPermission: PermissionStatus;
  /** "ask" shows the dialog; "success" or an error code such as "not_enrolled" answers at once. */
  deviceAuthentication: string;
  /** Names of native modules that this browser doesn't have. */
  missingModules: string[];
  /** What goes wrong with an update of the JavaScript bundle; empty if it succeeds. */
  otaUpdate: "" | "slow" | "nothing-new" | "other-update" | "restart-fails";
  /** What the recovery module reports about the running update, or how it fails. */
  otaRecovery: "" | "pending" | "embedded-only" | "rejects" | "staging-fails";
  /** What happens to the download of an APK: see SarvoApkDownloader.web.ts. */
  apkDownload: string;
  /** What goes wrong with lyric videos; empty if they succeed. */
  lyricVideo: "" | "fails" | "cannot-encode";
}

/** Effects that a page can't show, recorded for tests. */
export interface SandboxRecords {
  vibrations: (number | number[])[];
  spoken: { text: string; language: string; volume?: number; pitch?: number }[];
  loanSounds: { profile: string; state: string; volume: number }[];
  shared: { name: string; mimeType: string; text: string }[];
}

interface SandboxControls {
  settings(): SandboxSettings;
  change(patch: Partial<SandboxSettings>): void;
  records: SandboxRecords;
}

declare global {
  interface Window {
    sarvoSandbox?: SandboxControls;
  }
}

const STORAGE_KEY = "sarvo-sandbox-settings";

const INITIAL_SETTINGS: SandboxSettings = {
  notificationPermission: "undetermined",
  contactsPermission: "undetermined",
  cameraPermission: "undetermined",
  deviceAuthentication: "ask",
  missingModules: [],
  otaUpdate: "",
  otaRecovery: "",
  apkDownload: "",
  lyricVideo: "",
};

export function sandboxSettings(): SandboxSettings {
  const stored: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? "{}");
  return { ...INITIAL_SETTINGS, ...asRecord(stored) };
}

export function changeSandboxSettings(patch: Partial<SandboxSettings>): void {
  localStorage.setItem(STORAGE_KEY, JSON.stringify({ ...sandboxSettings(), ...patch }));
}

export const sandboxRecords: SandboxRecords = { vibrations: [], spoken: [], loanSounds: [], shared: [] };

type PermissionSetting = "notificationPermission" | "contactsPermission" | "cameraPermission";

/** Grants an "undetermined" permission. One that was set to "denied" stays refused, as on the phone. */
export function requestSandboxPermission(permission: PermissionSetting): PermissionStatus {
  if (sandboxSettings()[permission] === "undetermined") changeSandboxSettings({ [permission]: "granted" });
  return sandboxSettings()[permission];
}

if (buildSettings.sandbox) {
  window.sarvoSandbox = {
    settings: sandboxSettings,
    change: changeSandboxSettings,
    records: sandboxRecords,
  };
}
