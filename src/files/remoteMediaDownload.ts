import { receiveFile } from "./fileTransfers";
import { mediaEntryKey, type RemoteMediaItem } from "./remoteMediaItem";
import { deleteFileQuietly } from "./workingFiles";

interface Requester {
  scope: string;
  /** The scope's epoch when the request began. */
  epoch: number;
  /** Hears which share of a file has come, 0 to 1. */
  onProgress?: (share: number) => void;
}

interface Download {
  epoch: number;
  /** The local file; null when the download failed. */
  file: Promise<string | null>;
}

const SILENCE_MS = 60_000;

/** Moved on each time a scope is invalidated: what began before that gives up. */
const epochs = new Map<string, number>();
/** Those under way, by the item's entry key and address. */
const downloads = new Map<string, Download>();

export const epochOf = (scope: string) => epochs.get(scope) ?? 0;

export function raiseEpoch(scope: string): void {
  epochs.set(scope, epochOf(scope) + 1);
}

async function downloadTo(target: string, requester: Requester, url: string): Promise<string | null> {
  const { scope, epoch } = requester;
  await deleteFileQuietly(target);
  const arrived = await receiveFile(url, target, {
    silenceMs: SILENCE_MS,
    onProgress: (written, total) => total && requester.onProgress?.(written / total),
  }).then(
    ({ size }) => size > 0,
    () => false,
  );
  // A copy that arrives after its scope was invalidated is thrown away before a newer request uses its name.
  if (arrived && epochOf(scope) === epoch) return target;
  await deleteFileQuietly(target);
  return null;
}

/** One download serves every request of the same epoch that asks for the item while it runs. */
export async function sharedDownload(
  requester: Requester,
  item: RemoteMediaItem,
  target: string,
): Promise<string | null> {
  const { scope, epoch } = requester;
  const id = `${mediaEntryKey(scope, item)}:${item.url}`;
  while (epochOf(scope) === epoch) {
    const running = downloads.get(id);
    if (running?.epoch === epoch) return running.file;
    if (running) {
      await running.file;
      continue;
    }
    const file = downloadTo(target, requester, item.url).finally(() => downloads.delete(id));
    downloads.set(id, { epoch, file });
  }
  return null;
}
