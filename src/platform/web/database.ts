/**
 * Runs groups of IndexedDB requests, each group in one transaction. Callers share a single
 * connection through the promise in `opened`, which is cleared when opening fails or the
 * connection closes, so that the next call opens a new one.
 */
const STORES = ["values", "secrets", "files"] as const;
export type StoreName = (typeof STORES)[number];

let opened: Promise<IDBDatabase> | null = null;

function forgetDatabase() {
  opened = null;
}

function openDatabase(): Promise<IDBDatabase> {
  opened ??= new Promise((resolve, reject) => {
    const request = indexedDB.open("sarvo", 1);
    // Runs only for a new database or a higher version, so a name added to STORES also needs a
    // higher version number.
    request.onupgradeneeded = () => STORES.forEach((name) => request.result.createObjectStore(name));
    request.onsuccess = () => {
      const database = request.result;
      database.onclose = forgetDatabase;
      // Another tab can't upgrade or delete the database while this connection is open.
      database.onversionchange = () => {
        database.close();
        forgetDatabase();
      };
      resolve(database);
    };
    request.onerror = () => {
      forgetDatabase();
      reject(request.error);
    };
  });
  return opened;
}

/** Runs the requests in one transaction and returns their results once everything is written. */
export async function inDatabase<T>(
  name: StoreName,
  mode: IDBTransactionMode,
  requestsOf: (store: IDBObjectStore) => Pick<IDBRequest<T>, "result">[],
): Promise<T[]> {
  const database = await openDatabase();
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(name, mode);
    // `requestsOf` must make its requests at once: a transaction without pending requests commits
    // by itself.
    const requests = requestsOf(transaction.objectStore(name));
    transaction.oncomplete = () => resolve(requests.map((request) => request.result));
    transaction.onabort = () =>
      reject(transaction.error ?? new Error("The browser's storage refused to write."));
  });
}
