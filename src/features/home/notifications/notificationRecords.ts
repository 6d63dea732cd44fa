import { serialByKey } from "../../../lib/serialQueue";
import { asList } from "../../../lib/values";
import { storage } from "../../../platform/storage";
import type { UserInfo } from "../../../services/account/userInfo";
import { readJson, writeJson } from "../../../services/stored";
import { toNumericId, type NotificationItem, type ReadKey } from "./notificationItem";

const MAX_READ_KEYS = 500;

/** The part of the storage keys that names the user. */
export function getNotificationScope(user: UserInfo): string {
  return String(user.unique_id || user.id || "guest");
}

/** One user's notifications as the phone stores them. They stay there after the sign-out. */
export function notificationRecords(scope: string) {
  const cacheKey = `@sarvo_notifications_cache_${scope}`;
  const readListKey = `@sarvo_read_notifs_${scope}`;
  const lastSyncKey = `@sarvo_notifs_last_sync_${scope}`;
  const lastIdKey = `@sarvo_notifs_last_id_${scope}`;
  const inTurn = <T>(task: () => Promise<T>) => serialByKey(cacheKey, task);

  async function getReadIds(): Promise<ReadKey[]> {
    return asList(await readJson(readListKey)).filter(isReadKey);
  }

  function saveReadIds(keys: readonly ReadKey[]): Promise<void> {
    return writeJson(readListKey, [...new Set(keys.map(asStoredKey))].slice(-MAX_READ_KEYS));
  }

  return {
    getReadIds,
    saveReadIds: (keys: readonly ReadKey[]) => inTurn(() => saveReadIds(keys)),

    addReadId: (key: string) =>
      inTurn(async () => {
        const keys = await getReadIds();
        if (!keys.map(String).includes(key)) await saveReadIds([...keys, key]);
      }),

    /**
     * If the list can't be read, deletes the id of the last synced notification, so that the next sync is a first
     * one.
     */
    readItems: () =>
      inTurn(async () => {
        const items = asList(await readJson(cacheKey));
        if (!items.length) await storage.removeItem(lastIdKey).catch(() => undefined);
        return items;
      }),

    /** Calls `items` only when the write begins, so that it stores the latest list. */
    saveItems: (items: () => readonly NotificationItem[]) => inTurn(() => writeJson(cacheKey, items())),

    /** The id of the last synced notification; 0 before the first sync. */
    getLastNotificationId: async () => toNumericId(await readJson(lastIdKey)),

    /** Epoch ms of the last complete sync; 0 if there is none, NaN if the stored value isn't a number. */
    getLastSyncTime: async () => Number((await storage.getItem(lastSyncKey)) ?? 0),

    /**
     * All or nothing: a last id without its notifications would hide them for good. `time` is 0 while more notifications
     * are waiting, so that the next sync is due at once.
     */
    saveSync: (items: () => readonly NotificationItem[], lastId: number, time: number) =>
      inTurn(() =>
        storage.multiSet([
          [cacheKey, JSON.stringify(items())],
          [lastSyncKey, String(time)],
          ...(lastId > 0 ? [[lastIdKey, String(lastId)] as const] : []),
        ]),
      ),
  };
}

function isReadKey(key: unknown): key is ReadKey {
  return typeof key === "number" || typeof key === "string";
}

/** Numbers are stored as numbers, unless one would read back as another key. */
function asStoredKey(key: ReadKey): ReadKey {
  const number = Number(key);
  return number !== 0 && String(number) === String(key) ? number : key;
}
