import { openDatabaseAsync, type SQLiteDatabase } from "expo-sqlite";
import { createSerialQueue } from "../lib/serialQueue";
import type { KeyValueStore } from "./storageTypes";

/*
 * A table in SQLite, with the names that expo-sqlite's own key-value store gives it: earlier versions of the app use that
 * store, and an update that was rolled back must find everything.
 */

const DATABASE = "ExpoSQLiteStorage";
const CREATE = "CREATE TABLE IF NOT EXISTS storage (key TEXT PRIMARY KEY NOT NULL, value TEXT);";
const GET = "SELECT value FROM storage WHERE key = ?;";
const SET =
  "INSERT INTO storage (key, value) VALUES (?, ?) ON CONFLICT(key) DO UPDATE SET value = excluded.value;";
const REMOVE = "DELETE FROM storage WHERE key = ?;";
const GET_ALL_KEYS = "SELECT key FROM storage;";

/**
 * A write ends when SQLite deletes its journal. By default, nothing waits until that has reached the disk: if the battery
 * dies, the journal can come back, and the next start undoes the write. WAL mode is as safe, but needs free space to open
 * the file: on a full phone, nothing could be read.
 */
const KEEP_WRITES = "PRAGMA synchronous = EXTRA;";

/** `KEEP_WRITES` isn't stored in the file, so everything must be written over this connection. */
let connection: SQLiteDatabase | undefined;

async function connect(): Promise<SQLiteDatabase> {
  const database = await openDatabaseAsync(DATABASE);
  await database.execAsync(KEEP_WRITES + CREATE);
  connection = database;
  return database;
}

const enqueue = createSerialQueue();

/** One task at a time, so that none gets into another one's transaction. */
const inTurn = <T>(task: (database: SQLiteDatabase) => Promise<T>): Promise<T> =>
  enqueue(async () => task(connection ?? (await connect())));

async function read(database: SQLiteDatabase, key: string): Promise<string | null> {
  const row = await database.getFirstAsync<{ value: string }>(GET, key);
  return row?.value ?? null;
}

export const storage: KeyValueStore = {
  getItem: (key) => inTurn((database) => read(database, key)),
  setItem: (key, value) => inTurn(async (database) => void (await database.runAsync(SET, key, value))),
  removeItem: (key) => inTurn(async (database) => void (await database.runAsync(REMOVE, key))),
  multiGet: (keys) =>
    inTurn((database) =>
      Promise.all(
        keys.map(async (key): Promise<[string, string | null]> => [key, await read(database, key)]),
      ),
    ),
  multiSet: (pairs) =>
    inTurn((database) =>
      database.withTransactionAsync(async () => {
        for (const [key, value] of pairs) await database.runAsync(SET, key, value);
      }),
    ),
  multiRemove: (keys) =>
    inTurn((database) =>
      database.withTransactionAsync(async () => {
        for (const key of keys) await database.runAsync(REMOVE, key);
      }),
    ),
  async getAllKeys() {
    const rows = await inTurn((database) => database.getAllAsync<{ key: string }>(GET_ALL_KEYS));
    return rows.map(({ key }) => key);
  },
  pause: () =>
    new Promise((resolve) => {
      void enqueue(() => new Promise<void>(resolve));
    }),
};
