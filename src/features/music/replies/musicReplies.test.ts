/*
 * Fixes how loosely shaped server replies become the studio's own records. The same value can come
 * under several names, in the reply's data or beside it, and as a number or a text. The cases pin
 * which place wins, which default fills a gap and when an entry is dropped, so a changed order of
 * field names in the readers shows up here.
 */
import { getHistoryItems, normalizeTaskStatus } from "./musicOrders";
import { getResults } from "./musicTracks";
import { getQuoteInfo, getTaskInfo, getUploadSlot, normalizeAsset } from "./readReply";

// A `paymentAmount` of 0 counts as present and beats the price of 500. The currency is read only
// from the data, so "MPT" beside it leaves "YER". `walletAmount` goes before `price`, and a price
// that isn't a number becomes 0.
test.each([
  [{ data: { quoteId: " q ", paymentAmount: 0, price: 500 } }, { quoteId: "q", price: 0, currency: "YER" }],
  [
    { currency: "MPT", quote_id: 7, price: "500", data: {} },
    { quoteId: "7", price: 500, currency: "YER" },
  ],
  [{ result: { currency: "MPT", walletAmount: 30, price: 9, expires_at: 5 } }, { price: 30, expiresAt: 5 }],
  [{ price: "مجاني" }, { quoteId: "", price: 0, expiresAt: null }],
])("the quote in %j", (reply, quote) => {
  expect(getQuoteInfo(reply)).toMatchObject({ ...quote });
});

// An `id` counts as the task's only inside the data. Beside the data it is ignored, so "u" is
// found and "x" isn't.
test("the task id can be the `id` of the reply's data", () => {
  const reply = { id: "outer", order_id: 5, data: { id: "t", state: " Queued " } };
  expect(getTaskInfo(reply)).toEqual({ taskId: "t", orderId: "5", status: "queued" });
  expect(getTaskInfo({ task_id: "u", id: "x", data: {} }).taskId).toBe("u");
});

test.each([
  [" Success ", "completed"],
  ["queued", "pending"],
  [undefined, "pending"],
  ["refunded", "failed"],
  ["SENSITIVE_WORD_ERROR", "failed"],
])("the status %j is %s", (word, status) => {
  expect(normalizeTaskStatus(word)).toBe(status);
});

// Tracks without an address are removed after the numbering. The second address therefore keeps
// index 1, which gives the id "cover_1" and the title number 2. A null `tracks` is no list, so the
// search goes on to `audioUrls`.
test("tracks are numbered by their place in the list, even after one without an address", () => {
  const [track] = getResults({ data: { tracks: null, audioUrls: ["", "https://a/1"], results: undefined } });
  expect(track).toEqual({ id: "cover_1", url: "https://a/1", title: "النتيجة 2" });

  // Permissions need a real `true`, so 1 is refused, but `canCreateVideo` is on unless it is
  // `false`. "WAV" in capitals isn't recognised, and a duration of 0 means unknown.
  const [full, ...others] = getResults({
    results: [{ audioId: 4, streamUrl: "s", canCover: 1, canExtend: true, format: "WAV", duration: "0" }, {}],
  });
  expect(others).toEqual([]);
  expect(full).toMatchObject({ id: "4", url: "s", downloadUrl: "s", title: "النتيجة 1", duration: null });
  expect(full).toMatchObject({ canCover: false, canExtend: true, canCreateVideo: true, format: "mp3" });
});

// An empty list is still a list: the address beside it isn't read, and the result is empty.
test("a reply without a list has one track or none", () => {
  const only = { id: "cover_0", url: "u", downloadUrl: "u", title: "النتيجة", duration: 9.5 };
  expect(getResults({ data: { audio_url: "u", duration: "9.5" } })).toEqual([only]);
  expect(getResults({ data: { tracks: [], url: "u" } })).toEqual([]);
  expect(getResults(null)).toEqual([]);
});

// Unknown operations count as covers. "constructor" is among them because every plain object
// inherits a property of that name, which a lookup by key could find.
test.each([
  [{ operation: "generate", title: "كوفر أغنية" }, "generate", "تأليف أغنية"],
  [{ operation: "cover", title: "كوفر أغنية AI" }, "cover", "كوفر أغنية AI"],
  [{ operation: "remix" }, "cover", "كوفر أغنية"],
  [{ operation: "constructor", title: "كوفر الأغنية" }, "cover", "كوفر أغنية"],
  [{ operation: "wav", title: " ليلة " }, "wav", "ليلة"],
  [{ operation: "extend", title: " " }, "extend", "تمديد أغنية"],
])("the order %j is a %s with the title %s", (entry, operation, title) => {
  expect(getHistoryItems({ items: [entry] })[0]).toMatchObject({ operation, title });
});

// Order 50 in the last place shows that the first fifty are kept, in the order sent.
test("the history has at most fifty orders, and missing fields get defaults", () => {
  const items = Array.from({ length: 60 }, (_, index) => ({ orderId: index + 1, wordsCount: -1 }));
  const orders = getHistoryItems({ data: { items } });
  expect(orders).toHaveLength(50);
  expect(orders[49]).toMatchObject({
    orderId: "50",
    wordsCount: 0,
    currency: "YER",
    tracks: [],
    createdAt: null,
  });
  expect(getHistoryItems({ data: { items: "none" } })).toEqual([]);
});

// The permission must be exactly `true`, and an upload without a `url` text is useless for
// playing, so both other cases give null.
test("an earlier upload can only be used again if the server allows it and sends its address", () => {
  const upload = (order: object) => getHistoryItems({ items: [order] })[0]?.originalUpload;
  const originalUpload = { id: 3, url: " https://a ", name: null };
  expect(upload({ canReuseOriginalUpload: true, originalUpload })).toMatchObject({
    id: "3",
    url: "https://a",
  });
  expect(upload({ canReuseOriginalUpload: 1, originalUpload })).toBeNull();
  expect(upload({ canReuseOriginalUpload: true, originalUpload: { id: 3 } })).toBeNull();
});

// `toBe` demands the very object that was sent. The lists are searched before the single `upload`,
// otherwise the empty record would win.
test("the address for an upload is found wherever the reply has it", () => {
  const slot = { putUrl: "https://a" };
  expect(getUploadSlot({ data: { uploads: [] }, uploads: [slot], upload: {} })).toBe(slot);
  expect(getUploadSlot({ data: { upload: slot } })).toBe(slot);
  expect(getUploadSlot({ uploads: "none" })).toBeNull();
});

// The default name contains the current time, so only its pattern can be compared. A `uri` of
// spaces counts as nothing picked.
test("a picked file is read with defaults for what is missing", () => {
  expect(normalizeAsset({ uri: "file:///a", name: "", fileSize: "5" })).toEqual({
    uri: "file:///a",
    fileName: expect.stringMatching(/^cover_audio_\d+\.mp3$/),
    mimeType: "audio/mpeg",
    fileSize: 5,
  });
  expect(normalizeAsset({ uri: " " })).toBeNull();
  expect(normalizeAsset(null)).toBeNull();
});
