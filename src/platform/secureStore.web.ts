import { inDatabase } from "./web/database";

// A page has no encrypted store: everybody who uses the browser can read these. The browser is only for development.

export async function readSecret(key: string): Promise<string | null> {
  const [value] = await inDatabase<unknown>("secrets", "readonly", (store) => [store.get(key)]);
  return typeof value === "string" ? value : null;
}

export async function writeSecret(key: string, value: string): Promise<void> {
  await inDatabase("secrets", "readwrite", (store) => [store.put(value, key)]);
}

export async function removeSecret(key: string): Promise<void> {
  await inDatabase("secrets", "readwrite", (store) => [store.delete(key)]);
}
