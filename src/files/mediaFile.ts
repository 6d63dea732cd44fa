import { downloadMediaFile, type MediaDownloadOptions, type MediaLink } from "./mediaDownload";
import { mediaExtension, mediaMime } from "./mediaTypes";
import { deleteFileQuietly, hasContent } from "./workingFiles";

/** A result: a local file, or a link that must be downloaded first. */
export interface StoredMedia {
  url?: MediaLink;
  localUri?: string;
}

export interface MediaFile {
  uri: string;
  extension: string;
  mimeType: string;
}

/** Runs the task on the result's own copy, else on a download that is deleted afterwards. */
export async function withMediaFile<T>(
  { url = "", localUri = "" }: StoredMedia,
  options: MediaDownloadOptions & { extension: string },
  task: (file: MediaFile) => Promise<T>,
): Promise<T> {
  const isOnline = typeof url === "function" || url.startsWith("http");
  const own = localUri || url;
  if (typeof own === "string" && own.startsWith("file:") && (!isOnline || (await hasContent(own)))) {
    const extension = mediaExtension(own, options.extension);
    return task({ uri: own, extension, mimeType: mediaMime(extension) });
  }
  const download = await downloadMediaFile(url, options);
  try {
    return await task(download);
  } finally {
    await deleteFileQuietly(download.uri);
  }
}
