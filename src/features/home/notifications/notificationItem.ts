import { serverTime } from "../../../lib/dates";
import { normalizeBool } from "../../../lib/display";
import { toNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { asRecord, firstNonEmpty, type Values } from "../../../lib/values";

/** One entry of the notifications centre. Only these fields are stored on the phone. */
export interface NotificationItem {
  /** The server's number, or the id of a push notification. */
  id: number | string;
  operationUid: string;
  notificationId: string;
  /** Ten digits, or empty. */
  publicReference: string;
  title: string;
  body: string;
  type: string;
  imageUrl: string;
  mediaKey: string;
  date: string;
  read: boolean;
}

/** The identity key of a read entry, as it is stored: a number if the key is one. */
export type ReadKey = number | string;

export const MAX_ITEMS = 100;

/**
 * Entries with the same key are the same notification, whether pushed or synced. Empty if the entry has no id at all.
 */
export function identityKey({ operationUid, notificationId, id }: NotificationItem): string {
  return operationUid || notificationId || text(id || "");
}

export function toNumericId(id: unknown): number {
  return Math.max(0, Math.floor(toNumber(id)));
}

export function getHighestNotificationId(items: readonly unknown[]): number {
  return Math.max(0, ...items.map((item) => toNumericId(asRecord(item).id)));
}

export function countUnread(items: readonly NotificationItem[]): number {
  return items.filter(({ read }) => !read).length;
}

function readItem(record: Values, isMarked: (key: string) => boolean): NotificationItem {
  const { id } = record;
  const reference = firstText(record.publicReference, record.public_reference);
  const item: NotificationItem = {
    id: typeof id === "number" ? id : text(id),
    operationUid: firstText(
      record.canonical_operation_uid,
      record.canonicalOperationUid,
      record.operation_uid,
      record.operationUid,
    ),
    notificationId: firstText(record.notification_id, record.notificationId),
    publicReference: /^\d{10}$/.test(reference) ? reference : "",
    title: text(record.title) || "إشعار",
    body: text(record.body),
    type: text(record.type) || "info",
    imageUrl: firstText(record.image_url, record.imageUrl),
    mediaKey: firstText(record.media_key, record.mediaKey),
    date: text(firstNonEmpty(record.created_at, record.date)) || new Date().toISOString(),
    read: false,
  };
  return { ...item, read: normalizeBool(record.read) || isMarked(identityKey(item)) || isMarked(text(id)) };
}

/** Merges two lists, newest first. An incoming entry replaces an existing one, but never makes it unread again. */
export function mergeNotificationLists(
  incoming: readonly unknown[],
  existing: readonly unknown[],
  readKeys: readonly ReadKey[],
): NotificationItem[] {
  const marked = new Set(readKeys.map(String));
  const merged = new Map<string, NotificationItem>();
  for (const record of [...existing, ...incoming]) {
    const item = readItem(asRecord(record), (key) => marked.has(key));
    const key = identityKey(item);
    if (key) merged.set(key, { ...item, read: item.read || merged.get(key)?.read === true });
  }
  return [...merged.values()]
    .sort((a, b) => serverTime(b.date) - serverTime(a.date) || toNumericId(b.id) - toNumericId(a.id))
    .slice(0, MAX_ITEMS);
}
