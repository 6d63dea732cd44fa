import { hasContent, deleteFileQuietly } from "../../../../files/workingFiles";
import { useApp } from "../../../../frame/AppContext";
import { createOwnedStore, useOwnedStore } from "../../../../frame/ownedStore";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { serialByKey } from "../../../../lib/serialQueue";
import { createSingleFlight } from "../../../../lib/singleFlight";
import { text } from "../../../../lib/text";
import { getAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { captureOwner } from "../../../../services/session/owner";
import { downloadResult } from "./aiResultFiles";
import { noteResultCopy, type ResultCopy } from "./resultCopies";
import { aiResults, type AiResultKind, type AiResultRecord } from "./aiResultRepository";

interface LibraryState {
  /** Last written first. */
  items: readonly AiResultRecord[];
  loading: boolean;
  /** Empty unless the library could not be read. */
  error: string;
}

const NOT_KEPT =
  "تعذر حفظ الطلب على الهاتف، فلم يُرسل ولم يُخصم شيء. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها ثم أعد المحاولة.";

export type AiResultLibrary = ReturnType<typeof useAiResultLibrary>;

/**
 * The signed-in account's results of one kind. If a change can't be stored, it rejects with the storage's error, and the
 * shown list stays. A running change is completed even if the screen closes.
 */
export function useAiResultLibrary(kind: AiResultKind) {
  const scope = getAccountScope(useApp().userInfo);
  const [state, library] = useOwnedStore(`${scope} ${kind}`, () => createAiResultLibrary(scope, kind));
  return { ...state, ...library };
}

/** All screens share one download per file. */
const inOneFlight = createSingleFlight();

export function createAiResultLibrary(scope: AccountScope, kind: AiResultKind) {
  const store = createOwnedStore<LibraryState>({ items: [], loading: true, error: "" });
  const writes = createLatestOnly();
  const show = (items: readonly AiResultRecord[]) => store.update({ items, loading: false, error: "" });

  /** Called for every write, also by another screen. */
  function showWritten(items: readonly AiResultRecord[]): void {
    writes.start();
    show(items);
  }

  async function reload(): Promise<readonly AiResultRecord[]> {
    const isUntouched = writes.join();
    // A retry after a failure shows the loading state at once.
    if (store.snapshot().error) store.update({ loading: true, error: "" });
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

  async function rememberMany(records: readonly AiResultRecord[]): Promise<void> {
    await aiResults.putMany(scope, kind, records);
  }

  async function addLocalCopy(record: AiResultRecord): Promise<AiResultRecord> {
    const note = (copy: ResultCopy) => noteResultCopy(text(record.url), copy);
    try {
      note({ share: null, hasFailed: false });
      return await bringLocalCopy(record, (share) =>
        note({ share: share && Math.floor(share * 100) / 100, hasFailed: false }),
      );
    } catch (error) {
      note({ share: null, hasFailed: true });
      throw error;
    }
  }

  async function bringLocalCopy(
    record: AiResultRecord,
    onProgress: (share: number | null) => void,
  ): Promise<AiResultRecord> {
    const stored = (await aiResults.list(scope, kind)).find(({ id }) => id === record.id);
    if (stored?.localUri && (await hasContent(stored.localUri))) return stored;

    const file = await downloadResult(scope, kind, text(record.url), onProgress);
    try {
      const items = await aiResults.attachFile(scope, kind, record, file);
      return items.find(({ id }) => id === record.id) ?? { ...record, ...file };
    } catch (error) {
      await deleteFileQuietly(file.localUri);
      throw error;
    }
  }

  const pin = (record: AiResultRecord): Promise<AiResultRecord> =>
    inOneFlight(`${scope}:${kind}:${record.id}`, () => addLocalCopy(record));

  /** If all files of a list were downloaded at once, each would be too slow. */
  const pinInTurn = (record: AiResultRecord): Promise<AiResultRecord> =>
    serialByKey(`ai-result-files:${kind}`, () => pin(record));

  /** Downloads missing files while the screen is mounted. */
  async function pinMissing(items: readonly AiResultRecord[]): Promise<void> {
    const isStillHere = store.capture();
    for (const item of items.filter(({ url, localUri }) => url && !localUri)) {
      if (!isStillHere()) return;
      await pinInTurn(item).catch(() => undefined);
    }
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      const stopListening = aiResults.onWritten(scope, kind, showWritten);
      void reload().then(pinMissing);
      return () => {
        stopListening();
        close();
      };
    },
    scope,
    /** Call it after every wait, before you change the screen. */
    isCurrent: captureOwner(),
    reload,
    rememberMany,
    async remember<Given extends AiResultRecord>(record: Given): Promise<Given> {
      await rememberMany([record]);
      return record;
    },
    /** For an order that is about to be paid. If it can't be stored, the error has a text for the user. */
    async rememberOrder(order: AiResultRecord): Promise<void> {
      await rememberMany([order]).catch(() => {
        throw new Error(NOT_KEPT);
      });
    },
    async remove(id: string): Promise<void> {
      await aiResults.remove(scope, kind, id);
    },
    /** Returns the entry with a copy of its file on the phone, which is downloaded if necessary. */
    pin,
    /** The same, but waits for other downloads. */
    pinInTurn,
  };
}
