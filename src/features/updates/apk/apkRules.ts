import { positiveNumber, toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord, firstNonEmpty, type Values } from "../../../lib/values";
import { deviceInfo } from "../../../platform/device";

export type DeviceAbi = "arm64-v8a" | "armeabi-v7a";
/** Empty if an APK names no processor family, or an unknown one. */
export type ApkAbi = DeviceAbi | "universal" | "universal-arm" | "";

/** An offered APK. All other fields of its announcement are kept beside the named ones. */
export interface UpdateInfo {
  versionCode: number;
  versionName: string;
  apkUrl: string;
  apkAbi: ApkAbi;
  /** 0 if the size is unknown. */
  apkSizeBytes: number;
  apkSizeMb: number;
  packageName: string;
  source: string;
  title: string;
  subtitle: string;
  notes: string[];
  changelog: string[];
  [field: string]: unknown;
}

const BYTES_PER_MB = 1024 * 1024;

export function normalizeAndroidAbi(value: unknown): ApkAbi {
  const abi = text(value).toLowerCase().replace(/\s/g, "");
  if (abi.includes("arm64") || abi.includes("aarch64")) return "arm64-v8a";
  if (abi.includes("armeabi-v7a") || abi.includes("armv7")) return "armeabi-v7a";
  return abi === "universal" || abi === "universal-arm" ? abi : "";
}

/** The phone's preferred processor family among those that APKs are built for. */
export function getCurrentAndroidAbi(supported: readonly string[] = deviceInfo.supportedAbis): DeviceAbi {
  const known = supported.map(normalizeAndroidAbi);
  return known.find((abi) => abi === "arm64-v8a" || abi === "armeabi-v7a") ?? "arm64-v8a";
}

/** True for an https address that names an APK file in its path or query. */
export function isValidApkUrl(value: unknown): boolean {
  try {
    const { protocol, href } = new URL(text(value));
    const address = href.toLowerCase();
    return protocol === "https:" && (address.endsWith(".apk") || address.includes(".apk?"));
  } catch {
    return false;
  }
}

/** 0 if the size is unknown. */
export function getExpectedApkSizeBytes(info: Values | null | undefined): number {
  const { apkSizeBytes, sizeBytes, apkSizeMb, sizeMb } = asRecord(info);
  const bytes = positiveNumber(firstNonEmpty(apkSizeBytes, sizeBytes));
  return bytes || Math.round(positiveNumber(firstNonEmpty(apkSizeMb, sizeMb)) * BYTES_PER_MB);
}

export interface InstalledApkFacts {
  currentVersionCode?: number;
  applicationId?: string;
}

/** Whether the stored APK is still newer than the installed one, and for this app. */
export function isStoredUpdateCompatible(
  stored: Values | null | undefined,
  { currentVersionCode = 0, applicationId = "" }: InstalledApkFacts,
): boolean {
  const packageName = text(stored?.packageName);
  const installedName = text(applicationId);
  return (
    isValidApkUrl(stored?.apkUrl) &&
    toNumber(stored?.versionCode) > currentVersionCode &&
    (!packageName || !installedName || packageName === installedName)
  );
}

export function normalizeResolvedUpdateInfo(
  candidate: Values | null | undefined,
  fallbackAbi: ApkAbi = "",
): UpdateInfo {
  const fields = asRecord(candidate);
  const versionCode = toNumber(fields.versionCode);
  return {
    ...fields,
    versionCode,
    versionName: text(fields.versionName) || `Build ${versionCode}`,
    apkUrl: text(fields.apkUrl),
    apkAbi: normalizeAndroidAbi(fields.apkAbi) || fallbackAbi,
    apkSizeBytes: toNumber(fields.apkSizeBytes),
    apkSizeMb: toNumber(fields.apkSizeMb),
    packageName: text(fields.packageName),
    source: text(fields.source),
    title: text(fields.title),
    subtitle: text(fields.subtitle),
    notes: textLines(fields.notes),
    changelog: textLines(fields.changelog),
  };
}

/** The lines of a text, or the entries of a list, without the empty ones. */
export function textLines(value: unknown): string[] {
  const lines: unknown[] = Array.isArray(value) ? value : text(value).replace(/\r/g, "").split("\n");
  return lines.map(text).filter(Boolean);
}
