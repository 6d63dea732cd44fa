import { File, FileMode } from "expo-file-system";
import * as FileSystem from "expo-file-system/legacy";
import type { FileInfo, UploadOptions, UploadResult } from "./fileTypes";

export type * from "./fileTypes";

/** The app's own folders. The phone may empty the cache. */
export const documentsFolder = FileSystem.documentDirectory ?? "";
export const cacheFolder = FileSystem.cacheDirectory ?? "";

/** Makes the folders above it too; an existing one is fine. */
export function makeFolder(uri: string): Promise<void> {
  return FileSystem.makeDirectoryAsync(uri, { intermediates: true });
}

/** The names in the folder. */
export function listFolder(uri: string): Promise<string[]> {
  return FileSystem.readDirectoryAsync(uri);
}

export async function fileInfo(uri: string): Promise<FileInfo> {
  const info = await FileSystem.getInfoAsync(uri);
  if (!info.exists) return { exists: false, isFolder: false, size: 0, modifiedAt: 0 };
  return { exists: true, isFolder: info.isDirectory, size: info.size, modifiedAt: info.modificationTime };
}

export function readText(uri: string): Promise<string> {
  return FileSystem.readAsStringAsync(uri);
}

/** Needs the folder to exist, as everything that writes a file does, and replaces an older file. */
export function writeText(uri: string, text: string): Promise<void> {
  return FileSystem.writeAsStringAsync(uri, text);
}

export function readBase64(uri: string): Promise<string> {
  return FileSystem.readAsStringAsync(uri, { encoding: "base64" });
}

/** The file's first bytes, or all of a shorter one. */
export async function readStart(uri: string, length: number): Promise<Uint8Array> {
  const file = new File(uri).open(FileMode.ReadOnly);
  try {
    return file.readBytes(length);
  } finally {
    file.close();
  }
}

export function writeBase64(uri: string, base64: string): Promise<void> {
  return FileSystem.writeAsStringAsync(uri, base64, { encoding: "base64" });
}

/** Adds to the file's end; where there is no file, it becomes one. */
export async function appendBytes(uri: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  // `File.write` may leave out a part in silence once the phone's storage is full.
  const file = new File(uri).open(FileMode.Append);
  try {
    file.writeBytes(bytes);
  } finally {
    file.close();
  }
}

export function copyFile(from: string, to: string): Promise<void> {
  return FileSystem.copyAsync({ from, to });
}

export function moveFile(from: string, to: string): Promise<void> {
  return FileSystem.moveAsync({ from, to });
}

/** Deletes a folder with all it holds; a missing file is fine. */
export function deleteFile(uri: string): Promise<void> {
  return FileSystem.deleteAsync(uri, { idempotent: true });
}

/** The address to show a picture, a sound or a video from: on the phone the file's own. */
export async function displayUri(uri: string): Promise<string> {
  return uri;
}

/** Takes back what `displayUri` gave, once it is no longer shown. */
export function releaseDisplayUri(_displayed: string): void {}

/** Sends the file's bytes as they are. */
export function uploadFile(
  url: string,
  uri: string,
  { method, headers }: UploadOptions,
): Promise<UploadResult> {
  // The older `uploadAsync` never ends when the connection breaks inside the reply.
  return new File(uri).upload(url, { httpMethod: method, headers });
}
