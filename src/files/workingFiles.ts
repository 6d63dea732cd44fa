import { deleteFile, fileInfo, makeFolder } from "../platform/files";
import { SARVO_SOURCE_ROOT, SARVO_TEMP_ROOT } from "./folders";
import { UNFIT_IN_NAME } from "./mediaTypes";

const SEGMENT_LIMIT = 80;
const UNFIT = /[^A-Za-z0-9._-]+/g;

function cleanSegment(value: string | undefined, fallback: string, unfit = UNFIT): string {
  const cleaned = (value || fallback)
    .replace(unfit, "_")
    .replace(/^_+|_+$/g, "")
    .slice(0, SEGMENT_LIMIT);
  return cleaned || fallback;
}

/** "." and ".." would name another folder than the category's own. */
function cleanCategory(value: string | undefined): string {
  const cleaned = cleanSegment(value, "general");
  return /^\.+$/.test(cleaned) ? "general" : cleaned;
}

function cleanExtension(value: string | undefined): string {
  return cleanSegment((value || "tmp").replace(/^\.+/, ""), "tmp").toLowerCase();
}

function randomCharacters(count: number): string {
  return Array.from({ length: count }, () => Math.floor(Math.random() * 36).toString(36)).join("");
}

/** The name of a file that the app keeps: the time and random characters. */
export function newFileName(extension?: string): string {
  return `${Date.now()}_${randomCharacters(8)}.${cleanExtension(extension)}`;
}

async function createFileUri(root: string, category?: string, stem?: string, extension?: string) {
  if (!root) throw new Error("TEMP_DIRECTORY_UNAVAILABLE");
  const folder = `${root}${cleanCategory(category)}/`;
  // If the folder can't be made, the caller's write fails and reports the reason.
  await makeFolder(folder).catch(() => undefined);
  // A saved or shared file shows this stem to the user.
  return `${folder}${cleanSegment(stem, "temp", UNFIT_IN_NAME)}_${newFileName(extension)}`;
}

/** The address of a new working file. The caller must write and delete the file. */
export function createTemporaryFileUri(
  category?: string,
  stem?: string,
  extension?: string,
): Promise<string> {
  return createFileUri(SARVO_TEMP_ROOT, category, stem, extension);
}

export function createSourceFileUri(extension?: string): Promise<string> {
  return createFileUri(SARVO_SOURCE_ROOT, "music", "source", extension);
}

/** True if the file exists and is not empty. */
export async function hasContent(uri: string): Promise<boolean> {
  const info = await fileInfo(uri).catch(() => null);
  return info !== null && info.exists && info.size > 0;
}

/** Returns true if the file no longer exists. Never deletes files of other apps. */
export async function deleteFileQuietly(uri: unknown): Promise<boolean> {
  if (typeof uri !== "string" || !uri || uri.startsWith("content://")) return false;
  try {
    await deleteFile(uri);
    return true;
  } catch {
    return false;
  }
}

export async function deleteFilesQuietly(uris: readonly unknown[]): Promise<void> {
  await Promise.all([...new Set(uris)].map(deleteFileQuietly));
}
