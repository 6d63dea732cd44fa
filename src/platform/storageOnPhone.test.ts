/*
 * Runs the phone's storage on a real SQLite whose disk is in memory, and checks what it keeps
 * after restarts, a loss of power, a failed transaction and a pause. `restartApp` loads the module
 * anew, with a new connection and queue. The mocked database is loaded once, so its disk passes
 * from one test to the next.
 */
import type { KeyValueStore } from "./storageTypes";
import type * as PhoneDatabase from "./testing/phoneDatabase";

const mockDatabase = jest.requireActual<typeof PhoneDatabase>("./testing/phoneDatabase");
// Jest moves this call to the top of the file and lets its factory use an outer variable only if
// the name begins with "mock".
jest.mock("expo-sqlite", () => mockDatabase);

/** The storage as the next start of the app finds it. */
function restartApp(): KeyValueStore {
  jest.resetModules();
  return jest.requireActual<typeof import("./storage")>("./storage.ts").storage;
}

test("a write that has returned survives a loss of power", async () => {
  await restartApp().setItem("debts", "1");
  const writes: [(storage: KeyValueStore) => Promise<void>, string | null][] = [
    [({ setItem }) => setItem("debts", "2"), "2"],
    [({ multiSet }) => multiSet([["debts", "3"]]), "3"],
    [({ removeItem }) => removeItem("debts"), null],
  ];
  for (const [write, expected] of writes) {
    await write(restartApp());
    // If the deletion of the journal weren't synced, the journal would come back here and the next
    // start would undo the write: the first round would read "1" instead of "2".
    mockDatabase.losePower();
    expect(await restartApp().getItem("debts")).toBe(expected);
  }
});

test("several values are stored together or not at all, and later writes aren't affected", async () => {
  const storage = restartApp();
  await storage.multiSet([["book", "old"]]);
  // The first pair is valid and the second breaks the key's NOT NULL, so there is a write to take
  // back.
  const refused = [
    ["book", "new"],
    [null as never, "a key is missing"],
  ] as const;
  await expect(storage.multiSet(refused)).rejects.toThrow();
  await storage.setItem("order", "sent");
  const restarted = restartApp();
  expect(await restarted.multiGet(["book", "order", "none"])).toEqual([
    ["book", "old"],
    ["order", "sent"],
    ["none", null],
  ]);
  await restarted.multiRemove(["book", "order"]);
  // Holds only because the test before ended by removing "debts" from the same disk.
  expect(await restarted.getAllKeys()).toEqual([]);
});

test("before a restart, the storage finishes what has begun and begins nothing new until it may go on", async () => {
  const storage = restartApp();
  const steps: string[] = [];
  const write = (value: string) => storage.setItem("order", value).then(() => steps.push(value));
  void write("earlier");
  const resume = await storage.pause();
  const later = write("later");
  // Read through a second instance, which has its own queue. A read from `storage` would wait for
  // `resume` and never return.
  expect(await restartApp().getItem("order")).toBe("earlier");
  expect(steps).toEqual(["earlier"]);
  resume();
  await later;
  expect(steps).toEqual(["earlier", "later"]);
});

test("after a rollback, an earlier version finds what this one has stored, and the reverse", async () => {
  await restartApp().setItem("order", "sent");
  const earlier = jest.requireActual<{ default: KeyValueStore }>("expo-sqlite/kv-store").default;
  expect(await earlier.getItem("order")).toBe("sent");
  await earlier.setItem("order", "seen");
  expect(await restartApp().getItem("order")).toBe("seen");
});
