import { receiveFile } from "./fileTransfers";
import { mediaEntryKey, type RemoteMediaItem } from "./remoteMediaItem";
import { deleteFileQuietly } from "./workingFiles";

/** Called with the received share of the file, 0 to 1. */
type OnShare = (share: number) => void;

interface Requester {
  scope: string;
  /** The scope's epoch when the request began. */
  epoch: number;
  onProgress?: OnShare;
}

interface Download {
  epoch: number;
  /** One per caller that waits for the file. */
  listeners: OnShare[];
  /** The local file; null when the download failed. */
  file: Promise<string | null>;
}

const SILENCE_MS = 60_000;

/** Raised when a scope is invalidated. Requests from an earlier epoch end. */
const epochs = new Map<string, number>();
/** The running downloads, by the item's entry key and address. */
const downloads = new Map<string, Download>();

export const epochOf = (scope: string) => epochs.get(scope) ?? 0;

export function raiseEpoch(scope: string): void {
  epochs.set(scope, epochOf(scope) + 1);
}

async function downloadTo(
  target: string,
  { scope, epoch }: Requester,
  url: string,
  listeners: readonly OnShare[],
): Promise<string | null> {
  await deleteFileQuietly(target);
  const arrived = await receiveFile(url, target, {
    silenceMs: SILENCE_MS,
    onProgress: (written, total) => {
      if (total) listeners.forEach((listener) => listener(written / total));
    },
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
  const { scope, epoch, onProgress } = requester;
  const id = `${mediaEntryKey(scope, item)}:${item.url}`;
  while (epochOf(scope) === epoch) {
    const running = downloads.get(id);
    if (running?.epoch === epoch) {
      if (onProgress) running.listeners.push(onProgress);
      return running.file;
    }
    if (running) {
      await running.file;
      continue;
    }
    const listeners = onProgress ? [onProgress] : [];
    const file = downloadTo(target, requester, item.url, listeners).finally(() => downloads.delete(id));
    downloads.set(id, { epoch, listeners, file });
  }
  return null;
}
