import { appEvents } from "../../../../lib/appEvents";
import { serialByKey } from "../../../../lib/serialQueue";
import { text } from "../../../../lib/text";
import { asRecord, isRecord, parseJson } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import type { KeyValueStore } from "../../../../platform/storageTypes";
import { correctedNow } from "../../../../services/serverClock";
import { isPersistentAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { keepUnreadable } from "../../../../services/stored";

export type AiResultKind =
  "voice" | "video" | "video-reference" | "image" | "music-orders" | "music-assistant";

/** A paid AI order or its result. Each studio adds the fields that it needs. */
export interface AiResultRecord {
  id: string;
  /** ISO time of the first write. */
  createdAt?: string;
  /** The file's address on the server. */
  url?: string;
  /** The file in the account's folder, once there is one. */
  localUri?: string;
  mimeType?: string;
  /** Bytes. */
  size?: number;
  [field: string]: unknown;
}

export type AiResultFile = Required<Pick<AiResultRecord, "localUri" | "mimeType" | "size">>;

const VERSION = 1;
const MAX_ENTRIES: Partial<Record<AiResultKind, number>> = { "music-orders": 50 };

/** The stored results; null if the text can't be read. */
function readItems(json: string): AiResultRecord[] | null {
  const { version, items } = asRecord(parseJson(json));
  return version === VERSION && Array.isArray(items) ? (items.filter(isRecord) as AiResultRecord[]) : null;
}

/** One stored list per account and kind, last written first. */
export function createAiResultRepository({
  storage,
}: {
  storage: Pick<KeyValueStore, "getItem" | "setItem">;
}) {
  /** For accounts without an id, whose results can't be stored. */
  const held = new Map<string, AiResultRecord[]>();

  /** `items` is null if the stored text can't be read. */
  async function read(scope: AccountScope, key: string) {
    if (!isPersistentAccountScope(scope)) return { json: "", items: held.get(key) ?? [] };
    const json = (await storage.getItem(key)) ?? "";
    return { json, items: json ? readItems(json) : [] };
  }

  async function list(scope: AccountScope, kind: AiResultKind): Promise<AiResultRecord[]> {
    const { items } = await read(scope, keyOf(scope, kind));
    if (!items) throw new Error("تعذر قراءة مكتبة النتائج.");
    return items;
  }

  function change(
    scope: AccountScope,
    kind: AiResultKind,
    edit: (items: AiResultRecord[]) => AiResultRecord[],
  ): Promise<AiResultRecord[]> {
    const key = keyOf(scope, kind);
    return serialByKey(key, async () => {
      const { json, items: known } = await read(scope, key);
      // The list may contain paid results, but must not prevent new orders.
      if (!known) await keepUnreadable(key, json, storage);
      const items = edit(known ?? []).slice(0, MAX_ENTRIES[kind]);
      if (isPersistentAccountScope(scope)) {
        await storage.setItem(key, JSON.stringify({ version: VERSION, items }));
      } else {
        held.set(key, items);
      }
      appEvents.emit(key, items);
      return items;
    });
  }

  async function putMany(scope: AccountScope, kind: AiResultKind, records: readonly AiResultRecord[]) {
    if (!records.every(({ id }) => text(id))) throw new Error("مرجع النتيجة غير صالح.");
    // Without a new record, a list that can't be read must not look empty.
    if (!records.length) return list(scope, kind);
    return change(scope, kind, (items) => withRecords(items, records));
  }

  return {
    list,
    /** Calls the listener with each written list. Returns the unsubscribe function. */
    onWritten: (scope: AccountScope, kind: AiResultKind, listener: (items: AiResultRecord[]) => void) =>
      appEvents.on(keyOf(scope, kind), (items) => listener(items as AiResultRecord[])),
    putMany,
    put: (scope: AccountScope, kind: AiResultKind, record: AiResultRecord) => putMany(scope, kind, [record]),
    remove: (scope: AccountScope, kind: AiResultKind, id: string) =>
      change(scope, kind, (items) => items.filter((item) => item.id !== id)),
    /** Adds the file to the stored record, which may have changed during the download. */
    attachFile: (scope: AccountScope, kind: AiResultKind, record: AiResultRecord, file: AiResultFile) =>
      change(scope, kind, (items) =>
        items.some(({ id }) => id === record.id)
          ? items.map((item) => (item.id === record.id ? { ...item, ...file } : item))
          : withRecords(items, [{ ...record, ...file }]),
      ),
  };
}

export const aiResults = createAiResultRepository({ storage });

const keyOf = (scope: AccountScope, kind: AiResultKind) => `@sarvo_ai_results_v1:${scope}:${kind}`;

/** The given records come first, merged over their stored versions. */
function withRecords(items: AiResultRecord[], records: readonly AiResultRecord[]): AiResultRecord[] {
  const written = new Map<string, AiResultRecord>();
  for (const record of records) {
    const stored = written.get(record.id) ?? items.find(({ id }) => id === record.id);
    const createdAt = stored?.createdAt ?? record.createdAt ?? correctedNow().toISOString();
    written.set(record.id, { ...stored, ...givenFields(record), id: record.id, createdAt });
  }
  return [...written.values(), ...items.filter(({ id }) => !written.has(id))];
}

/** An undefined field must not hide the stored one. */
function givenFields(record: AiResultRecord): Partial<AiResultRecord> {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined));
}
