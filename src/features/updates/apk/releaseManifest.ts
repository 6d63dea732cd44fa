import { text } from "../../../lib/text";
import { isRecord, type Values } from "../../../lib/values";
import { buildSettings } from "../../../platform/buildSettings";
import { fetchWithTimeout } from "../../../services/requests/fetchWithTimeout";
import { isValidApkUrl, normalizeAndroidAbi, textLines, type DeviceAbi } from "./apkRules";

/** The document that announces the newest APK of the app. */
export const RELEASE_MANIFEST_URL = `${buildSettings.contentServerUrl.replace(/\/+$/, "")}/releases/latest.json`;

interface ReadManifest {
  valid: boolean;
  source: string;
  candidate: Values | null;
  noUpdate: boolean;
}

const NUMBER_FIELDS = {
  versionCode: ["versionCode", "version_code"],
  apkSizeBytes: ["apkSizeBytes", "apk_size_bytes", "sizeBytes", "size_bytes"],
  apkSizeMb: ["apkSizeMb", "apk_size_mb", "sizeMb", "size_mb"],
};
const TEXT_FIELDS = {
  versionName: ["versionName", "version_name"],
  apkUrl: ["apkUrl", "apk_url"],
  apkAbi: ["apkAbi", "apk_abi", "abi"],
  packageName: ["packageName", "package_name"],
  title: ["title"],
  subtitle: ["subtitle"],
};
const LINE_FIELDS = { notes: ["notes"], changelog: ["changelog"] };

const readNumber = (value: unknown) => {
  const number = Number(value);
  return Number.isFinite(number) && number > 0 ? number : 0;
};
const readText = (value: unknown) => (Array.isArray(value) ? textLines(value).join("\n") : text(value));

/** Reads the announcement in any of the forms in which it has been published. */
export function normalizeUpdateContract(document: unknown, source = "unknown"): ReadManifest {
  const invalid: ReadManifest = { valid: false, source, candidate: null, noUpdate: false };
  if (!isRecord(document)) return invalid;

  const { RC, available, update } = document;
  const hasResultCode = RC !== undefined && RC !== null;
  if ((hasResultCode && Number(RC) === 0) || available === false || update === null) {
    return { ...invalid, valid: true, noUpdate: true };
  }
  if (hasResultCode && Number(RC) !== 1) return invalid;

  const nested = isRecord(update) ? update : {};
  const candidate: Values = { ...document, ...nested, source: "r2-manifest" };
  const take = (fields: Record<string, string[]>, read: (value: unknown) => unknown, none: unknown) => {
    for (const [field, names] of Object.entries(fields)) {
      const values = [nested, document].flatMap((place) => names.map((name) => read(place[name])));
      candidate[field] = values.find((value) => (Array.isArray(value) ? value.length : value)) ?? none;
    }
  };
  take(NUMBER_FIELDS, readNumber, 0);
  take(TEXT_FIELDS, readText, "");
  take(LINE_FIELDS, textLines, []);
  candidate.apkAbi = normalizeAndroidAbi(candidate.apkAbi);
  candidate.versionName ||= `Build ${candidate.versionCode}`;

  if (!candidate.versionCode || !isValidApkUrl(candidate.apkUrl)) return invalid;
  return { valid: true, source, candidate, noUpdate: false };
}

interface ManifestRequest {
  /** The installed build number. */
  currentVersionCode: number;
  abi: DeviceAbi;
  expectedPackageName?: string;
  request?: typeof fetchManifest;
  timeoutMs?: number;
}

type ManifestAnswer =
  { status: "available"; candidate: Values } | { status: "none" | "error"; candidate: null };

/** Finds a newer APK for this phone. Never fails: an unusable announcement gives the status "error". */
export async function resolveAndroidAppUpdate(options: ManifestRequest): Promise<ManifestAnswer> {
  const {
    currentVersionCode,
    abi,
    expectedPackageName,
    request = fetchManifest,
    timeoutMs = 10_000,
  } = options;
  const document = await request(timeoutMs).catch(() => undefined);
  const { valid, candidate } = normalizeUpdateContract(document, "r2-manifest");
  if (!valid) return { status: "error", candidate: null };
  if (!candidate) return { status: "none", candidate: null };

  const isForThisPhone = ["", "universal", "universal-arm", abi].includes(String(candidate.apkAbi));
  const [offered, expected] = [text(candidate.packageName), text(expectedPackageName)];
  const isForThisApp = !offered || !expected || offered === expected;
  if (!isForThisPhone || !isForThisApp) return { status: "error", candidate: null };
  if (Number(candidate.versionCode) <= currentVersionCode) return { status: "none", candidate: null };
  return { status: "available", candidate };
}

function fetchManifest(timeoutMs: number): Promise<unknown> {
  const headers = { Accept: "application/json", "Cache-Control": "no-cache" };
  return fetchWithTimeout(RELEASE_MANIFEST_URL, { headers }, timeoutMs, (reply) => {
    if (!reply.ok) throw new Error("RELEASE_MANIFEST_UNAVAILABLE");
    return reply.json() as Promise<unknown>;
  });
}
