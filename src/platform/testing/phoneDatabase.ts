/*
 * Offers the calls of expo-sqlite that the storage uses, on SQLite as WebAssembly with its files
 * in memory. `disk` has the files as the running app sees them, and `synced` has copies of what
 * would survive. Syncing and deleting carry changes from the first to the second, and `losePower`
 * puts the second in place of the first. All connections share both. The disk exists only once a
 * database has been opened, so `losePower` must come after that.
 */
import { readFileSync } from "node:fs";
import path from "node:path";

/*
 * Replaces expo-sqlite in tests: its SQLite for browsers, on a disk that loses whatever wasn't synced when the battery dies.
 */

interface DiskFile {
  pathname: string;
  size: number;
  data: ArrayBuffer;
}

interface Disk {
  mapNameToFile: Map<string, DiskFile>;
  mapIdToFile: Map<number, DiskFile>;
  jSync: (fileId: number) => number;
  jDelete: (name: string, isFolderSynced: number) => number;
}

type Row = Record<string, unknown>;

interface Sqlite {
  vfs_register(disk: Disk, isDefault: boolean): void;
  open_v2(name: string): Promise<number>;
  statements(connection: number, sql: string): AsyncIterable<number>;
  bind_collection(statement: number, values: unknown[]): void;
  step(statement: number): Promise<number>;
  column_names(statement: number): string[];
  row(statement: number): unknown[];
}

/**
 * SQLite's result for a step that has a row ready. Any other result ends the loop in `run`.
 */
const HAS_ROW = 100;
const folder = path.join(path.dirname(require.resolve("expo-sqlite/package.json")), "web/wa-sqlite");
const load = <T extends object>(name: string) => jest.requireActual<T>(path.join(folder, name));

/** The files as they are after a loss of power. */
const synced = new Map<string, DiskFile>();
let disk: Disk | undefined;

async function start(): Promise<Sqlite> {
  // Handed over as bytes, so that the module needn't load the file by itself.
  const wasmBinary = readFileSync(path.join(folder, "wa-sqlite.wasm"));
  const module = await load<(options: object) => Promise<object>>("wa-sqlite.js")({ wasmBinary });
  const { MemoryVFS } = load<{ MemoryVFS: { create(name: string, module: object): Promise<Disk> } }>(
    "MemoryVFS.js",
  );
  const files = await MemoryVFS.create("disk", module);
  files.jSync = (fileId) => {
    const file = files.mapIdToFile.get(fileId)!;
    // Copied, as later writes to the same buffer would otherwise count as synced.
    synced.set(file.pathname, { ...file, data: file.data.slice(0) });
    return 0;
  };
  files.jDelete = (name, isFolderSynced) => {
    // Turns a plain name into the path under which the file is kept: "a.db" becomes "/a.db".
    const { pathname } = new URL(name, "file://");
    files.mapNameToFile.delete(pathname);
    // Without this flag, the deletion isn't certain to be on the disk. The file then stays in
    // `synced` and returns after a loss of power, as a journal would.
    if (isFolderSynced) synced.delete(pathname);
    return 0;
  };
  disk = files;
  const sqlite = load<{ Factory(module: object): Sqlite }>("sqlite-api.js").Factory(module);
  sqlite.vfs_register(files, true);
  return sqlite;
}

let started: Promise<Sqlite> | undefined;

/** The next connection finds only what was synced. */
export function losePower(): void {
  // Copied again, so that new writes don't reach `synced` and the power can be lost several times.
  disk!.mapNameToFile = new Map(
    [...synced].map(([name, file]) => [name, { ...file, data: file.data.slice(0) }]),
  );
}

export async function openDatabaseAsync(name: string) {
  // Keeps the promise, not its result, so that calls at the same time share one start and one
  // disk.
  const sqlite = await (started ??= start());
  const connection = await sqlite.open_v2(name);

  async function run(sql: string, ...values: unknown[]): Promise<Row[]> {
    const rows: Row[] = [];
    for await (const statement of sqlite.statements(connection, sql)) {
      sqlite.bind_collection(statement, values);
      while ((await sqlite.step(statement)) === HAS_ROW) {
        const row = sqlite.row(statement);
        rows.push(
          Object.fromEntries(sqlite.column_names(statement).map((column, place) => [column, row[place]])),
        );
      }
    }
    return rows;
  }

  return {
    execAsync: run,
    runAsync: run,
    getAllAsync: run,
    getFirstAsync: async (sql: string, ...values: unknown[]) => (await run(sql, ...values))[0] ?? null,
    async withTransactionAsync(task: () => Promise<void>) {
      try {
        await run("BEGIN");
        await task();
        await run("COMMIT");
      } catch (error) {
        await run("ROLLBACK");
        throw error;
      }
    },
  };
}
