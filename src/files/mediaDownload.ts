import { acceptsAddress } from "../platform/buildSettings";
import { moveFile } from "../platform/files";
import { receiveFile } from "./fileTransfers";
import { hasLinkRunOut, NO_VALID_FILE } from "./mediaResponse";
import { extensionForMime, mainMimeType, mediaMime } from "./mediaTypes";
import { createTemporaryFileUri, deleteFileQuietly } from "./workingFiles";

export interface MediaFileResult {
  uri: string;
  extension: string;
  mimeType: string;
  size: number;
}

/** A link, or a function that returns one. `hasRunOut`: the server refused the last one, so a new one is needed. */
export type MediaLink = string | ((hasRunOut: boolean) => Promise<string>);

interface MediaProgress {
  bytesWritten: number;
  /** Null when the size isn't reported. */
  totalBytes: number | null;
}

export interface MediaDownloadOptions {
  /** The folder of temporary working files. */
  category?: string;
  /** The expected extension of the result, in lower case. */
  extension?: string;
  /** `fraction` goes from 0 to 1; null when the size isn't reported. */
  onProgress?: (fraction: number | null, progress: MediaProgress) => void;
  signal?: AbortSignal;
  /** The maximum time without a new byte. */
  timeoutMs?: number;
}

/** The type of the received file: the server's, unless it is missing or general. Throws for another kind of media. */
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

/** Downloads a result into a working file, which the caller must delete. Throws a text for the user. */
export async function downloadMediaFile(
  link: MediaLink,
  options: MediaDownloadOptions = {},
): Promise<MediaFileResult> {
  if (typeof link === "string") return download(link, options);
  try {
    return await download(await link(false), options);
  } catch (error) {
    // If the phone's clock is slow, an expired link still looks valid.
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
  try {
    onProgress?.(null, { bytesWritten: 0, totalBytes: null });
    const { contentType, size } = await receiveFile(address, target, {
      silenceMs: timeoutMs,
      signal,
      onProgress: (bytesWritten, total) => {
        if (signal?.aborted) return;
        onProgress?.(total ? Math.min(1, bytesWritten / total) : null, {
          bytesWritten,
          totalBytes: total || null,
        });
      },
    });
    if (/text\/|application\/json/i.test(contentType)) throw new Error(NO_VALID_FILE);
    const { extension, mimeType } = receivedType(contentType, requested);
    if (!signal?.aborted) onProgress?.(1, { bytesWritten: size, totalBytes: size });

    if (extension === requested) return { uri: target, extension, mimeType, size };
    const uri = target.replace(/[^.]+$/, extension);
    await moveFile(target, uri);
    return { uri, extension, mimeType, size };
  } catch (error) {
    await deleteFileQuietly(target);
    throw error;
  }
}
