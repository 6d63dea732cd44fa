import { hasContent, deleteFileQuietly } from "../../../../files/workingFiles";
import { useApp } from "../../../../frame/AppContext";
import { createOwnedStore, useOwnedStore } from "../../../../frame/ownedStore";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { createSingleFlight } from "../../../../lib/singleFlight";
import { text } from "../../../../lib/text";
import { getAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { captureOwner } from "../../../../services/session/owner";
import { downloadResult } from "./aiResultFiles";
import { aiResults, type AiResultKind, type AiResultRecord } from "./aiResultRepository";

interface LibraryState {
  /** Last written first. */
  items: readonly AiResultRecord[];
  loading: boolean;
  /** Empty unless the library could not be read. */
  error: string;
}

export type AiResultLibrary = ReturnType<typeof useAiResultLibrary>;

/**
 * What the signed-in account has of a kind of results. What changes it fails with the storage's error and then shows
 * what it showed before; what has begun is stored to its end, also when the screen is left.
 */
export function useAiResultLibrary(kind: AiResultKind) {
  const scope = getAccountScope(useApp().userInfo);
  const [state, library] = useOwnedStore(`${scope} ${kind}`, () => createAiResultLibrary(scope, kind));
  return { ...state, ...library };
}

/** One download of a file serves whoever asks for it, on whichever screen. */
const inOneFlight = createSingleFlight();

export function createAiResultLibrary(scope: AccountScope, kind: AiResultKind) {
  const store = createOwnedStore<LibraryState>({ items: [], loading: true, error: "" });
  const writes = createLatestOnly();
  const show = (items: readonly AiResultRecord[]) => store.update({ items, loading: false, error: "" });

  async function reload(): Promise<readonly AiResultRecord[]> {
    const isUntouched = writes.join();
    try {
      const items = await aiResults.list(scope, kind);
      if (isUntouched()) show(items);
      return items;
    } catch {
      const error = "تعذر فتح مكتبة النتائج. أعد المحاولة.";
      if (isUntouched()) store.update({ items: [], loading: false, error });
      return [];
    }
  }

  /** The write that began last says what is shown. */
  async function write(task: () => Promise<AiResultRecord[]>): Promise<AiResultRecord[]> {
    const isNewest = writes.start();
    try {
      const items = await task();
      if (isNewest()) show(items);
      return items;
    } catch (error) {
      // The first reading may have given way to this.
      if (isNewest() && store.snapshot().loading) void reload();
      throw error;
    }
  }

  async function rememberMany(records: readonly AiResultRecord[]): Promise<void> {
    await write(() => aiResults.putMany(scope, kind, records));
  }

  async function addLocalCopy(record: AiResultRecord): Promise<AiResultRecord> {
    const stored = (await aiResults.list(scope, kind)).find(({ id }) => id === record.id);
    if (stored?.localUri && (await hasContent(stored.localUri))) return stored;

    const file = await downloadResult(scope, kind, text(record.url));
    try {
      const items = await write(() => aiResults.attachFile(scope, kind, record, file));
      return items.find(({ id }) => id === record.id) ?? { ...record, ...file };
    } catch (error) {
      await deleteFileQuietly(file.localUri);
      throw error;
    }
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open() {
      void reload();
      return store.open();
    },
    scope,
    /** Ask this after every wait, before the screen changes. */
    isCurrent: captureOwner().isCurrent,
    reload,
    rememberMany,
    async remember<Given extends AiResultRecord>(record: Given): Promise<Given> {
      await rememberMany([record]);
      return record;
    },
    async remove(id: string): Promise<void> {
      await write(() => aiResults.remove(scope, kind, id));
    },
    /** Gives the entry with a copy of its file on the phone, downloaded unless there is one. */
    pin: (record: AiResultRecord): Promise<AiResultRecord> =>
      inOneFlight(`${scope}:${kind}:${record.id}`, () => addLocalCopy(record)),
  };
}
