/*
 * Puts the files of AI results into folders on the phone, by account and kind, either by
 * downloading a link or by writing base64 audio. Both ways first ask for the folder, which fails
 * without a persistent account, then pick a new file name and clean up if storing fails. The
 * stored list isn't touched here: the caller records the returned address and size.
 */
import { downloadMediaFile } from "../../../../files/mediaDownload";
import { mediaExtension } from "../../../../files/mediaTypes";
import { deleteFileQuietly, newFileName } from "../../../../files/workingFiles";
import { documentsFolder, fileInfo, makeFolder, moveFile, writeBase64 } from "../../../../platform/files";
import { isPersistentAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import type { AiResultFile, AiResultKind } from "./aiResultRepository";

const EXPECTED_EXTENSION: Partial<Record<AiResultKind, string>> = { image: "png", video: "mp4" };
const DOWNLOAD_LIMIT_MS = 60_000;
const VIDEO_DOWNLOAD_LIMIT_MS = 600_000;
/** File systems allow folder names of up to about 250 characters. */
const FOLDER_NAME = /.{1,96}/g;

/** The account's own folder for this kind of results. The caller that writes a file there must also delete it. */
export async function aiResultDirectory(scope: AccountScope, kind: AiResultKind): Promise<string> {
  if (!documentsFolder || !isPersistentAccountScope(scope)) {
    throw new Error("تعذر تحديد مساحة حفظ الحساب.");
  }
  // Each UTF-16 unit becomes four hex digits, so two scopes never share a folder and no character
  // can act as a path separator: "a:" gives 0061003a.
  const digits = Array.from({ length: scope.length }, (_, index) =>
    scope.charCodeAt(index).toString(16).padStart(4, "0"),
  ).join("");
  // 96 digits cover 24 characters. A scope of 30 characters has 120 digits and becomes two nested
  // folders, of 96 and 24.
  const account = digits.match(FOLDER_NAME)?.join("/") ?? "";
  const folder = `${documentsFolder}sarvo-ai-library/${account}/${kind}/`;
  await makeFolder(folder);
  return folder;
}

/** Downloads a result's file into the account's folder. */
export async function downloadResult(
  scope: AccountScope,
  kind: AiResultKind,
  url: string,
  onProgress?: (share: number | null) => void,
): Promise<AiResultFile> {
  const folder = await aiResultDirectory(scope, kind);
  const download = await downloadMediaFile(url, {
    category: "ai-library",
    extension: mediaExtension(url, EXPECTED_EXTENSION[kind]),
    timeoutMs: kind === "video" ? VIDEO_DOWNLOAD_LIMIT_MS : DOWNLOAD_LIMIT_MS,
    onProgress,
  });
  const localUri = folder + newFileName(download.extension);
  try {
    await moveFile(download.uri, localUri);
  } catch (error) {
    // A failed move may leave a file at either end, so both are deleted before the error goes on.
    await deleteFileQuietly(localUri);
    await deleteFileQuietly(download.uri);
    throw error;
  }
  return { localUri, mimeType: download.mimeType, size: download.size };
}

/** Writes the audio of a voice advert into the account's folder. */
export async function persistVoiceResult(
  scope: AccountScope,
  { base64Audio, fileName }: { base64Audio: string; fileName: string },
): Promise<{ localUri: string; size: number }> {
  const folder = await aiResultDirectory(scope, "voice");
  const localUri = folder + newFileName(mediaExtension(fileName));
  try {
    await writeBase64(localUri, base64Audio);
    // A write can end without an error and still leave no bytes. The throw is inside the try, so
    // that file is deleted too.
    const { size } = await fileInfo(localUri);
    if (size <= 0) throw new Error("تعذر حفظ الملف الصوتي داخل التطبيق.");
    return { localUri, size };
  } catch (error) {
    await deleteFileQuietly(localUri);
    throw error;
  }
}
