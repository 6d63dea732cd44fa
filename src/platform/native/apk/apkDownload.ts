import { Directory, DownloadTask, File, Paths } from "expo-file-system";
import { isFresh } from "../../../lib/dates";
import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord, parseJson } from "../../../lib/values";
import { waitAtMost } from "../../../lib/waitAtMost";
import { httpFetch, isWebPage } from "../../http";
import { storage } from "../../storage";
import { problemOf, type DownloadProblem } from "./downloadProblem";

interface StoredDownload {
  downloadId: string;
  url: string;
  /** The file's ETag or date, which changes if the server's file is replaced. Empty if the server sends neither. */
  version: string;
  totalBytes: number;
  isWhole: boolean;
  /** Why the download has failed for good; empty while it continues. */
  failure: string;
}

/** The state of the stored download since the app was started. */
interface Transfer {
  downloadId: string;
  bytesDownloaded: number;
  totalBytes: number;
  task?: DownloadTask;
  problem?: DownloadProblem & { since: number };
}

interface DownloadState {
  status: "running" | "paused" | "failed" | "completed";
  reasonText?: string;
  bytesDownloaded: number;
  totalBytes: number;
}

const STORE_KEY = "@sarvo_package_download";
const ANSWER_TIMEOUT_MS = 30_000;
const PAUSE_BEFORE_RETRY_MS = 10_000;
/** Kept free for orders: an order that can't be stored isn't sent. */
const BYTES_LEFT_FREE = 50 * 1024 * 1024;

/** A download that is compressed on the way can't be resumed. */
const AS_IT_IS = { "Accept-Encoding": "identity" };

/** In the cache, where no other app can write. */
const apkFolder = () => new Directory(Paths.cache, "sarvo-packages");
export const apkFile = (downloadId: string) => new File(apkFolder(), `${downloadId}.apk`);

const NO_ANSWER = "The server did not answer.";

/** Rejects if the server itself didn't reply. That says nothing about the file. */
async function describeFile(url: string): Promise<Pick<StoredDownload, "version" | "totalBytes">> {
  const cancellation = new AbortController();
  const { signal } = cancellation;
  const question = httpFetch(url, { method: "HEAD", headers: AS_IT_IS, signal });
  const reply = await waitAtMost(ANSWER_TIMEOUT_MS, question);
  // The phone only closes a dead connection if its request is aborted.
  if (!reply) cancellation.abort();
  if (!reply || reply.status >= 500) throw new Error(NO_ANSWER);
  if (!reply.ok) return { version: "", totalBytes: 0 };
  if (isWebPage(reply.headers.get("content-type") ?? "")) throw new Error(NO_ANSWER);
  const tag = reply.headers.get("etag") ?? "";
  return {
    // A weak ETag, W/"…", can be the same for files that differ in some bytes.
    version: tag.startsWith('"') ? tag : (reply.headers.get("last-modified") ?? ""),
    totalBytes: Number(reply.headers.get("content-length")),
  };
}

async function readStored(): Promise<StoredDownload> {
  const stored = asRecord(parseJson((await storage.getItem(STORE_KEY)) ?? ""));
  return {
    downloadId: text(stored.downloadId),
    url: text(stored.url),
    version: text(stored.version),
    totalBytes: toNumber(stored.totalBytes),
    isWhole: stored.isWhole === true,
    failure: text(stored.failure),
  };
}

const store = (download: StoredDownload) => storage.setItem(STORE_KEY, JSON.stringify(download));

/**
 * Downloads one APK at a time. After a restart of the app, the download continues where it stopped. Android's own
 * download manager would also load while the app is closed, but it deletes everything if the connection is silent for
 * ten minutes, or if it breaks and the server sends no ETag. On these connections, an APK would never arrive.
 */
export function createApkDownload() {
  let transfer: Transfer | null = null;

  function stop() {
    transfer?.task?.cancel();
    transfer = null;
  }

  function start(download: StoredDownload) {
    const { downloadId, totalBytes } = download;
    const mine: Transfer = { downloadId, totalBytes, bytesDownloaded: apkFile(downloadId).size || 0 };
    transfer = mine;
    fetchRest(download, mine).catch(async (error: unknown) => {
      const problem = problemOf(error);
      mine.problem = { ...problem, since: Date.now() };
      if (problem.status === "failed" && transfer === mine) await giveUp(download, problem.reasonText);
    });
  }

  /** Deletes the file to free its space, and stores the failure so that the next start of the app doesn't try again. */
  async function giveUp(download: StoredDownload, failure: string): Promise<void> {
    const file = apkFile(download.downloadId);
    try {
      if (file.exists) file.delete();
      await store({ ...download, failure });
    } catch (error) {
      console.warn("The failed download could not be cleared away:", error);
    }
  }

  async function fetchRest(stored: StoredDownload, mine: Transfer): Promise<void> {
    const offered = await describeFile(stored.url);
    if (transfer !== mine) return;
    const file = apkFile(stored.downloadId);
    if (file.exists && (!offered.version || offered.version !== stored.version)) file.delete();
    const download = { ...stored, ...offered };
    await store(download);
    if (transfer !== mine) return;

    const { url, version, totalBytes } = download;
    const present = file.size || 0;
    Object.assign(mine, { totalBytes, bytesDownloaded: present });
    if (!present || present !== totalBytes) {
      if (Paths.availableDiskSpace < totalBytes - present + BYTES_LEFT_FREE) throw new Error("ENOSPC");
      const onProgress = (progress: { bytesWritten: number; totalBytes: number }) => {
        mine.bytesDownloaded = progress.bytesWritten;
        mine.totalBytes = Math.max(0, progress.totalBytes);
      };
      const options = { headers: { ...AS_IT_IS, ...(present && { "If-Range": version }) }, onProgress };
      const rest = { url, fileUri: file.uri, isDirectory: false, resumeData: String(present) };
      mine.task = present
        ? DownloadTask.fromSavable(rest, options)
        : File.createDownloadTask(url, file, options);
      await (present ? mine.task.resumeAsync() : mine.task.downloadAsync());
    }
    if (transfer === mine) await store({ ...download, isWhole: true });
  }

  /** True if the download was started before the app was closed, or lost its connection a while ago. */
  function isAtRest(downloadId: string): boolean {
    if (transfer?.downloadId !== downloadId) return true;
    const { problem } = transfer;
    return problem?.status === "paused" && !isFresh(problem.since, PAUSE_BEFORE_RETRY_MS);
  }

  return {
    async begin(url: string): Promise<string> {
      stop();
      const downloadId = String(Date.now());
      const download = { downloadId, url, version: "", totalBytes: 0, isWhole: false, failure: "" };
      await store(download);
      start(download);
      return download.downloadId;
    },

    /** Resumes the download if it has stopped. Returns null if it is unknown or Android has deleted its file. */
    async follow(downloadId: string): Promise<DownloadState | null> {
      const stored = await readStored();
      if (stored.downloadId !== downloadId) return null;
      if (stored.isWhole) {
        const { exists, size } = apkFile(downloadId);
        return exists ? { status: "completed", bytesDownloaded: size, totalBytes: size } : null;
      }
      if (stored.failure) {
        return {
          status: "failed",
          reasonText: stored.failure,
          bytesDownloaded: 0,
          totalBytes: stored.totalBytes,
        };
      }
      if (isAtRest(downloadId)) start(stored);
      const { bytesDownloaded = 0, totalBytes = 0, problem } = transfer ?? {};
      const { status = "running", reasonText } = problem ?? {};
      return { status, reasonText, bytesDownloaded, totalBytes };
    },

    async cancel(downloadId: string): Promise<boolean> {
      if (transfer?.downloadId === downloadId) stop();
      const isKnown = (await readStored()).downloadId === downloadId;
      if (isKnown) await storage.removeItem(STORE_KEY);
      return isKnown;
    },

    /** Deletes the APKs of all other downloads. */
    deleteOthers(keptId: string): { removedFiles: number; freedBytes: number } {
      const folder = apkFolder();
      const kept = apkFile(keptId).name;
      const others = folder.exists ? folder.list().filter(({ name }) => name !== kept) : [];
      const freedBytes = others.reduce((bytes, { size }) => bytes + (size ?? 0), 0);
      others.forEach((file) => file.delete());
      return { removedFiles: others.length, freedBytes };
    },
  };
}
