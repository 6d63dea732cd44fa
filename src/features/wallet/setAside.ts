import type { KeyValueStore } from "../../platform/storageTypes";

/** Moves a record that can't be read to another key, where support can find it, to make room for a new one. */
export async function setAside(
  storage: Pick<KeyValueStore, "setItem" | "removeItem">,
  key: string,
  stored: string,
): Promise<void> {
  await storage.setItem(`${key}:unreadable`, stored).catch(() => undefined);
  await storage.removeItem(key);
}
