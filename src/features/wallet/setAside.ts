import type { KeyValueStore } from "../../platform/storageTypes";
import { keepUnreadable } from "../../services/stored";

/** Moves a record that can't be read to another key to make room for a new one. Rejects if that fails; the record stays. */
export async function setAside(
  storage: Pick<KeyValueStore, "getItem" | "setItem" | "removeItem">,
  key: string,
  stored: string,
): Promise<void> {
  await keepUnreadable(key, stored, storage);
  await storage.removeItem(key);
}
