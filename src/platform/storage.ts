import Storage from "expo-sqlite/kv-store";
import { createSerialQueue } from "../lib/serialQueue";
import type { KeyValueStore } from "./storageTypes";

// expo-sqlite writes several keys over a second connection, which fails while the first one is busy.
const inTurn = createSerialQueue();

export const storage: KeyValueStore = {
  getItem: (key) => inTurn(() => Storage.getItem(key)),
  setItem: (key, value) => inTurn(() => Storage.setItem(key, value)),
  removeItem: (key) => inTurn(() => Storage.removeItem(key)),
  multiGet: (keys) => inTurn(() => Storage.multiGet([...keys])),
  multiSet: (pairs) => inTurn(() => Storage.multiSet(pairs.map(([key, value]) => [key, value]))),
  multiRemove: (keys) => inTurn(() => Storage.multiRemove([...keys])),
  getAllKeys: () => inTurn(() => Storage.getAllKeys()),
};
