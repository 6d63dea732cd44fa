/*
 * Checks the readers of picture replies on plain objects, without network or store. Some cases
 * wrap the fields in data and others leave them at the top, as both shapes must be read alike.
 */
import {
  extractOrderInfo,
  extractResultImages,
  isAiImageOperationPending,
  readAiImageQuote,
  sanitizeProviderText,
} from "./imageReplies";

// The right value is null where the whole quote is rejected. An empty string must not pass as a
// free order, although Number("") is 0.
test.each([
  [0, 0],
  ["120.5", 120.5],
  [null, null],
  ["", null],
  ["مجاني", null],
  [-5, null],
])("a price of %j can be confirmed as %j", (price, confirmed) => {
  const quote = readAiImageQuote({ data: { quoteToken: "t", price, expiresAt: 9 } });
  expect(quote?.price ?? null).toBe(confirmed);
});

test("a quote needs its token and a numeric expiry time", () => {
  expect(readAiImageQuote({ price: 1, expiresAt: 9 })).toBeNull();
  // The expiry must be a number already, whereas a price may be numeric text.
  expect(readAiImageQuote({ quoteToken: "t", price: 1, expiresAt: "99999999999999" })).toBeNull();
});

test("result pictures are found in every field, and the first list ends the search", () => {
  // The second entry has no link and is dropped, but the third still gets img_2, since ids are
  // given before the filter runs.
  const list = ["https://a/1", { title: "none" }, { imageURL: "https://a/3", width: 5 }, { id: 7, url: "u" }];
  expect(extractResultImages({ result: { outputs: list } })).toEqual([
    { id: "img_0", url: "https://a/1" },
    { id: "img_2", url: "https://a/3", width: 5 },
    { id: "7", url: "u" },
  ]);
  // An empty list still ends the search, so the url beside it is ignored.
  expect(extractResultImages({ data: { images: [], url: "https://a/1" } })).toEqual([]);
  expect(extractResultImages({ downloadUrl: "https://a/1" })).toEqual([{ id: "img_0", url: "https://a/1" }]);
});

// The last case shows that a picture outweighs the status: the order is over although it says
// processing.
test.each([
  [{ images: [] }, true],
  [{ images: [], status: "processing" }, true],
  [{ images: [], state: " Completed " }, false],
  [{ status: "refunded" }, false],
  [{ status: "processing", images: ["https://a/1"] }, false],
])("%j is pending: %s", (data, pending) => {
  expect(isAiImageOperationPending({ data })).toBe(pending);
});

test("an order's ids can be numbers and can be nested", () => {
  expect(extractOrderInfo({ order_id: 123, result: "x" })).toEqual({ orderId: "123", taskId: "" });
  expect(extractOrderInfo({ data: { data: { orderId: "a" }, taskUUID: "b" } })).toEqual({
    orderId: "a",
    taskId: "b",
  });
});

test("provider names and English texts are replaced", () => {
  const fallback = "تعذر تنفيذ الطلب. حاول لاحقًا.";
  expect(sanitizeProviderText(" رصيدك غير كافٍ. ")).toBe("رصيدك غير كافٍ.");
  expect(sanitizeProviderText("خطأ: BEARER غير صالح")).toBe(fallback);
  // This holds none of the listed provider words, so isForUser has to reject it.
  expect(sanitizeProviderText("Network request failed")).toBe(fallback);
  expect(sanitizeProviderText(undefined, "آخر")).toBe("آخر");
});
