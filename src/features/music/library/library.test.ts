import { getHistoryItems, type MusicOrder } from "../replies/musicOrders";
import { listedOrders, orderSummary } from "./libraryOrders";
import { originalMusicUploads } from "./originalMusicUploads";

const NOW = Date.parse("2027-01-01T08:00:00Z");
const orders = (...items: object[]): MusicOrder[] =>
  getHistoryItems({ items: items.map((item) => ({ status: "completed", ...item })) });

const upload = (id: string, more: object = {}) => ({
  orderId: `order of ${id}`,
  canReuseOriginalUpload: true,
  originalUpload: { id, url: "https://a/b", ...more },
});
const uploadsOf = (...items: object[]) => originalMusicUploads(orders(...items), NOW).map(({ key }) => key);

test("a recording that two orders were made of is listed once, as long as it can be used", () => {
  const again = { ...upload("a"), orderId: "another" };
  const withoutLink = { orderId: "no link", canReuseOriginalUpload: true };
  expect(uploadsOf(upload("a"), again, withoutLink, { orderId: "x" })).toEqual(["a", "no link"]);
  const ended = upload("b", { expiresAt: new Date(NOW).toISOString() });
  const lasting = upload("c", { expiresAt: new Date(NOW + 1).toISOString() });
  expect(uploadsOf(ended, lasting, { ...upload("d"), mediaExpired: true })).toEqual(["c"]);
  expect(uploadsOf(...Array.from({ length: 50 }, (_, index) => upload(`${index}`)))).toHaveLength(50);
});

test("a refused recording is out for every order, earlier ones too", () => {
  const refusal = { orderId: "r", failureCode: "413", status: "failed" };
  expect(uploadsOf(upload("a"), upload("b"), { ...refusal, rejectedOriginalUploadId: "a" })).toEqual(["b"]);
  expect(uploadsOf(upload("a"), upload("b"), { ...refusal, rejectedSourceOrderId: "order of b" })).toEqual([
    "a",
  ]);
  expect(uploadsOf({ ...upload("a"), failureCode: "413" })).toEqual([]);
});

test("the order that was just placed stands first, also before the server lists it", () => {
  const history = orders(
    { orderId: "a" },
    { orderId: "timing", operation: "lyrics_timing" },
    { orderId: "b" },
  );
  const listed = (focusedOrderId: string) =>
    listedOrders(history, { focusedOrderId, focusedStartedAt: NOW }).map(({ orderId }) => orderId);
  expect(listed("")).toEqual(["a", "b"]);
  expect(listed("b")).toEqual(["b", "a"]);
  expect(listed("new")).toEqual(["new", "a", "b"]);
  expect(listed("timing")).toEqual(["a", "b"]);
  const [placed] = listedOrders([], { focusedOrderId: "new", focusedStartedAt: NOW });
  expect(placed).toMatchObject({ status: "pending", createdAt: NOW, tracks: [] });
});

test.each([
  [
    { operation: "generate", tracks: [{ url: "https://a/1" }, { url: "https://a/2" }] },
    "تأليف · جاهز · 2 مسار",
  ],
  [{ operation: "wav", mediaExpired: true }, "تحويل WAV · انتهى توفر الملف"],
  [{ status: "refunded" }, "كوفر · فشلت العملية"],
  [{ status: "processing" }, ""],
])("the order %j reads %s", (order, summary) => {
  expect(orders(order).map(orderSummary)).toEqual([summary]);
});
