/*
 * Checks that values outlive a fresh load of the storage module, and that removing some keys
 * leaves the others.
 */
import { storage } from "./storage";

/** The storage as the next start of the app finds it. */
function reopenedStorage() {
  jest.resetModules();
  return jest.requireActual<typeof import("./storage")>("./storage").storage;
}

test("returns stored values after a restart, whatever their size", async () => {
  // Four characters a million times: four million in one value.
  const debtsBook = "دين ".repeat(1_000_000);
  await storage.multiSet([
    ["debts", debtsBook],
    ["empty", ""],
  ]);

  const reopened = reopenedStorage();
  // Compared outside `expect`, so that a failure prints `false` instead of the whole text.
  expect((await reopened.getItem("debts")) === debtsBook).toBe(true);
  expect(await reopened.multiGet(["missing", "empty"])).toEqual([
    ["missing", null],
    ["empty", ""],
  ]);
});

test("removes only the given keys", async () => {
  await storage.multiSet(["a", "b", "c"].map((key) => [key, key] as const));
  await storage.multiRemove(["a", "b"]);
  expect(await storage.getAllKeys()).toContain("c");
  expect(await storage.multiGet(["a", "b"])).toEqual([
    ["a", null],
    ["b", null],
  ]);
});
