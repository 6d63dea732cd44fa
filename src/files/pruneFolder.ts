/*
 * Trims a folder, with its subfolders, to limits of age, count and total size. The files are
 * visited from the newest to the oldest, and each one that breaks a limit is deleted.
 */
import { fileInfo, listFolder } from "../platform/files";
import { localFileInUse } from "./filesInUse";
import { deleteFileQuietly } from "./workingFiles";

interface PrunePolicy {
  maxAgeMs: number;
  maxBytes: number;
  maxFiles: number;
}

interface StoredFile {
  uri: string;
  size: number;
  /** Epoch ms; 0 if the phone doesn't report it. */
  modifiedAt: number;
}

/**
 * The folder itself has depth 0, so files up to three folders below it are found.
 */
const MAX_DEPTH = 3;

async function collectFiles(folder: string, depth = 0): Promise<StoredFile[]> {
  const files: StoredFile[] = [];
  // Names are appended directly, so `folder` must end in a slash. An unreadable folder counts as
  // empty.
  for (const name of await listFolder(folder).catch(() => [])) {
    const uri = folder + name;
    const info = await fileInfo(uri).catch(() => null);
    if (!info?.exists) continue;
    if (!info.isFolder) files.push({ uri, size: info.size || 0, modifiedAt: (info.modifiedAt || 0) * 1000 });
    else if (depth < MAX_DEPTH) files.push(...(await collectFiles(`${uri}/`, depth + 1)));
  }
  return files;
}

/** Keeps the newest files within the policy and removes the others. Files in use are neither removed nor counted. */
export async function pruneFolder(folder: string, policy: PrunePolicy, now: number): Promise<void> {
  if (!folder) return;
  const newestFirst = (await collectFiles(folder)).sort((a, b) => b.modifiedAt - a.modifiedAt);

  let keptFiles = 0;
  let keptBytes = 0;
  for (const file of newestFirst) {
    if (localFileInUse(file.uri)) continue;
    const tooOld = file.modifiedAt > 0 && now - file.modifiedAt > policy.maxAgeMs;
    // A file that is too big doesn't end the loop: with 100 bytes allowed, sizes 60, 50 and 30
    // keep 60 and 30.
    if (tooOld || keptFiles >= policy.maxFiles || keptBytes + file.size > policy.maxBytes) {
      await deleteFileQuietly(file.uri);
    } else {
      keptFiles += 1;
      keptBytes += file.size;
    }
  }
}
