/*
 * Checks which uploads and orders the library lists, in what order, and how it names and
 * summarises them. The helpers pass small server-like items through `getHistoryItems`, so the
 * tested functions get orders in the form they have in the app.
 */
import { noteServerDate } from "../../../services/serverClock";
import { getHistoryItems, type MusicOrder } from "../replies/musicOrders";
import { withNames } from "../songTitle";
import { listedOrders, orderSummary } from "./libraryOrders";
import { originalMusicUploads } from "./originalMusicUploads";

const NOW = Date.parse("2027-01-01T08:00:00Z");
/**
 * The status comes before the spread, so an item can replace "completed" with its own.
 */
const orders = (...items: object[]): MusicOrder[] =>
  getHistoryItems({ items: items.map((item) => ({ status: "completed", ...item })) });

/**
 * The order's id differs from the recording's, so a returned key shows which of the two was used.
 * `more` extends the recording, not the order.
 */
const upload = (id: string, more: object = {}) => ({
  orderId: `order of ${id}`,
  canReuseOriginalUpload: true,
  originalUpload: { id, url: "https://a/b", ...more },
});
/**
 * Passing `NOW` keeps the server clock out of these checks.
 */
const uploadsOf = (...items: object[]) => originalMusicUploads(orders(...items), NOW).map(({ key }) => key);

// Both orders of "a" share one key, while an order without a link falls back to its own id. An
// expiry equal to `NOW` has already ended; one that is 1 ms later still counts.
test("a recording that was used for two orders is listed once, as long as it can be used", () => {
  const again = { ...upload("a"), orderId: "another" };
  const withoutLink = { orderId: "no link", canReuseOriginalUpload: true };
  expect(uploadsOf(upload("a"), again, withoutLink, { orderId: "x" })).toEqual(["a", "no link"]);
  const ended = upload("b", { expiresAt: new Date(NOW).toISOString() });
  const lasting = upload("c", { expiresAt: new Date(NOW + 1).toISOString() });
  expect(uploadsOf(ended, lasting, { ...upload("d"), mediaExpired: true })).toEqual(["c"]);
  expect(uploadsOf(...Array.from({ length: 50 }, (_, index) => upload(`${index}`)))).toHaveLength(50);

  // The phone's clock is ahead.
  noteServerDate(new Date(NOW - 60_000).toISOString());
  // Without a second argument the server clock decides. It is a minute behind `NOW`, so the same
  // recording hasn't ended yet.
  expect(originalMusicUploads(orders(ended))).toHaveLength(1);
});

test("a refused recording isn't listed, even if earlier orders have used it", () => {
  const refusal = { orderId: "r", failureCode: "413", status: "failed" };
  // A refusal can name the recording or the order that it came from. Either way the earlier order
  // drops out.
  expect(uploadsOf(upload("a"), upload("b"), { ...refusal, rejectedOriginalUploadId: "a" })).toEqual(["b"]);
  expect(uploadsOf(upload("a"), upload("b"), { ...refusal, rejectedSourceOrderId: "order of b" })).toEqual([
    "a",
  ]);
  // A refused order also excludes itself, without naming anything.
  expect(uploadsOf({ ...upload("a"), failureCode: "413" })).toEqual([]);
});

test("the newest order is listed first, even if the server doesn't list it yet", () => {
  const history = orders(
    { orderId: "a" },
    { orderId: "timing", operation: "lyrics_timing" },
    { orderId: "b" },
  );
  const placed = { focusedTitle: "يا طير", focusedStartedAt: NOW };
  const listed = (focusedOrderId: string) =>
    listedOrders(history, { ...placed, focusedOrderId }).map(({ orderId }) => orderId);
  // An empty id means that there is no new order, so nothing is added or moved.
  expect(listed("")).toEqual(["a", "b"]);
  expect(listed("b")).toEqual(["b", "a"]);
  expect(listed("new")).toEqual(["new", "a", "b"]);
  // The history has this order, so no placeholder is made for it, and the filter for timed lyrics
  // still removes it.
  expect(listed("timing")).toEqual(["a", "b"]);
  const [order] = listedOrders([], { ...placed, focusedOrderId: "new" });
  expect(order).toMatchObject({ title: "يا طير", status: "pending", createdAt: NOW, tracks: [] });
});

test.each([
  [
    { operation: "generate", tracks: [{ url: "https://a/1" }, { url: "https://a/2" }] },
    "تأليف · جاهز · 2 مسار",
  ],
  [{ operation: "wav", mediaExpired: true }, "تحويل WAV · انتهى توفر الملف"],
  [{ status: "refunded" }, "كوفر · فشلت العملية"],
  [{ status: "processing" }, "جاري التوليد"],
  [
    { operation: "extend", status: "processing", createdAt: "2027-01-02T00:36:00Z" },
    "تمديد · جاري التوليد · \u206602/01,\u00a003:36\u2069",
  ],
])("the order %j reads %s", (order, summary) => {
  // A pending order without an operation shows no kind, although a finished one reads as a cover.
  expect(orders(order).map(orderSummary)).toEqual([summary]);
});

test("an order without a title, and its tracks, get the name of the recording", () => {
  const tracks = [
    { url: "https://a/1", title: "كوفر أغنية" },
    { url: "https://a/2", title: "كوفر أغنية (2)" },
  ];
  const history = orders(
    { orderId: "w", operation: "wav", sourceOrderId: "a", tracks },
    { orderId: "b", title: "كوفر أغنية AI", sourceOrderId: "a" },
    { orderId: "a", title: "كوفر أغنية", originalUploadName: "يا طير.mp3", tracks },
    { orderId: "c", title: "كوفر أغنية ليلة", originalUploadName: "يا طير.mp3" },
    { orderId: "d" },
  );
  // "w" and "b" get their name through `sourceOrderId`. "c" keeps its title, which is more than
  // the generic one, and "d" has no recording to be named after. The second track keeps its "(2)".
  const names = withNames(history).map((order) => [order.title, ...order.tracks.map(({ title }) => title)]);
  expect(names).toEqual([
    ["يا طير", "يا طير", "يا طير (2)"],
    ["يا طير"],
    ["يا طير", "يا طير", "يا طير (2)"],
    ["كوفر أغنية ليلة"],
    ["كوفر أغنية"],
  ]);
});
