import { NOTIFICATION_OPENED, NOTIFICATION_RECEIVED } from "../../../frame/notificationEvent";
import { appEvents } from "../../../lib/appEvents";
import { isFresh, serverTime } from "../../../lib/dates";
import { createSingleFlight } from "../../../lib/singleFlight";
import { createStore } from "../../../lib/store";
import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { onForeground } from "../../../platform/appState";
import { API } from "../../../services/api";
import { captureOwner } from "../../../services/session/owner";
import {
  getHighestNotificationId,
  identityKey,
  MAX_ITEMS,
  mergeNotificationLists,
  type NotificationItem,
} from "./notificationItem";
import { notificationRecords } from "./notificationRecords";
import { lastSyncText } from "./notificationTimes";

const MINUTE_MS = 60_000;
const SYNC_INTERVAL_MS = 6 * 60 * MINUTE_MS;
/** For the sync when the user opens the list. */
export const OPEN_LIST_SYNC_INTERVAL_MS = 15 * MINUTE_MS;

const FIRST_PAGE_SIZE = 50;
const LATER_PAGE_SIZE = 20;

export interface NotificationsState {
  /** Newest first. */
  items: readonly NotificationItem[];
  isSyncing: boolean;
  /** Says how long ago the last good sync was; empty before the first. */
  lastSync: string;
}

export type NotificationStore = ReturnType<typeof createNotificationStore>;

let current: { scope: string; isSameOwner: () => boolean; store: NotificationStore } | undefined;

/** Returns the same store until another sign-in, as the bell is unmounted while the app is locked. */
export function getNotificationStore(scope: string): NotificationStore {
  if (current?.scope !== scope || !current.isSameOwner()) {
    const isSameOwner = captureOwner();
    current = { scope, isSameOwner, store: createNotificationStore(scope, isSameOwner) };
  }
  return current.store;
}

function createNotificationStore(scope: string, isSameOwner: () => boolean) {
  const store = createStore<NotificationsState>({ items: [], isSyncing: false, lastSync: "" });
  const records = notificationRecords(scope);
  const singleFlight = createSingleFlight();
  const heldItems = () => store.snapshot().items;
  let cacheRead: Promise<void> | undefined;

  /** Keeps push notifications that arrived before the stored list was read. */
  async function readCache() {
    const [stored, readIds] = await Promise.all([records.readItems(), records.getReadIds()]);
    if (stored.length) store.update({ items: mergeNotificationLists(heldItems(), stored, readIds) });
  }

  const loadCachedNotifications = () => (cacheRead ??= readCache());

  async function saveItems() {
    await loadCachedNotifications();
    await records.saveItems(heldItems);
  }

  async function updateLastSyncText() {
    try {
      const synced = await records.getLastSyncTime();
      store.update({ lastSync: synced ? lastSyncText(synced) : "" });
    } catch {
      // The last text stays.
    }
  }

  async function shouldSync(interval: number): Promise<boolean> {
    return !isFresh(await records.getLastSyncTime().catch(() => 0), interval);
  }

  /**
   * Loads the notifications since the last sync. Each page is merged into the list as it is by then, and stored: if a
   * later page fails, the next sync continues there. If more are waiting than the list keeps, the rest is left out except
   * for the newest page.
   */
  async function sync() {
    await loadCachedNotifications();
    let lastId = await records.getLastNotificationId();
    let hasMore = true;
    let loadedCount = 0;
    while (hasMore) {
      const isNewestPage = lastId <= 0 || loadedCount >= MAX_ITEMS;
      const reply = isNewestPage
        ? await API.newNotifications(0, FIRST_PAGE_SIZE)
        : await API.newNotifications(lastId, LATER_PAGE_SIZE);
      const { notifications } = reply;
      if (!isSameOwner() || Number(reply.RC) !== 1 || !Array.isArray(notifications)) return;
      const readIds = await records.getReadIds();
      store.update({ items: mergeNotificationLists(notifications, heldItems(), readIds) });
      const highestId = getHighestNotificationId(notifications);
      // Without a higher id, the next page would be the same again.
      hasMore = !isNewestPage && Boolean(reply.has_more) && highestId > lastId;
      lastId = Math.max(lastId, highestId);
      loadedCount += notifications.length;
      await records.saveSync(heldItems, lastId, hasMore ? 0 : Date.now());
    }
    await updateLastSyncText();
  }

  /** Syncs if the last sync is older than `interval`, or if `force` is set. Never rejects. */
  async function fetchServerNotifications(force = false, interval = SYNC_INTERVAL_MS): Promise<void> {
    const isDue = force || store.snapshot().isSyncing || (await shouldSync(interval));
    if (!isDue) return updateLastSyncText();
    return singleFlight("sync", async () => {
      store.update({ isSyncing: true });
      try {
        await sync();
      } catch {
        await updateLastSyncText();
      } finally {
        store.update({ isSyncing: false });
      }
    });
  }

  function takePush(payload: unknown) {
    store.update({ items: mergeNotificationLists([pushedItem(payload)], heldItems(), []) });
    saveItems().catch(() => undefined);
  }

  /**
   * A notification from Android's shade may have fewer fields than the same one in the list, so it replaces that one
   * only if it has newer text.
   */
  async function takeTapped(payload: unknown) {
    await loadCachedNotifications();
    const [tapped] = mergeNotificationLists([pushedItem(payload)], [], []);
    if (!tapped) return;
    const known = heldItems().find((item) => identityKey(item) === identityKey(tapped));
    if (known && !isLaterNews(tapped, known)) return;
    store.update({ items: mergeNotificationLists([tapped], heldItems(), []) });
    await saveItems();
  }

  return {
    subscribe: store.subscribe,
    snapshot: store.snapshot,
    fetchServerNotifications,
    updateLastSyncText,

    /**
     * Adds received and tapped notifications to the list, also while the app is locked. Returns the unsubscribe
     * function.
     */
    listen(): () => void {
      const stops = [
        appEvents.on(NOTIFICATION_RECEIVED, takePush),
        appEvents.on(NOTIFICATION_OPENED, (payload) => void takeTapped(payload).catch(() => undefined)),
      ];
      return () => stops.forEach((stop) => stop());
    },

    /** Loads the stored list and syncs, now and at each return to the app. Returns the function that ends this. */
    start(): () => void {
      void loadCachedNotifications();
      void fetchServerNotifications();
      return onForeground(() => void fetchServerNotifications());
    },

    async markAsRead(key: string): Promise<void> {
      const items = heldItems().map((item) => (identityKey(item) === key ? { ...item, read: true } : item));
      store.update({ items });
      await Promise.allSettled([records.addReadId(key), saveItems()]);
    },

    async markAllAsRead(): Promise<void> {
      store.update({ items: heldItems().map((item) => ({ ...item, read: true })) });
      await Promise.allSettled([records.saveReadIds(heldItems().map(identityKey)), saveItems()]);
    },
  };
}

/** All notifications about one operation share an entry, so a tapped one can be newer than the entry. */
function isLaterNews(tapped: NotificationItem, known: NotificationItem): boolean {
  const saysOther = tapped.body !== "" && tapped.body !== known.body;
  return saysOther && serverTime(tapped.date) > serverTime(known.date);
}

function pushedItem(payload: unknown) {
  const event = asRecord(payload);
  return {
    ...event,
    id: event.id || String(Date.now()),
    title: text(event.title) || "إشعار جديد",
    read: false,
  };
}
