import { toNumber } from "../lib/numbers";
import { createSerialQueue } from "../lib/serialQueue";
import { text } from "../lib/text";
import { asRecord, parseJson } from "../lib/values";
import { appendBytes, fileInfo, readText, writeText } from "../platform/files";
import { joinPieces } from "../platform/http";
import { deleteFilesQuietly } from "./workingFiles";

/** What tells a file on the server from one that replaced it, and how long it is. */
interface Origin {
  version: string;
  total: number;
}

/** The phone doesn't take the file, whatever the line brings. */
export class StorageRefusal extends Error {}

const WRITE_AFTER_MS = 3000;
const WRITE_AFTER_BYTES = 1_000_000;

/** What has come of a file so far. It outlives the app, so that a later try goes on from there. */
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
        // A phone without room needs what is left of it for orders.
        await forget();
        throw error;
      }
    });

  return {
    /** Null where there is nothing to go on from. */
    async present(): Promise<(Origin & { size: number }) | null> {
      const { version, total } = asRecord(parseJson(await readText(originUri).catch(() => "")));
      const { size } = await fileInfo(uri);
      return text(version) && size > 0 && size <= toNumber(total)
        ? { version: text(version), total: toNumber(total), size }
        : null;
    },
    /** Without an origin only a whole file is of use. */
    async beginAnew(origin: Origin | null): Promise<void> {
      await forget();
      if (!origin) return;
      await writeText(originUri, JSON.stringify(origin)).catch((error) => {
        throw new StorageRefusal("The phone refuses to write.", { cause: error });
      });
    },
    /** Written every few seconds: a phone may end the app at any time. */
    async add(piece: Uint8Array): Promise<void> {
      held.push(piece);
      heldBytes += piece.length;
      if (heldBytes >= WRITE_AFTER_BYTES || Date.now() - writtenAt >= WRITE_AFTER_MS) await write();
    },
    write,
    forget,
  };
}
