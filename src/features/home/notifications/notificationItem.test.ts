/*
 * Checks how records from the server, from pushes and from storage become one sorted list, and how
 * times are worded. Everything goes in as plain records and fixed clocks, so nothing here needs a
 * network, storage or a signed-in user.
 */
import { plain } from "../../../lib/testing/plain";
import { mergeNotificationLists } from "./notificationItem";
import { formatDate, lastSyncText } from "./notificationTimes";

/**
 * Takes one digit only: 10 would give the invalid day "010".
 */
const day = (number: number) => `2026-01-0${number}T10:00:00Z`;

test("a notification that was pushed and then synced is one entry, and stays read", () => {
  const pushed = { id: "op-1", operationUid: "op-1", title: "وصلت", date: day(1), read: true };
  // Both records get the key "op-1", from different fields. The synced one is merged last, so its
  // fields win, and only the read mark is carried over.
  const synced = { id: 77, canonical_operation_uid: "op-1", title: "تمت", created_at: day(2), read: false };
  expect(mergeNotificationLists([synced], [pushed], [])).toMatchObject([
    { id: 77, title: "تمت", read: true },
  ]);
});

// Stored keys are compared as text, so the number 42 matches the id "42".
test.each([
  ["the number of an entry", { id: "42" }, [42]],
  ["a long number that names an operation", { id: 77, operation_uid: "5123456789" }, [5123456789]],
  ["a text", { id: 77, notification_id: "notice-1" }, ["notice-1"]],
])("a stored read mark is found: %s", (_case, record, readKeys) => {
  expect(mergeNotificationLists([record], [], readKeys)).toMatchObject([{ read: true }]);
  expect(mergeNotificationLists([record], [], ["other"])).toMatchObject([{ read: false }]);
});

test("the list holds the 100 newest entries, sorted by time and then by id", () => {
  // Entry 0 gets no identity key, because `id || ""` treats 0 as absent, and is skipped. That
  // leaves 101 entries for 100 places.
  const list = Array.from({ length: 101 }, (_, id) => ({ id, created_at: id === 50 ? day(2) : day(1) }));
  const ids = mergeNotificationLists(list, [{ id: "text", date: day(1) }], []).map(({ id }) => id);
  expect(ids.slice(0, 3)).toEqual([50, 100, 99]);
  expect(ids).toHaveLength(100);
  expect(ids).not.toContain(0);
});

test("a time in epoch ms is read like one in text form", () => {
  const newest = { id: 1, created_at: Date.parse(day(3)) };
  const [first] = mergeNotificationLists([newest], [{ id: 2, date: day(2) }], []);
  expect(first?.id).toBe(1);
  expect(formatDate(first?.date)).toBe(formatDate(day(3)));
});

test.each([
  [" 7123456789 ", "7123456789"],
  ["712345678", ""],
  ["71234567890", ""],
])("the reference %j is shown as %j", (public_reference, shown) => {
  expect(mergeNotificationLists([{ id: 1, public_reference }], [], [])[0]?.publicReference).toBe(shown);
});

test("times are written by Yemen's day and clock", () => {
  // Yemen is three hours ahead of UTC, so 21:05 UTC on the 8th is 00:05 on the 9th, written as
  // 12:05 AM.
  const evening = new Date("2026-01-10T20:00+03:00");
  // Takes a single argument, so that `map` below can't pass its index as `now`.
  const shownDate = (value: unknown) => plain(formatDate(value, evening));
  expect(shownDate("2026-01-10T15:05+03:00")).toBe("اليوم 03:05 PM");
  expect(shownDate("2026-01-08T21:05:00Z")).toBe("09/01/2026 12:05 AM");
  expect(["", "غدًا"].map(shownDate)).toEqual(["", "غدًا"]);
});

// Negative minutes occur if the phone's clock was set back. Hours are the largest unit, so 49
// hours don't become days.
test.each([
  [-5, "تم التحديث الآن"],
  [59, "آخر تحديث قبل 59 دقيقة"],
  [60, "آخر تحديث قبل 1 ساعة"],
  [49 * 60, "آخر تحديث قبل 49 ساعة"],
])("%i minutes after a sync: %s", (minutes, said) => {
  expect(lastSyncText(0, minutes * 60_000)).toBe(said);
});
