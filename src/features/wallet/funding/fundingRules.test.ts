/*
 * Checks the funding rules that need no screen, storage or network: amounts, the stored record,
 * the server's replies, refusals and the outcome shown. Most cases start from one valid object and
 * change a field or two, so that a failure points to the rule concerned.
 */
import { fundingPresets, mirvaloAccountEligible, paymentInput } from "./amount";
import { fundingOutcome, fundingReference } from "./outcome";
import { automaticPaymentCheckAllowed, isPaymentFinal, verifiedPayment } from "./paymentRules";
import { pendingPayment } from "./pendingRecord";
import { initialPaymentRejection } from "./refusals";
import { displayPayment, readCatalog, type FundingPayment } from "./serverRecords";

/**
 * The maximum is a text here and the minimum a number; `readCatalog` takes both, whereas a text
 * for `decimalPlaces` makes the amount fail.
 */
const LIMITS = { currency: "YER", minAmount: 500, maxAmount: "20000", decimalPlaces: 1 };
/**
 * Forty lower-case hexadecimal characters; the same id in upper case is refused as part of a
 * record below.
 */
const REQUEST_ID = "0123456789abcdef".repeat(3).slice(0, 40);
const PAYMENT: FundingPayment = {
  reference: "MV-1",
  requestId: REQUEST_ID,
  state: "pending",
  amount: "1000",
  currency: "YER",
  credited: false,
};

// Arabic digits and the Arabic decimal sign become plain ones, and "1,200" loses its comma.
// "20000.1" has an allowed number of decimals but exceeds the maximum. The eleven digits of the
// last row are within its maximum of 1e12 and still fail, because AMOUNT_FORM takes at most ten
// whole digits.
it.each([
  ["١٢٠٠٫٥", {}, "1200.5"],
  [" 500 ", {}, "500"],
  ["20000", {}, "20000"],
  ["20000.1", {}, null],
  ["499", {}, null],
  ["1200.55", {}, null],
  ["1200.5", { decimalPlaces: 0 }, null],
  ["1200", { decimalPlaces: "1" }, null],
  ["1200", { currency: "USD" }, null],
  ["1,200", {}, "1200"],
  ["1200.", {}, null],
  ["+1200", {}, null],
  ["1e3", {}, null],
  ["12345678901", { maxAmount: 1e12 }, null],
])("reads the amount %p within %p as %p", (typed, limits, amount) => {
  const read = () => paymentInput(typed, readCatalog({ ...LIMITS, ...limits }));
  if (amount) expect(read()).toBe(amount);
  else expect(read).toThrow("أدخل مبلغًا ضمن الحدود الموضحة.");
});

it("offers top-ups to northern accounts, in amounts within the limits", () => {
  expect([" North ", "south", undefined].map((region) => mirvaloAccountEligible({ region }))).toEqual([
    true,
    false,
    false,
  ]);
  // 1000 is below the minimum and 10000 above the maximum, which leaves 5000.
  expect(fundingPresets(readCatalog({ minAmount: 2000, maxAmount: 8000 }))).toEqual([5000]);
  expect(fundingPresets(null)).toEqual([1000, 5000, 10000]);
});

it("accepts only a valid stored record", () => {
  const record = { v: 1, requestId: REQUEST_ID, amount: "1000.5", presented: true };
  const confirmation = { until: 120000, nextAt: 0, attempts: 4 };
  // The unknown field `more` is dropped, while the known ones come back unchanged.
  expect(pendingPayment(JSON.stringify({ ...record, confirmation, more: 1 }))).toEqual({
    ...record,
    confirmation,
  });
  // An unreadable amount is left out without refusing the record, whose request id is still valid.
  expect(pendingPayment({ ...record, amount: "1,000" })).toEqual({
    v: 1,
    requestId: REQUEST_ID,
    presented: true,
  });
  // Each entry is invalid as a whole, for example by a fifth attempt where four are still
  // accepted.
  const broken = [
    "{",
    { ...record, v: 2 },
    { ...record, requestId: REQUEST_ID.toUpperCase() },
    { ...record, confirmation: { ...confirmation, attempts: 5 } },
  ];
  expect(broken.map(pendingPayment)).toEqual([null, null, null, null]);
});

// `credited` must be a boolean that agrees with `state`: true with "pending" is refused, and so is
// "credited" with false. Another payment's request id gets a message of its own.
it.each([
  [{ requestId: "other" }, "تعذّر مطابقة مرجع الدفع."],
  [{ credited: true }, "تعذّر تأكيد بيانات الدفع."],
  [{ credited: "false" }, "تعذّر تأكيد بيانات الدفع."],
  [{ state: "credited" }, "تعذّر تأكيد بيانات الدفع."],
  [{ state: "test_paid" }, "تعذّر تأكيد بيانات الدفع."],
  [{ mode: "test" }, "تعذّر تأكيد بيانات الدفع."],
  [{ canCredit: false }, "تعذّر تأكيد بيانات الدفع."],
  [{ amount: "0" }, "تعذّر تأكيد بيانات الدفع."],
  [{ reference: "x".repeat(65) }, "تعذّر تأكيد بيانات الدفع."],
  [{ reference: "x".repeat(64) }, null],
])("refuses a payment with %p", (change, refusal) => {
  const verify = () => verifiedPayment({ success: true, payment: { ...PAYMENT, ...change } }, REQUEST_ID);
  if (refusal) expect(verify).toThrow(refusal);
  else expect(verify()).toEqual({ ...PAYMENT, ...change });
});

it("checks automatically until the tracking limit, and never if paused", () => {
  const allowed = (payment: object) => automaticPaymentCheckAllowed({ ...PAYMENT, ...payment }, 1000);
  expect(allowed({})).toBe(true);
  expect(allowed({ trackingPaused: true })).toBe(false);
  // The clock stands at 1000, so a limit of 1000 has been reached. The checkout's expiry counts
  // just when there is no tracking limit; the next case passes with 1001 although its checkout has
  // expired.
  expect(allowed({ trackingExpiresAt: null, checkoutExpiresAt: 1000 })).toBe(false);
  expect(allowed({ trackingExpiresAt: 1001, checkoutExpiresAt: 1000 })).toBe(true);
});

it("shows why nothing was started; the detailed reason counts only if the gateway was not reached", () => {
  const gatewayTimeout = "تأخرت استجابة بوابة الدفع. لم تبدأ العملية، حاول لاحقًا.";
  const preflight = "تعذّر الاتصال ببوابة الدفع قبل بدء العملية. حاول لاحقًا.";
  expect(initialPaymentRejection("PAYMENT_PREFLIGHT_UNAVAILABLE", "PAYMENT_GATEWAY_TIMEOUT")).toBe(
    gatewayTimeout,
  );
  // "toString" is a name that plain objects inherit, so a careless lookup would find a function
  // instead of falling back to the general text.
  expect(initialPaymentRejection("PAYMENT_PREFLIGHT_UNAVAILABLE", "toString")).toBe(preflight);
  // As the main code, the same timeout gives null, since it doesn't show that nothing was started.
  expect(initialPaymentRejection("PAYMENT_GATEWAY_TIMEOUT", "")).toBeNull();
  expect(initialPaymentRejection("PAYMENT_ALREADY_PENDING", "")).toBeNull();
});

it.each([
  [{ state: "credited", credited: true }, "تم شحن رصيدك", true],
  [{ state: "credited", credited: false }, "جارٍ تأكيد الدفع", false],
  [{ state: "failed" }, "لم يكتمل الدفع", true],
  [{ state: "cancelled", checkoutClosed: true }, "أُلغي الدفع", true],
  [{ state: "review", trackingPaused: true }, "جارٍ تأكيد الدفع", false],
])("shows %p, while it is being confirmed, as %p", (change, title, isFinal) => {
  const payment = displayPayment({ ...PAYMENT, publicReference: 5123456789, ...change });
  // With `credited` false, the state "credited" alone is shown as still being confirmed.
  expect(fundingOutcome(payment, true).title).toBe(title);
  expect(isPaymentFinal(payment)).toBe(isFinal);
  expect(fundingReference(payment)).toBe(title === "تم شحن رصيدك" ? "5123456789" : "");
});

it("describes an unconfirmed payment by the server's last reply", () => {
  // The order of precedence shows in the second entry, where the closed checkout hides the review.
  const titles = [
    { trackingPaused: true },
    { checkoutClosed: true, state: "review" },
    { state: "review" },
    {},
  ].map((change) => fundingOutcome({ ...PAYMENT, ...change }).title);
  expect(titles).toEqual([
    "الدفع غير مؤكد",
    "بانتظار تأكيد الدفع",
    "الدفع قيد المراجعة",
    "بانتظار تأكيد الدفع",
  ]);
});
