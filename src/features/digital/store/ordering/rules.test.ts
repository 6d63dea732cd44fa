/*
 * Pins down the rules an order passes through, from the typed quantity and fields through the
 * price and its expiry to the state read from the reply to the payment. The functions are called
 * directly with small literals, without a store or a request. Only the clock is altered, in the
 * test about a phone that runs ahead.
 */
import type { ReplyEnvelope } from "../../../../services/replies";
import { noteServerDate } from "../../../../services/serverClock";
import { fieldShape } from "../catalog/catalog";
import { cleanFields, customerIn, ozmoFieldError, ozmoInputKind, readQuantity } from "./inputs";
import { safeOzmoUserMessage } from "./messages";
import { storeOrderState } from "./outcome";
import { isExpired, readOzmoQuote } from "./quote";

/**
 * The key is also the name of a method that every plain object inherits. A lookup without ownValue
 * would find that method in `{}` and take an untyped field for a filled one.
 */
const field = (label_ar: string, is_required = false) =>
  fieldShape({ key: "toString", label_ar, is_required })!;

// "1.5" passes the pattern but is no whole number. Number would read "0x5" as 5, so the pattern
// has to refuse it, and `\d` doesn't match Arabic digits.
test.each([
  ["1", 1],
  [" 7 ", 7],
  ["20", 20],
  ["", null],
  ["0", null],
  ["21", null],
  ["1.5", null],
  ["0x5", null],
  ["٥", null],
])("the quantity %j is %j", (typed, quantity) => expect(readQuantity(typed)).toBe(quantity));

test("the label of a field decides its kind, and so its validation", () => {
  // "Email or phone" matches both word lists and the last label neither. Both cases give "text",
  // as the kind is only decided when exactly one list matches.
  expect(
    ["بريد العميل", "WhatsApp", "Email or phone", "الاسم"].map((label) => ozmoInputKind(field(label))),
  ).toEqual(["email", "phone", "text", "text"]);
  const errorOf = (label: string, typed?: string, isRequired?: boolean) =>
    ozmoFieldError([field(label, isRequired)], typed === undefined ? {} : ({ toString: typed } as never));
  expect(errorOf("الاسم", undefined, true)).toBe("أكمل بيانات الخدمة المطلوبة.");
  expect(errorOf("الاسم", "  ", true)).toBe("أكمل بيانات الخدمة المطلوبة.");
  expect(errorOf("الاسم", "x".repeat(2001))).toBe("البيانات المدخلة طويلة جدًا.");
  // An empty value doesn't match the address pattern either, so an optional e-mail field depends
  // on the check that something was typed.
  expect(errorOf("بريد", "")).toBe("");
  expect(errorOf("بريد", " ali@example.com ")).toBe("");
  expect(errorOf("بريد", "ali@example")).toBe("أدخل بريدًا إلكترونيًا صحيحًا.");
  // The label names both kinds, so the field is plain text and "ali" isn't checked as an address.
  expect(errorOf("بريد أو هاتف", "ali")).toBe("");
});

test("fields are sent as the user sees them, and the question about an order names the customer without a password", () => {
  // The helper gives each field the same key, so each one gets its own here.
  const fields = ["كلمة مرور الحساب", "اسم الحساب", "رقم الهاتف", "البريد"].map((label, position) => ({
    ...field(label, true),
    key: `f${position}`,
  }));
  const typed = {
    f0: " p\u200Ew ",
    f1: "\u200Fعلي صالح\u200F",
    f2: "+967 771 234 567",
    f3: "\u200Eali@ example.com",
  };
  const sent = cleanFields(fields, typed);
  expect(sent).toEqual({ f0: "pw", f1: "علي صالح", f2: "+967771234567", f3: "ali@example.com" });
  // Fields are dropped from the end, which removes the best name each time: first the e-mail
  // address, then the phone number, then the account name. With the password field alone, nobody
  // is named.
  expect([4, 3, 2, 1].map((count) => customerIn(fields.slice(0, count), sent))).toEqual([
    "ali@example.com",
    "+967771234567",
    "علي صالح",
    "",
  ]);
});

test("only texts that are meant for buyers are shown", () => {
  expect(safeOzmoUserMessage({ error: "Provider key invalid" })).toBe("الخدمة غير متاحة حاليًا.");
  expect(safeOzmoUserMessage({ error: " الكمية غير صالحة. " }, "x")).toBe("الكمية غير صالحة.");
  expect(safeOzmoUserMessage({ error: null, message: "الكمية غير صالحة." })).toBe("الكمية غير صالحة.");
  expect(safeOzmoUserMessage({ error: "x", errorCode: "user_wallet_insufficient" })).toBe("رصيدك غير كافٍ.");
});

test("only a price above zero can be confirmed, and only until it expires", () => {
  const quote = { quoteId: "q", finalAmountYER: 500, expiresAt: 1000 };
  // With `now` at 0 the expiry of 1000 lies ahead, whatever the real clock says.
  const read = (change: object, now = 0) =>
    readOzmoQuote({ success: true, quote: { ...quote, ...change } }, now);
  expect(read({})).toEqual(quote);
  for (const change of [{ finalAmountYER: 0 }, { finalAmountYER: undefined }, { quoteId: "" }]) {
    expect(read(change)).toBeNull();
  }
  expect([999, 1000].map((now) => isExpired(quote, now))).toEqual([false, true]);

  // The first quote ended at 1000 but is read at 1,201,000, and the other two have no usable time.
  // All get Infinity and so are still payable at 2,000,000. A quote that was rejected would give
  // null instead of false and fail the test.
  const onlyServerCanTell = [read({}, 1_201_000), read({ expiresAt: null }), read({ expiresAt: "soon" })];
  expect(onlyServerCanTell.map((held) => held && isExpired(held, 2_000_000))).toEqual([false, false, false]);
});

test("a price expires after the same time if the phone's clock is ahead", () => {
  // The server is 290 s behind the phone, so an expiry 10 s ahead of the phone's clock is about
  // 300 s away. After 60 s the price must still hold, although by the phone's clock it ended 50 s
  // ago.
  const now = Date.now();
  noteServerDate(new Date(now - 290_000).toUTCString());
  const quote = { quoteId: "q", finalAmountYER: 500, expiresAt: now + 10_000 };
  const held = readOzmoQuote({ success: true, quote });
  jest.spyOn(Date, "now").mockReturnValue(now + 60_000);
  expect(isExpired(held!)).toBe(false);
});

// The order of the checks matters: a refund outweighs `pending`, and a completed order outweighs
// `success: false`. Status 409 is refused with a known refusal, but stays open with a text that
// only says the order is being followed up.
test.each<[string, ReplyEnvelope]>([
  ["done", { success: true, order: { status: "processing" } }],
  ["done", { success: true, pending: true }],
  ["done", { success: false, undecided: true, order: { status: "completed" } }],
  ["refused", { success: false, refunded: true, pending: true }],
  ["refused", { success: false, order: { status: "refunded" }, httpStatus: 500 }],
  ["refused", { success: false, httpStatus: 400, status: "failed" }],
  ["refused", { success: false, status: 409, errorCode: "ozmostore_out_of_stock" }],
  ["refused", { success: false, status: 409, error: "انتهت صلاحية السعر. اطلب سعرًا جديدًا." }],
  ["refused", { success: false, status: 409, message: "الكمية غير صالحة." }],
  ["pending", { success: false, RC: 2 }],
  ["pending", { success: false, order: { status: "processing" } }],
  ["open", { success: false, status: 409, error: "الطلب قيد المتابعة." }],
  ["open", { success: false, status: 429 }],
  ["open", { success: false, status: 401, error: "انتهت جلسة الحساب." }],
  ["open", { success: false, status: 502 }],
  ["open", { success: false, network_error: true }],
  ["open", { success: false, status: 200 }],
])("%s: %j", (state, reply) => expect(storeOrderState(reply)).toBe(state));
