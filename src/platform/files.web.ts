import { base64ToBytes, bytesToBase64 } from "../lib/base64";
import type { FileInfo, UploadOptions, UploadResult } from "./fileTypes";
import { httpFetch } from "./http";
import {
  CACHE,
  createFolder,
  DOCUMENTS,
  findFile,
  namesInFolder,
  readFile,
  removeFile,
  writeFile,
} from "./web/fileStore";

export type * from "./fileTypes";

export const documentsFolder = DOCUMENTS;
export const cacheFolder = CACHE;

export const makeFolder = createFolder;
export const listFolder = namesInFolder;
export const deleteFile = removeFile;

export async function fileInfo(uri: string): Promise<FileInfo> {
  const file = await findFile(uri);
  return {
    exists: file !== null,
    isFolder: file !== null && file.content === null,
    size: file?.content?.size ?? 0,
    modifiedAt: (file?.modifiedAt ?? 0) / 1000,
  };
}

export async function readText(uri: string): Promise<string> {
  return (await readFile(uri)).text();
}

export async function writeText(uri: string, text: string): Promise<void> {
  await writeFile(uri, new Blob([text]));
}

export async function readBase64(uri: string): Promise<string> {
  return bytesToBase64(new Uint8Array(await (await readFile(uri)).arrayBuffer()));
}

export async function readStart(uri: string, length: number): Promise<Uint8Array> {
  return new Uint8Array(await (await readFile(uri)).slice(0, length).arrayBuffer());
}

export async function writeBase64(uri: string, base64: string): Promise<void> {
  await writeFile(uri, new Blob([base64ToBytes(base64)]));
}

export async function appendBytes(uri: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  const present = (await findFile(uri))?.content;
  await writeFile(uri, new Blob(present ? [present, bytes] : [bytes]));
}

export async function copyFile(from: string, to: string): Promise<void> {
  await writeFile(to, await readFile(from));
}

export async function moveFile(from: string, to: string): Promise<void> {
  await writeFile(to, await readFile(from), { insteadOf: from });
}

/** A page can't show the file by its own address. The `blob:` address is valid until it is released. */
export async function displayUri(uri: string): Promise<string> {
  return uri.startsWith("file:") ? URL.createObjectURL(await readFile(uri)) : uri;
}

export function releaseDisplayUri(displayed: string): void {
  if (displayed.startsWith("blob:")) URL.revokeObjectURL(displayed);
}

export async function uploadFile(
  url: string,
  uri: string,
  { method, headers }: UploadOptions,
): Promise<UploadResult> {
  const response = await httpFetch(url, { method, headers, body: await readFile(uri) });
  return {
    status: response.status,
    headers: Object.fromEntries(response.headers),
    body: await response.text(),
  };
}
