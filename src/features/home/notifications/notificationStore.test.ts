/*
 * Runs the notification store against the sandbox server and the phone's storage. A spy on the API
 * records each request, and some tests replace single answers with it to break off a sync or to
 * change things while one is running. Every test signs in first, which gives it a store of its
 * own. Restarts are simulated by dropping the store from memory, so what a reopened store shows
 * must come from storage, from events or from a new sync.
 */
import { waitFor } from "@testing-library/react";
import { NOTIFICATION_OPENED, NOTIFICATION_RECEIVED } from "../../../frame/notificationEvent";
import { appEvents } from "../../../lib/appEvents";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { sandboxControl, signInToSandbox } from "../../../services/testing/sandbox";
import { getNotificationStore } from "./notificationStore";

/**
 * Without a replacement the spy passes calls on to the real function. The `Once` variants used
 * below replace one call each.
 */
const request = jest.spyOn(API, "workerRequest");
const bodies = () => request.mock.calls.map(([, body]) => body as { after_id: number; limit: number });

/** Signs in to a new account. Returns its store and ways to add notifications on the server. */
async function signIn() {
  const { phone, unique_id } = await signInToSandbox();
  const store = getNotificationStore(unique_id);
  // Forgets the requests made by the sign-in, so that the counts in the tests start at zero.
  request.mockClear();
  return {
    store,
    scope: unique_id,
    // With `push: false` the entries reach the store through a sync only.
    add: (count: number, title = "من الخادم") =>
      sandboxControl("notify", { phone, title, count, push: false }),
    titles: () => store.snapshot().items.map(({ title }) => title),
    unread: () => store.snapshot().items.filter(({ read }) => !read).length,
  };
}

/** Simulates a restart of the app: only what was stored is left. */
function reopen(scope: string) {
  // Only one store is kept at a time. Asking for another scope replaces it, so the next call has
  // to build a new one with an empty list.
  getNotificationStore("another scope");
  return getNotificationStore(scope);
}

/**
 * Reaches only stores that are listening at that moment.
 */
const push = (fields: object) => appEvents.emit(NOTIFICATION_RECEIVED, fields);

test("the first sync loads one page, later ones all newer entries", async () => {
  const { store, add, titles, unread } = await signIn();
  await add(52);
  await store.fetchServerNotifications();
  expect(bodies()).toMatchObject([{ after_id: 0, limit: 50 }]);
  expect(titles()).toHaveLength(50);

  // The sync a moment ago makes this one not due, so the number of requests stays at one.
  await store.fetchServerNotifications();
  expect(request).toHaveBeenCalledTimes(1);

  await add(70, "لاحق");
  await store.fetchServerNotifications(true);
  // 70 newer entries take four pages of 20, the last holding 10. Together with the first 50 that
  // makes 120, which the list cuts to 100, all of them unread.
  expect(bodies().map(({ limit }) => limit)).toEqual([50, 20, 20, 20, 20]);
  expect(titles().filter((title) => title === "لاحق")).toHaveLength(70);
  expect(unread()).toBe(100);
  expect(store.snapshot()).toMatchObject({ isSyncing: false, lastSync: "تم التحديث الآن" });
});

test("if more notifications are waiting than the list keeps, the newest ones come without those before them", async () => {
  const { store, add, titles } = await signIn();
  // Gives the store a last id. Without one, the next sync would load just the newest page and
  // never reach the limit tested here.
  await add(1);
  await store.fetchServerNotifications();
  await add(1550, "قديم");
  await add(50, "جديد");
  request.mockClear();
  await store.fetchServerNotifications(true);
  // Five pages of 20 reach the list's limit of 100, so the sixth request asks for the 50 newest
  // instead of going on page by page.
  expect(bodies().map(({ limit }) => limit)).toEqual([20, 20, 20, 20, 20, 50]);
  expect(titles().filter((title) => title === "جديد")).toHaveLength(50);

  request.mockClear();
  await add(1);
  await store.fetchServerNotifications(true);
  // The jump also moved the last id to the newest entry, so the skipped ones aren't requested
  // later.
  expect(bodies()).toMatchObject([{ limit: 20 }]);
});

test("a sync that breaks off is due again at once, and continues with the next page", async () => {
  const { store, add, titles } = await signIn();
  await add(1);
  await store.fetchServerNotifications();
  await add(30, "لاحق");
  const answer = request.getMockImplementation()!;
  // The real answer has to be queued first, or the failure would hit the first page instead of the
  // second.
  request.mockImplementationOnce(answer).mockResolvedValueOnce({ success: false, network_error: true });
  await store.fetchServerNotifications(true);
  // One entry from the first sync and the 20 of the page that arrived.
  expect(titles()).toHaveLength(21);

  request.mockClear();
  // Not forced: the first page was stored with sync time 0 because more were waiting, which makes
  // this sync due. It asks for entries after that page and gets the remaining 10.
  await store.fetchServerNotifications();
  expect(request).toHaveBeenCalledTimes(1);
  expect(titles()).toHaveLength(31);
});

test("a push doesn't hide earlier notifications that came while the app was closed", async () => {
  const { store, scope, add, titles } = await signIn();
  await add(1, "أول");
  await store.fetchServerNotifications();
  await add(3, "فائت");

  const reopened = reopen(scope);
  const stop = reopened.listen();
  // The id is far above those on the server. If a push moved the last synced id, the three missed
  // entries would never be requested.
  push({ id: "999999", notificationId: "999999", title: "مدفوع" });
  await waitFor(() => expect(reopened.snapshot().items).toHaveLength(2));
  await reopened.fetchServerNotifications(true);
  stop();
  expect(
    reopened
      .snapshot()
      .items.map(({ title }) => title)
      .sort(),
  ).toEqual(["أول", "فائت", "فائت", "فائت", "مدفوع"].sort());
  // The store from before the restart wasn't listening and keeps its own list in memory.
  expect(titles()).toEqual(["أول"]);
});

test("a notification tapped in Android's shade is added to the list, but doesn't replace a fuller entry", async () => {
  const { store, scope, add } = await signIn();
  await add(1, "معروف");
  await store.fetchServerNotifications();
  const known = store.snapshot().items[0];
  await store.markAsRead(known?.notificationId ?? "");

  const reopened = reopen(scope);
  const stop = reopened.listen();
  const date = "2026-07-01T10:00:00.000Z";
  appEvents.emit(NOTIFICATION_OPENED, { id: "9", notificationId: "9", title: "من الهاتف", date });
  // Has the same key as the known entry but an empty body, so it must change neither the title nor
  // the read mark.
  appEvents.emit(NOTIFICATION_OPENED, { ...known, title: "", body: "" });
  await waitFor(() => expect(reopened.snapshot().items).toHaveLength(2));
  expect(reopened.snapshot().items).toMatchObject([
    { title: "معروف", read: true },
    { title: "من الهاتف", date, read: false },
  ]);

  // Replacing the entry takes both a different body and a later date; this has the two.
  const later = { body: "اكتملت العملية", date: new Date(Date.now() + 60_000).toISOString() };
  appEvents.emit(NOTIFICATION_OPENED, { ...known, ...later });
  await waitFor(() => expect(reopened.snapshot().items).toMatchObject([later, { date }]));
  stop();
});

test("read marks and pushes during a sync are kept, also after a restart", async () => {
  const { store, scope, add } = await signIn();
  await add(2);
  await store.fetchServerNotifications();
  const stop = store.listen();

  // The mark and the push happen while the request is under way, and the answer still calls the
  // entry unread. The sync must merge into the list as it is when the page arrives, not as it was
  // at the start.
  request.mockImplementationOnce(async () => {
    const { items } = store.snapshot();
    await store.markAsRead(items[0]?.notificationId ?? "");
    push({ id: "op", operationUid: "op-7", title: "أثناء المزامنة" });
    return { success: true, RC: 1, notifications: [{ ...items[0], read: false }], has_more: false };
  });
  await store.fetchServerNotifications(true);
  stop();

  const reopened = reopen(scope);
  // Starts the store and at once ends its foreground listener. The last sync is recent, so the
  // three entries come from storage.
  reopened.start()();
  await waitFor(() => expect(reopened.snapshot().items).toHaveLength(3));
  expect(reopened.snapshot().items.filter(({ read }) => read)).toHaveLength(1);
});

test("an unreadable list counts as empty, and a failed sync is repeated", async () => {
  const { store, scope, add } = await signIn();
  await add(2);
  await store.fetchServerNotifications();
  // The last id is still stored at this point. Reading the broken list deletes it, otherwise the
  // sync would ask only for entries after the two that were lost.
  await storage.setItem(`@sarvo_notifications_cache_${scope}`, "[{broken");
  await storage.removeItem(`@sarvo_notifs_last_sync_${scope}`);

  const reopened = reopen(scope);
  // The failure stores no sync time, so the second call is due without being forced.
  request.mockResolvedValueOnce({ success: false, network_error: true });
  await reopened.fetchServerNotifications();
  expect(reopened.snapshot()).toMatchObject({ items: [], isSyncing: false, lastSync: "" });
  await reopened.fetchServerNotifications();
  expect(reopened.snapshot().items).toHaveLength(2);
});

test("a page that arrives after another user has signed in changes nothing", async () => {
  const { store, scope } = await signIn();
  // The owner changes before the page is returned. The store checks the owner after each reply,
  // before it merges or saves, so the page reaches neither the list nor the storage of the first
  // user.
  request.mockImplementationOnce(async () => {
    await signInToSandbox();
    return { success: true, RC: 1, notifications: [{ id: 5, title: "لغيره" }], has_more: false };
  });
  await store.fetchServerNotifications(true);
  expect(store.snapshot().items).toEqual([]);
  expect(await storage.getItem(`@sarvo_notifications_cache_${scope}`)).toBeNull();
});
