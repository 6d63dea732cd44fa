import { serialByKey } from "../lib/serialQueue";
import { watchSilence } from "../lib/watchSilence";
import { copyFile, makeFolder, moveFile } from "../platform/files";
import { captureOwner } from "../services/session/owner";
import { retainLocalFile } from "./filesInUse";
import { SARVO_TEMP_ROOT } from "./folders";
import { mediaNameHash } from "./remoteMediaItem";
import { fetchIntoFile, type OnBytes, type ReceivedFile } from "./resumedFetch";
import { createTemporaryFileUri, deleteFileQuietly } from "./workingFiles";

interface Transfer {
  /** The file with the bytes received so far. */
  part: string;
  received: Promise<ReceivedFile & { uri: string }>;
  /** One per caller that waits for the file. */
  listeners: Set<OnBytes>;
  stop: () => void;
}

interface ReceiveOptions {
  onProgress?: OnBytes;
  signal?: AbortSignal;
  /** The caller gives up after this time without a new byte. */
  silenceMs: number;
}

/** Longer than any `silenceMs`, so it only ends a silent transfer that no caller waits for. */
const MAX_SILENCE_MS = 660_000;

const leftSignals = new WeakSet<AbortSignal>();

/** Ends only the wait. The transfer continues, and the next caller finds the file. */
export function leaveTransfer(waiting: AbortController): void {
  leftSignals.add(waiting.signal);
  waiting.abort();
}

/** The running transfers, by address. */
const transfers = new Map<string, Transfer>();

const PARTS = `${SARVO_TEMP_ROOT}parts/`;

/**
 * Downloads the file to `target`. Callers that ask for the same address meanwhile share the transfer. The next transfer
 * resumes one that ended early.
 */
export async function receiveFile(
  address: string,
  target: string,
  { onProgress, signal, silenceMs }: ReceiveOptions,
): Promise<ReceivedFile> {
  const transfer = transfers.get(address) ?? begin(address);
  let onBytes: OnBytes = () => {};
  let release = () => {};
  const limit = new Promise<never>((_, reject) => {
    const silence = watchSilence(silenceMs, () =>
      reject(new Error("انتهت مهلة تحميل الملف. تحقق من الاتصال وأعد المحاولة.")),
    );
    let lastWritten = 0;
    onBytes = (written, total) => {
      silence.noteBytes(Math.abs(written - lastWritten));
      lastWritten = written;
      onProgress?.(written, total);
    };
    const cancel = () => reject(cancelledError());
    signal?.addEventListener("abort", cancel);
    if (signal?.aborted) cancel();
    release = () => {
      silence.stop();
      signal?.removeEventListener("abort", cancel);
    };
  });
  transfer.listeners.add(onBytes);
  try {
    const { uri, ...file } = await Promise.race([transfer.received, limit]);
    await (transfer.listeners.size > 1 ? copyFile : moveFile)(uri, target);
    return file;
  } finally {
    release();
    transfer.listeners.delete(onBytes);
    const goesOn = signal !== undefined && leftSignals.has(signal);
    if (!transfer.listeners.size && !goesOn) transfer.stop();
  }
}

function begin(address: string): Transfer {
  const controller = new AbortController();
  const isSameOwner = captureOwner();
  const listeners = new Set<OnBytes>();
  // Without query and fragment, so that a new link to the same file resumes the last transfer.
  const part = `${PARTS}${mediaNameHash(address.replace(/[?#].*/, ""))}`;
  const ofThisFile = () => [...transfers.values()].filter((transfer) => transfer.part === part);
  for (const earlier of ofThisFile()) if (!earlier.listeners.size) earlier.stop();

  const receive = async () => {
    const silence = watchSilence(MAX_SILENCE_MS, () => controller.abort());
    const releases = [part, `${part}.json`].map((uri) => retainLocalFile(uri));
    try {
      await makeFolder(PARTS);
      const file = await fetchIntoFile(address, part, controller.signal, (written, total) => {
        silence.noteBytes();
        // Without a caller, a transfer must not slow down the connection of the next account.
        if (!listeners.size && !isSameOwner()) controller.abort();
        // Callers with another link to this file are next in the queue, and resume this part.
        for (const each of ofThisFile()) each.listeners.forEach((listener) => listener(written, total));
      });
      // The part stays for the next caller.
      if (!listeners.size) throw new Error("Nobody waits for the file.");
      const uri = await createTemporaryFileUri("received");
      if (ofThisFile().length > 1) {
        await copyFile(part, uri);
      } else {
        await moveFile(part, uri);
        await deleteFileQuietly(`${part}.json`);
      }
      return { ...file, uri };
    } finally {
      silence.stop();
      releases.forEach((release) => void release());
    }
  };
  const received = serialByKey(`transfer:${part}`, receive);
  const end = () => {
    if (transfers.get(address) === transfer) transfers.delete(address);
  };
  const transfer: Transfer = {
    part,
    received,
    listeners,
    stop() {
      end();
      controller.abort();
      received.then(({ uri }) => deleteFileQuietly(uri)).catch(() => undefined);
    },
  };
  transfers.set(address, transfer);
  received.then(end, end);
  return transfer;
}

function cancelledError(): Error {
  const error = new Error("تم إلغاء التحميل.");
  error.name = "AbortError";
  return error;
}
