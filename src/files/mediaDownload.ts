import { acceptsAddress } from "../platform/buildSettings";
import { createDownload, fileInfo, moveFile } from "../platform/files";
import {
  assertCompleteMediaResponse,
  hasLinkRunOut,
  mediaResponseHeader,
  NO_VALID_FILE,
} from "./mediaResponse";
import { extensionForMime, mainMimeType, mediaMime } from "./mediaTypes";
import { createTemporaryFileUri, deleteFileQuietly } from "./workingFiles";

export interface MediaFileResult {
  uri: string;
  extension: string;
  mimeType: string;
  size: number;
}

/** A link, or a function that gives one. With `hasRunOut` the last one was refused, and a new one is needed. */
export type MediaLink = string | ((hasRunOut: boolean) => Promise<string>);

interface MediaProgress {
  bytesWritten: number;
  /** Null when the size isn't reported. */
  totalBytes: number | null;
}

export interface MediaDownloadOptions {
  /** The folder of temporary working files. */
  category?: string;
  /** Lower-case; what the result is expected to be. */
  extension?: string;
  /** `fraction` goes from 0 to 1; null when the size isn't reported. */
  onProgress?: (fraction: number | null, progress: MediaProgress) => void;
  signal?: AbortSignal;
  timeoutMs?: number;
}

function cancelledError(): Error {
  const error = new Error("تم إلغاء التحميل.");
  error.name = "AbortError";
  return error;
}

/** The task's result, unless the signal or the clock comes first. */
async function withinLimits<T>(task: Promise<T>, timeoutMs: number, signal?: AbortSignal): Promise<T> {
  let release = () => {};
  const limit = new Promise<never>((_, reject) => {
    const cancel = () => reject(cancelledError());
    const timer = setTimeout(
      () => reject(new Error("انتهت مهلة تحميل الملف. تحقق من الاتصال وأعد المحاولة.")),
      timeoutMs,
    );
    signal?.addEventListener("abort", cancel);
    release = () => {
      clearTimeout(timer);
      signal?.removeEventListener("abort", cancel);
    };
  });
  try {
    return await Promise.race([task, limit]);
  } finally {
    release();
  }
}

/** What was received, by the server's word where it says more than "some bytes"; fails on another kind of media. */
function receivedType(contentType: string, requested: string): { extension: string; mimeType: string } {
  const extension = extensionForMime(contentType, requested);
  const named = mainMimeType(contentType);
  const mimeType = named && named !== "application/octet-stream" ? named : mediaMime(extension);
  const family = mediaMime(requested).split("/", 1)[0];
  if (!mimeType.startsWith(`${family}/`)) {
    throw new Error("صيغة الملف المستلم لا تطابق النتيجة. حدّثها وأعد المحاولة.");
  }
  return { extension, mimeType };
}

/** Downloads a result into a working file, which is the caller's to delete. Fails with an Arabic message. */
export async function downloadMediaFile(
  link: MediaLink,
  options: MediaDownloadOptions = {},
): Promise<MediaFileResult> {
  if (typeof link === "string") return download(link, options);
  try {
    return await download(await link(false), options);
  } catch (error) {
    // By a clock that is slow, an expired link still looks good.
    if (!hasLinkRunOut(error)) throw error;
    return download(await link(true), options);
  }
}

async function download(address: string, options: MediaDownloadOptions): Promise<MediaFileResult> {
  const {
    category = "ai-results",
    extension: requested = "mp3",
    onProgress,
    signal,
    timeoutMs = 600_000,
  } = options;
  if (!acceptsAddress(address)) throw new Error("رابط الملف غير صالح. حدّث النتيجة ثم أعد المحاولة.");

  const target = await createTemporaryFileUri(category, "result", requested);
  let announcedSize: number | null = null;
  const transfer = createDownload(address, target, {
    headers: { "Accept-Encoding": "identity" },
    onProgress: (written, expected) => {
      const bytesWritten = Math.max(0, written || 0);
      announcedSize = Number.isFinite(expected) && expected > 0 ? expected : null;
      if (signal?.aborted) return;
      const fraction = announcedSize && Math.min(1, bytesWritten / announcedSize);
      onProgress?.(fraction, { bytesWritten, totalBytes: announcedSize });
    },
  });

  try {
    if (signal?.aborted) throw cancelledError();
    onProgress?.(null, { bytesWritten: 0, totalBytes: null });
    const response = await withinLimits(transfer.start(), timeoutMs, signal);
    const file = await fileInfo(target);
    const size = file.exists ? file.size : 0;
    assertCompleteMediaResponse(response ?? { status: 0, headers: {} }, size, announcedSize ?? 0);

    const contentType = mediaResponseHeader(response?.headers ?? {}, "content-type");
    if (size <= 0 || /text\/|application\/json/i.test(contentType)) throw new Error(NO_VALID_FILE);
    const { extension, mimeType } = receivedType(contentType, requested);
    if (!signal?.aborted) onProgress?.(1, { bytesWritten: size, totalBytes: size });

    if (extension === requested) return { uri: target, extension, mimeType, size };
    const uri = target.replace(/[^.]+$/, extension);
    await moveFile(target, uri);
    return { uri, extension, mimeType, size };
  } catch (error) {
    await transfer.stop().catch(() => undefined);
    await deleteFileQuietly(target);
    throw error;
  }
}
