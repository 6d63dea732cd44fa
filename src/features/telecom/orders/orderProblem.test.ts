/*
 * Runs drafts through `readOrder` and then `findOrderProblem`, and compares the message that comes
 * out with the expected one. The table starts from an order that can be sent and changes only what
 * a case needs, so a case also fails if an earlier check starts to catch it first.
 */
import { policyAt } from "../testing/policy";
import { readOrder } from "./orderInHand";
import { findOrderProblem } from "./orderProblem";

describe("what keeps an order from being sent", () => {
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
  // `isNorthMode` is given here as well as in `place`: the surroundings' switch decides the rate,
  // while this one is compared with that rate. The north case therefore sets both.
  const choices = { isPaidFromSim: false, isNorthMode: false, debtor: null };
  const recharge = { ...draft, isRecharge: true, rechargeMode: "recharge_standard" };

  // The row with 733111222 names "ym" itself, so a network is found and the number fails only the
  // second check. The row without a service key has no quote and no price of its own, so its
  // wallet amount isn't above 0.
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
      { ...choices, debtor: { customerName: "سالم", amount: 0 } },
      "أدخل مبلغ دين صحيحًا.",
    ],
  ])("%s", (_, orderDraft, surroundings, chosen, message) => {
    // `?.message` turns the null of an order without a problem into undefined, which the first row
    // expects.
    expect(findOrderProblem(readOrder(orderDraft, surroundings), chosen)?.message).toBe(message);
  });
});
