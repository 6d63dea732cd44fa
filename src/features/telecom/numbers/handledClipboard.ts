import { isFresh } from "../../../lib/dates";
import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { readJson, writeJson } from "../../../services/stored";

/** The clipboard text that last filled in the number field, so that it isn't used again. */

const STORAGE_KEY = "@sarvo_telecom_last_clipboard_fingerprint_v2";
const REST_MS = 12 * 60 * 60 * 1000;

interface HandledClipboard {
  fingerprint: string;
  phone: string;
  /** Epoch ms. */
  timestamp: number;
}

/** Also remembers the text if it can't be stored. */
let handledInThisRun: HandledClipboard = { fingerprint: "", phone: "", timestamp: 0 };

export async function wasClipboardHandled(fingerprint: string): Promise<boolean> {
  const stored = asRecord(await readJson(STORAGE_KEY));
  return [stored, handledInThisRun].some(
    (handled) => text(handled.fingerprint) === fingerprint && isFresh(toNumber(handled.timestamp), REST_MS),
  );
}

export async function markClipboardProcessed(fingerprint: string, phone: string): Promise<void> {
  handledInThisRun = { fingerprint, phone, timestamp: Date.now() };
  await writeJson(STORAGE_KEY, handledInThisRun).catch(() => undefined);
}
