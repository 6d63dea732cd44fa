import { sleep } from "../lib/sleep";
import { fileInfo } from "../platform/files";
import { dropReply, httpFetch, readPieces } from "../platform/http";
import {
  assertCompleteMediaResponse,
  isServerRefusal,
  mediaResponseHeader,
  NO_VALID_FILE,
  refuseWebPage,
} from "./mediaResponse";
import { openPartialFile, StorageRefusal } from "./partialFile";
import { openConnection, type Connection } from "./watchedConnection";

export interface ReceivedFile {
  /** As the server sent it. */
  contentType: string;
  size: number;
}

/** `total` is 0 unless the size is known. */
export type OnBytes = (written: number, total: number) => void;

const PAUSE_WITHOUT_LINE_MS = 3000;
/** A slow connection is silent for up to 16 seconds. Android's HTTP client closes an abandoned one after 20. */
const DEAD_AFTER_MS = 25_000;
/** The first reply may have to wait for another download. */
const UNANSWERED_AFTER_MS = 60_000;

/** Downloads the file to `uri`. Resumes the last try if the server supports ranges. */
export async function fetchIntoFile(
  address: string,
  uri: string,
  signal: AbortSignal,
  onBytes: OnBytes,
): Promise<ReceivedFile> {
  const sizeNow = async () => (await openPartialFile(uri).present())?.size ?? 0;
  let hasBegun = false;
  let patience = 1;
  for (let before = await sizeNow(); ;) {
    let hasReceived = false;
    const connection = openConnection(signal, patience);
    try {
      return await fetchRest(address, uri, connection, (written, total) => {
        hasReceived = true;
        onBytes(written, total);
      });
    } catch (error) {
      const now = await sizeNow();
      const isFurther = now > before;
      const isDead = connection.signal.aborted;
      // Once the transfer has begun, go on trying without a connection. The caller's `silenceMs` decides when to stop.
      const isLineGone =
        hasBegun && !hasReceived && !isServerRefusal(error) && !(error instanceof StorageRefusal);
      if (signal.aborted || !(isFurther || isDead || isLineGone)) throw error;
      hasBegun = true;
      before = now;
      // Wait twice as long after each missing reply, so that a slow server has time.
      patience = hasReceived ? 1 : patience * 2;
      if (isLineGone && !isDead) await untilStopped(signal, sleep(PAUSE_WITHOUT_LINE_MS));
    } finally {
      connection.end();
    }
  }
}

async function fetchRest(
  address: string,
  uri: string,
  connection: Connection,
  onBytes: OnBytes,
): Promise<ReceivedFile> {
  const { signal } = connection;
  const file = openPartialFile(uri);
  const present = await file.present();
  connection.watch(present ? DEAD_AFTER_MS : UNANSWERED_AFTER_MS);
  // For a complete file, ask for its last byte: the reply shows whether the file has changed.
  const start = present && Math.min(present.size, present.total - 1);
  const reply = await untilStopped(
    signal,
    httpFetch(address, {
      // A compressed transfer can't be resumed.
      headers: {
        "Accept-Encoding": "identity",
        ...(present && { Range: `bytes=${start}-`, "If-Range": present.version }),
      },
      signal,
    }),
  );
  const { status } = reply;
  const headers = Object.fromEntries(reply.headers);
  const header = (name: string) => mediaResponseHeader(headers, name);
  const version = versionOf(header("etag"), header("last-modified"));
  const range = header("content-range");
  const isRest =
    status === 206 &&
    present !== null &&
    range.startsWith(`bytes ${start}-`) &&
    range.endsWith(`/${present.total}`) &&
    (!version || version === present.version);
  if (present && !isRest && (status === 416 || status === 206)) {
    // The file has changed. Some servers send its rest nevertheless.
    await untilStopped(signal, dropReply(reply));
    await file.forget();
    return fetchRest(address, uri, connection, onBytes);
  }
  if (status !== 200 && status !== 206) assertCompleteMediaResponse({ status, headers }, 0);

  const contentType = header("content-type");
  if (isRest && present.size === present.total) return { contentType, size: present.size };
  if (!isRest) refuseWebPage(contentType);

  const isPacked = !["", "identity"].includes(header("content-encoding"));
  const total = isRest ? present.total : isPacked ? 0 : Number(header("content-length"));
  let size = isRest ? present.size : 0;
  const origin = status === 200 && version && total ? { version, total } : null;
  if (!isRest) await file.restart(origin);
  if (isRest || (origin && header("accept-ranges") === "bytes")) connection.watch(DEAD_AFTER_MS);
  // This transfer couldn't be resumed, so wait for a slow connection instead of opening another.
  else connection.stopWatching();

  const take = async (piece: Uint8Array) => {
    if (signal.aborted) return;
    size += piece.length;
    connection.noteBytes(piece.length);
    onBytes(size, total);
    await file.add(piece);
  };
  try {
    await untilStopped(signal, readPieces(reply, take));
  } finally {
    await file.write();
  }
  assertCompleteMediaResponse(isRest ? { status: 200, headers: {} } : { status, headers }, size, total);
  // Android may have cleared the cache meanwhile, as it does if storage is low.
  if (!size || (await fileInfo(uri)).size !== size) {
    await file.forget();
    throw new Error(NO_VALID_FILE);
  }
  return { contentType, size };
}

/** Ignores a weak tag, W/"…": files with the same one may differ in some bytes. */
const versionOf = (tag: string, changedAt: string) => (tag.startsWith('"') ? tag : changedAt);

/** Rejects when the signal aborts, as some HTTP clients never end a cancelled reply. */
async function untilStopped<T>(signal: AbortSignal, task: Promise<T>): Promise<T> {
  let stop = () => {};
  const stopped = new Promise<never>((_, reject) => {
    stop = () => reject(new Error("The transfer was stopped."));
    signal.addEventListener("abort", stop);
    if (signal.aborted) stop();
  });
  try {
    return await Promise.race([task, stopped]);
  } finally {
    signal.removeEventListener("abort", stop);
  }
}
