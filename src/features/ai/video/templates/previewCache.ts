import { downloadMediaFile } from "../../../../files/mediaDownload";
import { AI_VIDEO_PREVIEW_CACHE_DIR } from "../../../../files/folders";
import { deleteFileQuietly, hasContent } from "../../../../files/workingFiles";
import { makeFolder, moveFile } from "../../../../platform/files";

/** The path for the copy of a template's sample video; empty without an address or a folder. */
export function getPreviewCachePath(address: string): string {
  if (!address || !AI_VIDEO_PREVIEW_CACHE_DIR) return "";
  let hash = 0;
  for (let index = 0; index < address.length; index += 1) {
    hash = (Math.imul(hash, 31) + address.charCodeAt(index)) | 0;
  }
  return `${AI_VIDEO_PREVIEW_CACHE_DIR}preview_${Math.abs(hash).toString(36)}.mp4`;
}

export async function getCachedPreviewUri(address: string): Promise<string> {
  const path = getPreviewCachePath(address);
  return path && (await hasContent(path)) ? path : "";
}

/** Returns the copy, which is downloaded if necessary; empty if that fails. */
export async function cachePreviewVideo(
  address: string,
  onProgress?: (share: number | null) => void,
): Promise<string> {
  const cached = await getCachedPreviewUri(address);
  const path = getPreviewCachePath(address);
  if (cached || !path) return cached;
  // Only a complete video gets the copy's name.
  const download = await downloadMediaFile(address, {
    category: "ai-video-previews",
    extension: "mp4",
    onProgress,
  }).catch(() => null);
  if (!download) return "";
  try {
    await makeFolder(AI_VIDEO_PREVIEW_CACHE_DIR);
    await moveFile(download.uri, path);
    return path;
  } catch {
    await deleteFileQuietly(download.uri);
    return "";
  }
}
