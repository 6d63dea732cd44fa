/*
 * Keeps the app's texts in the browser's database, in the object store "values". Calls for one key
 * are lists of one, so reading, writing and removing each have a single path, and each passes all
 * its requests to one `inDatabase` call.
 */
import type { KeyValueStore } from "./storageTypes";
import { inDatabase } from "./web/database";

async function readAll(keys: readonly string[]): Promise<[string, string | null][]> {
  const values = await inDatabase<unknown>("values", "readonly", (store) =>
    keys.map((key) => store.get(key)),
  );
  return keys.map((key, index) => {
    const value = values[index];
    // Anything but a text becomes null, while an empty text stays a value.
    return [key, typeof value === "string" ? value : null];
  });
}

async function writeAll(pairs: readonly (readonly [string, string])[]): Promise<void> {
  // `put` takes the value first and the key second, the reverse of a pair.
  await inDatabase("values", "readwrite", (store) => pairs.map(([key, value]) => store.put(value, key)));
}

async function removeAll(keys: readonly string[]): Promise<void> {
  await inDatabase("values", "readwrite", (store) => keys.map((key) => store.delete(key)));
}

export const storage: KeyValueStore = {
  getItem: async (key) => (await readAll([key]))[0]?.[1] ?? null,
  setItem: (key, value) => writeAll([[key, value]]),
  removeItem: (key) => removeAll([key]),
  multiGet: readAll,
  multiSet: writeAll,
  multiRemove: removeAll,
  async getAllKeys() {
    const [keys] = await inDatabase("values", "readonly", (store) => [store.getAllKeys()]);
    return (keys ?? []).map(String);
  },
  /** The browser ends what is under way by itself. */
  pause: async () => () => undefined,
};
