import { asRecord } from "../../lib/values";
import { buildSettings } from "../buildSettings";
import type { PermissionStatus } from "../permissions";

/** How the browser's stand-ins for the phone's services answer. Kept over a reload. */
export interface SandboxSettings {
  notificationPermission: PermissionStatus;
  contactsPermission: PermissionStatus;
  cameraPermission: PermissionStatus;
  /** "ask" shows the dialog; "success" or an error code such as "not_enrolled" answers at once. */
  deviceAuthentication: string;
  /** Names of own native modules that this browser does without. */
  missingModules: string[];
  /** The engine of script updates: works when empty. */
  scriptUpdates: "" | "slow" | "nothing-new" | "other-update" | "restart-fails";
  /** What the recovery module says of the running scripts, or how it fails. */
  scriptRecovery: "" | "pending" | "embedded-only" | "rejects" | "staging-fails";
  /** How the download of a package goes: see the stand-in. */
  packageDownload: string;
  /** The renderer of lyric videos: works when empty. */
  lyricVideo: "" | "fails" | "cannot-encode";
}

/** What a page cannot show, noted for whoever tests it. */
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
  scriptUpdates: "",
  scriptRecovery: "",
  packageDownload: "",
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

/** Asking grants what was not decided yet; a permission switched to "denied" stays refused, as on the phone. */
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
