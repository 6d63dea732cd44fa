import { leavesOutcomeOpen, type ReplyEnvelope } from "../../../../services/replies";
import { fieldShape, type OzmoCustomField } from "../catalog/catalog";
import { ozmoFieldError, ozmoInputKind, readQuantity, type TypedFields } from "./inputs";
import { safeOzmoUserMessage } from "./messages";
import { orderIdentity } from "./orderIdentity";
import { isAboutOrder, payOutcome } from "./outcome";
import { isExpired, readOzmoQuote } from "./quote";

const field = (label_ar: string, is_required = false) =>
  fieldShape({ key: "toString", label_ar, is_required })!;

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

test("a field is tested by what its words ask for", () => {
  expect(
    ["بريد العميل", "WhatsApp", "Email or phone", "الاسم"].map((label) => ozmoInputKind(field(label))),
  ).toEqual(["email", "phone", "text", "text"]);
  const errorOf = (label: string, typed?: string, isRequired?: boolean) =>
    ozmoFieldError([field(label, isRequired)], typed === undefined ? {} : ({ toString: typed } as never));
  expect(errorOf("الاسم", undefined, true)).toBe("أكمل بيانات الخدمة المطلوبة.");
  expect(errorOf("الاسم", "  ", true)).toBe("أكمل بيانات الخدمة المطلوبة.");
  expect(errorOf("الاسم", "x".repeat(2001))).toBe("البيانات المدخلة طويلة جدًا.");
  expect(errorOf("بريد", "")).toBe("");
  expect(errorOf("بريد", " ali@example.com ")).toBe("");
  expect(errorOf("بريد", "ali@example")).toBe("أدخل بريدًا إلكترونيًا صحيحًا.");
  expect(errorOf("بريد أو هاتف", "ali")).toBe("");
});

test("a second order is the same for the same customer, however his data are typed", () => {
  const customField = (key: string, label_ar: string, is_required = true) =>
    fieldShape({ key, label_ar, is_required })!;
  const identify = (customFields: OzmoCustomField[], typed: TypedFields, quantity = "1", category = "c") => {
    const product = {
      id: "p",
      name: "p",
      descriptionAr: "",
      category: { id: category, name: category, artworkUrl: "" },
      customFields,
    };
    return orderIdentity(product, quantity, typed);
  };

  const invitation = [customField("mail", "البريد"), customField("name", "اسم الحساب")];
  const first = identify(invitation, { mail: "Ali@Example.com", name: "علي" });
  expect(identify(invitation, { mail: " ali@example.com", name: "علي صالح" }, "1.0", "d")).toEqual(first);
  expect(identify(invitation, { mail: "omar@example.com", name: "علي" })).not.toEqual(first);
  expect(identify(invitation, { mail: "ali@example.com", name: "علي" }, "2")).not.toEqual(first);

  const course = [
    customField("phone", "رقم الهاتف"),
    customField("id", "الحساب"),
    customField("pass", "كلمة مرور الحساب"),
    customField("x", "x", false),
  ];
  const second = identify(course, { phone: "+967 771 234 567", id: "Ali-1", pass: "a", x: "1" });
  expect(identify(course, { phone: "771234567", id: "ali ١", pass: "b" })).toEqual(second);
  expect(identify(course, { phone: "771234567", id: "ali 2" })).not.toEqual(second);
});

test("buyers read no text that was not meant for them", () => {
  expect(safeOzmoUserMessage({ error: "Provider key invalid" })).toBe("الخدمة غير متاحة حاليًا.");
  expect(safeOzmoUserMessage({ error: " الكمية غير صالحة. " }, "x")).toBe("الكمية غير صالحة.");
  expect(safeOzmoUserMessage({ error: "x", errorCode: "user_wallet_insufficient" })).toBe("رصيدك غير كافٍ.");
});

test("only a price above zero can be confirmed, and only in its time", () => {
  const quote = { quoteId: "q", finalAmountYER: 500, expiresAt: 1000 };
  const read = (change: object, now = 0) =>
    readOzmoQuote({ success: true, quote: { ...quote, ...change } }, now);
  expect(read({})).toEqual(quote);
  for (const change of [{ finalAmountYER: 0 }, { finalAmountYER: undefined }, { quoteId: "" }]) {
    expect(read(change)).toBeNull();
  }
  expect([999, 1000].map((now) => isExpired(quote, now))).toEqual([false, true]);

  const onlyServerCanTell = [read({}, 1_201_000), read({ expiresAt: null }), read({ expiresAt: "soon" })];
  expect(onlyServerCanTell.map((held) => held && isExpired(held, 2_000_000))).toEqual([false, false, false]);
});

test.each<[string, ReplyEnvelope]>([
  ["done", { success: true }],
  ["refunded", { success: false, refunded: true, pending: true }],
  ["refunded", { success: false, order: { status: "refunded" }, httpStatus: 500 }],
  ["pending", { success: false, RC: 2 }],
  ["rejected", { success: false, httpStatus: 400, status: "failed" }],
  ["rejected", { success: false, status: 409, errorCode: "ozmostore_out_of_stock" }],
  ["rejected", { success: false, status: 409, error: "انتهت صلاحية السعر. اطلب سعرًا جديدًا." }],
  ["uncertain", { success: false, status: 409, error: "الطلب قيد المتابعة." }],
  ["uncertain", { success: false, status: 429 }],
  ["uncertain", { success: false, status: 401, error: "انتهت جلسة الحساب." }],
  ["uncertain", { success: false, status: 502 }],
  ["uncertain", { success: false, network_error: true }],
  ["uncertain", { success: false, status: 200 }],
])("%s: %j", (outcome, reply) => {
  // As a paid attempt marks its answer.
  const outcomeUnknown = !isAboutOrder(reply) && leavesOutcomeOpen(reply);
  expect(payOutcome({ ...reply, outcomeUnknown })).toBe(outcome);
});
