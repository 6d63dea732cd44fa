import { File, FileMode } from "expo-file-system";
import * as FileSystem from "expo-file-system/legacy";
import type { FileInfo, UploadOptions, UploadResult } from "./fileTypes";

export type * from "./fileTypes";

/** The app's own folders. The phone may empty the cache. */
export const documentsFolder = FileSystem.documentDirectory ?? "";
export const cacheFolder = FileSystem.cacheDirectory ?? "";

/** Also creates the folders above it. Does nothing if the folder exists. */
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

/** Replaces an existing file. Like all functions that write files, it rejects if the folder doesn't exist. */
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

/** Adds to the end of the file, or creates it. */
export async function appendBytes(uri: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  // If the phone's storage is full, `File.write` may leave out a part without an error.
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

/** Deletes a file, or a folder with its contents. Does nothing if it doesn't exist. */
export function deleteFile(uri: string): Promise<void> {
  return FileSystem.deleteAsync(uri, { idempotent: true });
}

/** The address for showing a picture or playing a sound or a video. On the phone, it is the file's own address. */
export async function displayUri(uri: string): Promise<string> {
  return uri;
}

/** Call it with an address from `displayUri` that is no longer needed. */
export function releaseDisplayUri(_displayed: string): void {}

/** Sends the file's bytes as they are. */
export function uploadFile(
  url: string,
  uri: string,
  { method, headers }: UploadOptions,
): Promise<UploadResult> {
  // The older `uploadAsync` never settles if the connection breaks during the reply.
  return new File(uri).upload(url, { httpMethod: method, headers });
}
