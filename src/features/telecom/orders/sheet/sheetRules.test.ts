/*
 * Exercises the rules behind the order sheet without rendering anything: how a debt follows a
 * price, how customers are found in the debts book, which message stops an order and how unclear
 * results are worded. The functions are called directly with literal inputs. The debts test builds
 * its customers with aggregateLedgerCustomers, and the table of problems sends each draft through
 * readOrder before findOrderProblem, so both tests depend on those earlier steps as well.
 */
import type { DebtorSummary } from "../../../debts/model/summaries";
import { aggregateLedgerCustomers } from "../../../debts/model/summaries";
import { policyAt } from "../../testing/policy";
import { customerOfPhone, debtAtNewPrice, previousBalance, suggestCustomerNames } from "../credit/creditSale";
import { pendingResult, uncertainResult } from "../executionResult";
import { readOrder } from "../orderInHand";
import { findOrderProblem } from "../orderProblem";

// A debt equal to the old price, or an empty one, moves to the new price. The 350 stays although
// it is only 0.035 above the old price, because any other figure counts as the agent's own.
test.each([
  ["349.965", "359.965"],
  ["", "359.965"],
  ["350", "350"],
])("a debt of %j becomes %j when the price of 349.965 rises by ten", (debt, followed) => {
  expect(debtAtNewPrice(debt, 349.965, 359.965)).toBe(followed);
});

test("the debts book helps to name the customer", () => {
  const debt = (customerName: string, phone: string, amount: number) => ({
    type: "debt_item",
    customerName,
    phone,
    amount,
  });
  // The first name is a whole word of the second, and the third customer has no phone. The lookups
  // below need these overlaps.
  const items = [debt("سالم", "771234567", 100), debt("سالم علي", "733111222", 50.5), debt("علي", "", 20)];
  const customers: DebtorSummary[] = aggregateLedgerCustomers({ items });
  expect(customerOfPhone(customers, "733111222")).toBe("سالم علي");
  // An unknown number gives an empty name, not undefined.
  expect(customerOfPhone(customers, "700000000")).toBe("");
  // The spaces around the typed name don't count, and the customer whose name is already typed in
  // full is not suggested again.
  expect(suggestCustomerNames(customers, " سالم ")).toEqual(["سالم علي"]);
  // Typed with a final ى, the name still finds those stored with ي, also as the second word of a
  // longer name.
  expect(suggestCustomerNames(customers, "على")).toEqual(["سالم علي", "علي"]);
  expect(suggestCustomerNames(customers, " ")).toEqual([]);
  // The balance is found in spite of the doubled space and the other final letter.
  expect(previousBalance(customers, "سالم  على")).toBe(50.5);
  expect(previousBalance(customers, "")).toBe(0);
});

describe("what keeps an order from being sent", () => {
  // Together with place and choices this draft has no problem, as the first row of the table
  // shows. The other rows change only what their own message needs.
  const draft = {
    name: "باقة",
    isRecharge: false,
    providerAmount: 1000,
    serviceKey: "ym.package_standard",
    offerId: "A1",
  };
  const place = {
    phoneData: { phone: "771234567" },
    accountType: "prepaid",
    policy: policyAt(7, 1.02),
    isNorthMode: false,
    northEnabled: true,
    northExchangeRate: 0.3,
  };
  const choices = {
    isPaidFromSim: false,
    isNorthMode: false,
    isOnCredit: false,
    customerName: "",
    debtAmount: 0,
  };
  // The offerId stays in the copy, so only the recharge fields set it apart from the package
  // draft.
  const recharge = { ...draft, isRecharge: true, rechargeMode: "recharge_standard" };

  // In the row of another operator's number, the network is given as "ym" while the digits belong
  // elsewhere, so the mismatch itself is tested. The debt of nothing has a customer name, which
  // leaves the amount as the only thing to complain about.
  test.each([
    ["nothing", draft, place, choices, undefined],
    [
      "an unknown operator",
      draft,
      { ...place, phoneData: { phone: "991234567" } },
      choices,
      "تعذر تحديد شبكة مدعومة.",
    ],
    [
      "a short number",
      draft,
      { ...place, phoneData: { phone: "77123" } },
      choices,
      "الرقم غير مكتمل أو لا يطابق الشبكة.",
    ],
    [
      "another operator's number",
      draft,
      { ...place, phoneData: { phone: "733111222", network: "ym" } },
      choices,
      "الرقم غير مكتمل أو لا يطابق الشبكة.",
    ],
    ["no way of recharging", { ...recharge, rechargeMode: " " }, place, choices, "اختر طريقة السداد أولًا."],
    ["no offer", { ...draft, offerId: "" }, place, choices, "كود الباقة غير متاح."],
    ["no amount", { ...draft, providerAmount: 0 }, place, choices, "قيمة العملية غير صالحة."],
    [
      "no price",
      { ...draft, serviceKey: "" },
      place,
      choices,
      "تعذر تجهيز مبلغ العملية الحالي. حدّث البيانات ثم أعد المحاولة.",
    ],
    [
      "a north order without the north",
      draft,
      { ...place, isNorthMode: true, northEnabled: false },
      { ...choices, isNorthMode: true },
      "تعذر تجهيز هذه العملية حاليًا. أعد المحاولة.",
    ],
    [
      "a recharge from the SIM",
      recharge,
      place,
      { ...choices, isPaidFromSim: true },
      "التنفيذ من رصيد الشريحة متاح لباقات يمن موبايل الإقليمية فقط.",
    ],
    [
      "a debt of nothing",
      draft,
      place,
      { ...choices, isOnCredit: true, customerName: "سالم" },
      "أدخل مبلغ دين صحيحًا.",
    ],
  ])("%s", (_, orderDraft, surroundings, chosen, message) => {
    // No problem means no object at all, hence the optional access and the undefined expected in
    // the first row.
    expect(findOrderProblem(readOrder(orderDraft, surroundings), chosen)?.message).toBe(message);
  });
});

// A time-out doesn't tell whether the order went through, so the result must be pending and not
// failed. A retry offered here could pay for the same order twice.
test("after a time-out the sheet sends the agent to the operations log and offers no retry", () => {
  const error = "استغرقت العملية وقتًا أطول من المعتاد. تحقق من سجل العمليات قبل إعادة المحاولة.";
  const reply = { success: false, network_error: true, timeout: true, error };
  expect(uncertainResult(reply)).toMatchObject({ type: "pending", message: error, canRetry: false });
});

// The sentence about being recorded once may appear only for a resumed attempt. The second check
// uses the same RC without that mark, to show that the mark alone brings the sentence.
test("an order that is still pending when it is tried again is told to be the first one", () => {
  expect(pendingResult({ RC: 2, resumedAttempt: true }, 100).message).toMatch(/سُجل مرة واحدة فقط/);
  expect(pendingResult({ RC: 2 }, 100).message).not.toMatch(/مرة واحدة/);
});
