/*
 * Limits the space that the app's files take, by deleting old ones at most once in six hours. A
 * run reads the time of the last one, cleans the folders side by side, each by its own limits, and
 * then stores its own time. One `now` serves the whole run, so all ages are measured from the same
 * moment.
 */
import { isFresh } from "../lib/dates";
import { documentsFolder, listFolder } from "../platform/files";
import { storage } from "../platform/storage";
import { AI_VIDEO_PREVIEW_CACHE_DIR, SARVO_SOURCE_ROOT, SARVO_TEMP_ROOT } from "./folders";
import { pruneFolder } from "./pruneFolder";
import { pruneRemoteMediaCache } from "./remoteMedia";
import { deleteFileQuietly } from "./workingFiles";

const LAST_RUN_KEY = "@sarvo_storage_maintenance_v1";
const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const MIB = 1024 * 1024;
const PAUSE_BETWEEN_RUNS_MS = 6 * HOUR_MS;

const SOURCE_POLICY = { maxAgeMs: DAY_MS, maxBytes: 190 * MIB, maxFiles: 8 };
const TEMP_POLICY = { maxAgeMs: 3 * DAY_MS, maxBytes: 120 * MIB, maxFiles: 60 };
const VIDEO_PREVIEW_POLICY = { maxAgeMs: 7 * DAY_MS, maxBytes: 100 * MIB, maxFiles: 12 };

/** Files that earlier versions of the app left directly in the documents folder. */
const LEGACY_NAMES = [
  /^sarvo-update\.apk$/i,
  /^sarvo_ai_image_.*\.(jpg|jpeg|png|webp)$/i,
  /^Sarvo_Debt_Ledger_\d+\.json$/i,
  /^Debt_Statement_\d+\.txt$/i,
  /^sarvo_voice_.*\.(mp3|wav|aac|ogg)$/i,
];

async function removeLegacyFiles(): Promise<void> {
  if (!documentsFolder) return;
  // A folder that can't be listed counts as empty, so that it doesn't end the whole run.
  for (const name of await listFolder(documentsFolder).catch(() => [])) {
    if (LEGACY_NAMES.some((legacyName) => legacyName.test(name)))
      await deleteFileQuietly(documentsFolder + name);
  }
  await deleteFileQuietly(`${documentsFolder}ai-video-preview-cache/`);
}

/** Deletes old working files and cached files, unless the last run ended less than six hours ago. */
export async function runAppStorageMaintenance(): Promise<void> {
  const now = Date.now();
  // Without a stored time this is 0, which is long past, so the first call cleans.
  const lastRun = Number((await storage.getItem(LAST_RUN_KEY)) ?? 0);
  if (isFresh(lastRun, PAUSE_BETWEEN_RUNS_MS, now)) return;

  await Promise.all([
    removeLegacyFiles(),
    pruneFolder(SARVO_SOURCE_ROOT, SOURCE_POLICY, now),
    pruneRemoteMediaCache(now).catch(() => undefined),
    pruneFolder(SARVO_TEMP_ROOT, TEMP_POLICY, now),
    pruneFolder(AI_VIDEO_PREVIEW_CACHE_DIR, VIDEO_PREVIEW_POLICY, now),
  ]);
  // Stored only after the cleaning, so a run that was cut short is repeated at the next call. The
  // value is the time when the run began.
  await storage.setItem(LAST_RUN_KEY, String(now)).catch(() => undefined);
}
