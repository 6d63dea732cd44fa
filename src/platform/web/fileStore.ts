/*
 * Keeps a tree of files and folders as flat records in the "files" store, with the full address as
 * the key. Only the keys express the tree: folderOf cuts one down to its parent, and `inside`
 * covers whatever lies below a folder. The two roots have no record, and findFile answers for them
 * itself.
 */
import { decodedAddress } from "../fileName";
import { inDatabase } from "./database";

/** A folder has no content. */
export interface StoredFile {
  content: Blob | null;
  /** Epoch ms. */
  modifiedAt: number;
}

export const DOCUMENTS = "file:///documents/";
export const CACHE = "file:///cache/";

/** The same key for all spellings of an address: without the last "/", and with decoded spaces and Arabic letters. */
function fileKey(uri: string): string {
  return decodedAddress(uri.replace(/\/+$/, ""));
}

const ROOTS = [DOCUMENTS, CACHE].map(fileKey);

/**
 * Covers all depths. The "/" in both bounds leaves out the folder itself and neighbours: for "a"
 * it takes "a/b" and "a/b/c", but not "ab".
 */
const inside = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);
const folderOf = (key: string) => key.slice(0, key.lastIndexOf("/"));

export async function findFile(uri: string): Promise<StoredFile | null> {
  const key = fileKey(uri);
  if (ROOTS.includes(key)) return { content: null, modifiedAt: 0 };
  const [found] = await inDatabase<StoredFile | undefined>("files", "readonly", (store) => [store.get(key)]);
  return found ?? null;
}

/**
 * A folder is refused like a missing file. An empty file is still a Blob, so it can be read.
 */
export async function readFile(uri: string): Promise<Blob> {
  const content = (await findFile(uri))?.content;
  if (!content) throw new Error(`There is no file ${uri}`);
  return content;
}

/** As on the phone, the folder must exist and an older file is replaced. `insteadOf` is deleted in the same step. */
export async function writeFile(uri: string, content: Blob, { insteadOf = uri } = {}): Promise<void> {
  const key = fileKey(uri);
  const folder = await findFile(folderOf(key));
  if (!folder || folder.content) throw new Error(`There is no folder for ${uri}`);
  // The delete must come first: by default `insteadOf` is the file itself, and the other order
  // would remove the record just written.
  await inDatabase<unknown>("files", "readwrite", (store) => [
    store.delete(fileKey(insteadOf)),
    store.put({ content, modifiedAt: Date.now() }, key),
  ]);
}

export async function createFolder(uri: string): Promise<void> {
  const key = fileKey(uri);
  const found = await findFile(key);
  if (found?.content) throw new Error(`There is a file in the place of the folder ${uri}`);
  if (found) return;
  if (!ROOTS.some((root) => key.startsWith(`${root}/`))) throw new Error(`The app may not write to ${uri}`);
  await createFolder(folderOf(key));
  await inDatabase("files", "readwrite", (store) => [
    store.put({ content: null, modifiedAt: Date.now() }, key),
  ]);
}

export async function namesInFolder(uri: string): Promise<string[]> {
  const key = fileKey(uri);
  const folder = await findFile(key);
  if (!folder || folder.content) throw new Error(`There is no folder ${uri}`);
  const [keys = []] = await inDatabase("files", "readonly", (store) => [store.getAllKeys(inside(key))]);
  return keys.map((found) => String(found).slice(key.length + 1)).filter((name) => !name.includes("/"));
}

/**
 * Removes a folder with everything in it in one transaction. An address without a record is no
 * error.
 */
export async function removeFile(uri: string): Promise<void> {
  const key = fileKey(uri);
  await inDatabase("files", "readwrite", (store) => [store.delete(key), store.delete(inside(key))]);
}
