import { toNumber } from "../lib/numbers";
import { createSerialQueue } from "../lib/serialQueue";
import { text } from "../lib/text";
import { asRecord, parseJson } from "../lib/values";
import { appendBytes, fileInfo, readText, writeText } from "../platform/files";
import { joinPieces } from "../platform/http";
import { deleteFilesQuietly } from "./workingFiles";

/** The version and the size of a file on the server. They show whether it was replaced. */
interface Origin {
  version: string;
  total: number;
}

/** The phone can't write the file, so another try doesn't help. */
export class StorageRefusal extends Error {}

const WRITE_AFTER_MS = 3000;
const WRITE_AFTER_BYTES = 1_000_000;

/** The received part of a file. It is stored, so that a transfer can resume after a restart of the app. */
export function openPartialFile(uri: string) {
  const originUri = `${uri}.json`;
  const inTurn = createSerialQueue();
  let held: Uint8Array[] = [];
  let heldBytes = 0;
  let writtenAt = Date.now();

  const forget = () => deleteFilesQuietly([originUri, uri]);

  const write = () =>
    inTurn(async () => {
      if (!held.length) return;
      const bytes = joinPieces(held);
      held = [];
      heldBytes = 0;
      writtenAt = Date.now();
      try {
        await appendBytes(uri, bytes);
      } catch (error) {
        // If the storage is full, the remaining space is needed for orders.
        await forget();
        throw error;
      }
    });

  return {
    /** Null if there is nothing to resume. */
    async present(): Promise<(Origin & { size: number }) | null> {
      const { version, total } = asRecord(parseJson(await readText(originUri).catch(() => "")));
      const { size } = await fileInfo(uri);
      return text(version) && size > 0 && size <= toNumber(total)
        ? { version: text(version), total: toNumber(total), size }
        : null;
    },
    /** Without an origin, the transfer can't be resumed. */
    async restart(origin: Origin | null): Promise<void> {
      await forget();
      if (!origin) return;
      await writeText(originUri, JSON.stringify(origin)).catch((error) => {
        throw new StorageRefusal("The phone refuses to write.", { cause: error });
      });
    },
    /** Writes every few seconds, as Android may end the app at any time. */
    async add(piece: Uint8Array): Promise<void> {
      held.push(piece);
      heldBytes += piece.length;
      if (heldBytes >= WRITE_AFTER_BYTES || Date.now() - writtenAt >= WRITE_AFTER_MS) await write();
    },
    write,
    forget,
  };
}
