/*
 * Pins down how a server reply becomes one of four order states: pending, done, refused or open.
 * Tables of replies run through telecomOrderState, first for an order sent without confirmation of
 * a duplicate, then for a confirmed one, then for replies without `RC`. The remaining tests call
 * the helpers for duplicate warnings, changed prices, deducted amounts and user messages directly.
 * They share no state, so their order doesn't matter.
 */
import { NO_REASON } from "../../../services/replies";
import { getResponseMessage, isExplicitFailureMessage, sanitizeUserMessage } from "./messages";
import {
  getAuthoritativeDeductedAmount,
  isDuplicateWarning,
  priceGuardResponse,
  telecomOrderState,
  type TelecomOrderReply,
} from "./reply";

// With success wording, the characters before "تم" decide. In "العميل،تم" the comma isn't a
// letter, so a word starts there and the order is done. In "لم يتم" and "سيتم" it sits inside a
// longer word, and in "ما تم" a negation is captured, so these stay refused. Success wording
// doesn't override a refund or an HTTP status of 502.
test.each<[TelecomOrderReply, string]>([
  [{ RC: 2, RD: "تم التسديد" }, "pending"],
  [{ RC: 1, status: "Processing " }, "pending"],
  [{ success: false, status: 409, state: "pending" }, "pending"],
  [{ success: true, settlementPending: true }, "pending"],
  [{ success: false, undecided: true, status: "processing", orderId: 7 }, "pending"],
  [{ RC: "1" }, "done"],
  [{ RC: 1, success: true, status: "accepted" }, "done"],
  [{ RC: 1, success: true, uncertain: true }, "pending"],
  [{ success: false, RC: 5, RD: "عزيزي العميل،تم التسديد بنجاح" }, "done"],
  [{ success: false, undecided: true, operationRef: "5000000001", message: "العملية ناجحة" }, "done"],
  [{ success: false, RC: 5, RD: "لم يتم التسديد" }, "refused"],
  [{ success: false, RC: 5, RD: "ما تم التفعيل" }, "refused"],
  [{ success: false, RC: 5, RD: "سيتم التنفيذ لاحقًا" }, "refused"],
  [{ success: false, RC: 88, RD: "تم التسديد لهذا الرقم قبل قليل. هل تريد عملية جديدة؟" }, "refused"],
  [{ success: false, refunded: true, RD: "تم التنفيذ ثم أُعيد المبلغ" }, "refused"],
  [{ success: false, status: "refunded", RD: "تم التنفيذ ثم أُعيد المبلغ" }, "refused"],
  [{ success: false, httpStatus: 409, errorCode: "PRICE_CHANGED" }, "refused"],
  [
    {
      ...{ success: false, httpStatus: 409 },
      preflight: { suggestedAlternative: { name: "باقة" }, alternativePayload: { offerId: "A1" } },
    },
    "refused",
  ],
  [{ success: false, network_error: true }, "open"],
  [{ success: false, httpStatus: 502, RD: "تم التسديد" }, "open"],
])("%j is read as %s", (reply, state) => {
  expect(telecomOrderState(reply, { force_recharge: false })).toBe(state);
});

// With `force_recharge` true, a duplicate warning no longer leads to an early "refused", so the
// success in the second row counts. The last row stays refused because isSuccessResponse ignores
// the wording of a warning, which speaks of the earlier order.
test.each<[TelecomOrderReply, string]>([
  [{ success: false, RC: 88, pending: true }, "pending"],
  [{ success: true, code: "duplicate_warning" }, "done"],
  [{ success: false, httpStatus: 409, RC: 88, RD: "تم التسديد لهذا الرقم قبل قليل." }, "refused"],
])("once the agent has confirmed the duplicate, %j is read as %s", (reply, state) => {
  expect(telecomOrderState(reply, { force_recharge: true })).toBe(state);
});

test.each([
  [{ rc: 5, operationRef: "8123456789" }, "refused"],
  [{ code: "7" }, "refused"],
  [{ rc: 0, code: 1 }, "refused"],
  [{ code: 1 }, "done"],
  // The code of an error, as the reply says that it has failed.
  [{ code: 1, undecided: undefined }, "refused"],
  [{ code: 1, undecided: undefined, httpStatus: 400 }, "refused"],
  [{ code: 1, status: "failed" }, "refused"],
  [{ code: 1, refunded: true }, "refused"],
  [{ code: 0, status: "completed" }, "done"],
  [{ code: 2 }, "pending"],
  [{ code: 88 }, "refused"],
  [{ code: 88, success: true, undecided: undefined }, "done"],
  [{ rc: "", code: "E5" }, "open"],
  // An HTTP status says nothing about the order.
  [{ code: 200 }, "open"],
  [{ code: 404, operationRef: "8123456789" }, "pending"],
])("without `RC`, the code in %j is read as %s", (fields, state) => {
  // The row's fields are spread last, so `undecided: undefined` switches off the base value.
  // withResultCode then leaves the reply alone, and a `code` of 1 beside `success: false` isn't
  // taken as done.
  const reply = { success: false, undecided: true, RD: "الخدمة غير متاحة لهذا الرقم", ...fields };
  expect(telecomOrderState(reply, { force_recharge: false })).toBe(state);
});

test("the first code that is present decides about a duplicate warning", () => {
  // A code of 0 counts as present, so the 88 in `AC` is never reached.
  expect(isDuplicateWarning({ RC: 0, AC: 88 })).toBe(false);
  expect(isDuplicateWarning({ AC: 88 })).toBe(true);
  expect(isDuplicateWarning({ code: 88 })).toBe(true);
  // The number 5 is no warning, but the word in `code` is compared separately, ignoring case and
  // outer spaces.
  expect(isDuplicateWarning({ RC: 5, code: "Duplicate_Warning " })).toBe(true);
  expect(isDuplicateWarning(null)).toBe(false);
});

test("a changed price is recognised by either code field in any letter case", () => {
  expect(priceGuardResponse({ code: "price_changed" })).toBe(true);
  expect(priceGuardResponse({ errorCode: "PRICE_CONFIRMATION_REQUIRED" })).toBe(true);
  // A filled `errorCode` hides `code`, even if `code` names a changed price.
  expect(priceGuardResponse({ errorCode: "OTHER", code: "PRICE_CHANGED" })).toBe(false);
});

// Zero is a valid deduction and is kept. A negative, unreadable or null amount falls back to the
// expected 99.991, rounded to 99.99.
test.each([
  [{ deductedAmount: 0 }, 0],
  [{ deductedAmount: "10.005" }, 10.01],
  [{ deductedAmount: "1,020.50" }, 1020.5],
  [{ deductedAmount: -5 }, 99.99],
  [{ deductedAmount: "غير معروف" }, 99.99],
  [{ deductedAmount: null }, 99.99],
])("the amount shown as deducted for %j is %d", (reply, amount) => {
  expect(getAuthoritativeDeductedAmount(reply, 99.991)).toBe(amount);
});

test("technical texts never reach the user", () => {
  const noConnection = "تعذر الاتصال بالخدمة، تحقق من الإنترنت وحاول مرة أخرى.";
  expect(sanitizeUserMessage("TypeError: Network Request Failed")).toBe(noConnection);
  expect(sanitizeUserMessage("Too many requests", "بديل")).toBe("بديل");
  // A blank `error` is skipped in favour of the next text, which is trimmed.
  expect(getResponseMessage({ error: " ", RD: "الرصيد غير كافٍ " })).toBe("الرصيد غير كافٍ");
  expect(getResponseMessage({ error: NO_REASON, message: "أُعيد المبلغ." })).toBe("أُعيد المبلغ.");
  expect(getResponseMessage(null)).toBe("تعذر تنفيذ العملية، يرجى المحاولة لاحقًا.");
  expect(isExplicitFailureMessage(noConnection)).toBe(true);
  // This text leaves the outcome open and sends the user to the log, so it must not count as a
  // failure.
  expect(
    isExplicitFailureMessage(
      "استغرقت العملية وقتًا أطول من المعتاد. تحقق من سجل العمليات قبل إعادة المحاولة.",
    ),
  ).toBe(false);
});
