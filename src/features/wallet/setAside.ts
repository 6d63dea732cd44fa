import type { KeyValueStore } from "../../platform/storageTypes";

/** Makes room for a new record where one stands that cannot be read; the old one stays beside it for the support. */
export async function setAside(
  storage: Pick<KeyValueStore, "setItem" | "removeItem">,
  key: string,
  stored: string,
): Promise<void> {
  await storage.setItem(`${key}:unreadable`, stored).catch(() => undefined);
  await storage.removeItem(key);
}
