/*
 * Follows a price from the policy or the catalogue through the draft to the request. The numbers
 * are chosen so that each source gives another result: the policy charges 1.01 per unit, the
 * catalogue 1.02, and the draft has a price of its own. The last group does the same for a package
 * that the server proposes in place of a refused one.
 */
import { loanPaidWithPackage, readLineLoan } from "../line/lineLoan";
import { policyAt } from "../testing/policy";
import { alternativeDraft, buildAlternativePreview, getPackageAlternativeFromResponse } from "./alternative";
import type { TelecomOrderDraft } from "./draft";
import { buildPackageDraft, quotePackageWalletAmount } from "./packageDraft";
import { activeNorthRate, orderAmounts } from "./pricing";
import { buildPayload } from "./request";

const terms = { policy: policyAt(7, 1.01), accountType: "prepaid", northRate: 0 };
/**
 * The draft says 1000 where the policy's quote is 1000 × 1.01 = 1010, so the result shows which of
 * them was used.
 */
const packageOrder: TelecomOrderDraft = {
  name: "باقة",
  isRecharge: false,
  providerAmount: 1000,
  serviceKey: "ym.package_standard",
  offerId: "A1",
  policyRevision: 7,
  expectedWalletAmount: 1000,
};

test("the current quote takes precedence over the draft's price", () => {
  expect(orderAmounts(packageOrder, terms)).toEqual({
    loan: 0,
    nominalAmount: 1000,
    expectedWalletAmount: 1010,
    policyRevision: 7,
  });
  // Without a service key there is no quote, so the draft's price stays, and its revision of 0
  // gives way to the policy's 7.
  const unpriced = { ...packageOrder, serviceKey: "", policyRevision: 0 };
  expect(orderAmounts(unpriced, terms)).toMatchObject({ expectedWalletAmount: 1000, policyRevision: 7 });
});

test("a confirmed price is valid until there is a newer policy", () => {
  // A price of 1050 matches neither policy's quote, 1010 or 1060, so it can only come from the
  // draft.
  const named = { ...packageOrder, expectedWalletAmount: 1050, isServerPrice: true };
  const priceOf = (draft: TelecomOrderDraft, policy = terms.policy) =>
    orderAmounts(draft, { ...terms, policy }).expectedWalletAmount;
  // The draft was priced under revision 8 and the policy at hand is still 7, so the older policy
  // must not override it.
  expect(priceOf({ ...packageOrder, expectedWalletAmount: 1050, policyRevision: 8 })).toBe(1050);
  expect(priceOf(named)).toBe(1050);
  // Revision 8 is newer than the 7 of the confirmed price, so the quote counts again: 1000 × 1.06
  // = 1060.
  expect(priceOf(named, policyAt(8, 1.06))).toBe(1060);
});

test("a package pays off the loan of a prepaid line, and a recharge can use the typed amount", () => {
  const withLoan = { ...packageOrder, dynamicLoan: 300 };
  // The loan is added to the package, 1000 + 300. On a postpaid line the same draft stays at 1000.
  expect(orderAmounts(withLoan, terms).nominalAmount).toBe(1300);
  expect(orderAmounts(withLoan, { ...terms, accountType: "postpaid" }).nominalAmount).toBe(1000);

  // Both fixed amounts are 0, so just the typed 500 is left, and it counts for a recharge only.
  const typed = { name: "سداد", providerAmount: 0, basePrice: 0, customerEnteredAmount: 500 };
  expect(orderAmounts({ ...typed, isRecharge: true }, terms).nominalAmount).toBe(500);
  expect(orderAmounts({ ...typed, isRecharge: false }, terms).nominalAmount).toBe(0);
});

test("a line's loan is read with its commas, and only a prepaid ym line's is paid", () => {
  expect(readLineLoan({ LoanStatus: "1", LoanAmount: "1,500" })).toBe(1500);
  expect(readLineLoan({ loanStatus: 1, loanAmount: 300 })).toBe(300);
  expect(readLineLoan({ LoanStatus: 0, LoanAmount: 300 })).toBe(0);
  expect(readLineLoan({ LoanStatus: 1, LoanAmount: null })).toBe(0);
  expect(readLineLoan(null)).toBe(0);

  const lineData = { LoanStatus: 1, LoanAmount: 300 };
  // An unknown account type is treated as prepaid here; only "postpaid" is expected to leave the
  // loan out.
  expect(loanPaidWithPackage({ network: "ym", accountType: "unknown", lineData })).toBe(300);
  expect(loanPaidWithPackage({ network: "ym", accountType: "postpaid", lineData })).toBe(0);
  expect(loanPaidWithPackage({ network: "yemen4g", accountType: "prepaid", lineData })).toBe(0);
});

test("the request carries what its kind of order needs and nothing else", () => {
  const order = { draft: packageOrder, network: "ym", phone: "771234567", northRate: 0 } as const;
  const amounts = orderAmounts(packageOrder, terms);
  // Payment from the line has no wallet price to confirm, so the field must be missing altogether.
  const fromSim = buildPayload({ ...order, amounts, isPaidFromSim: true });
  expect(fromSim).not.toHaveProperty("expectedWalletAmount");
  expect(fromSim).not.toHaveProperty("rechargeMode");
  expect(fromSim).toMatchObject({ payFromMobileBalance: true, offerId: "A1", actionType: "activate" });

  const recharge = { ...packageOrder, isRecharge: true, rechargeMode: "recharge_standard" };
  // The second argument is what sets `force_recharge`. The north rate sets the settlement mode,
  // and the wish to pay from the SIM is dropped, because this is a recharge.
  const forced = buildPayload(
    { ...order, draft: recharge, amounts, northRate: 0.3, isPaidFromSim: true },
    true,
  );
  // The whole request is compared, so an offer or an action type would be noticed: the draft still
  // has the offer "A1", which a recharge must not send. The price is the given 1010, as the north
  // rate doesn't change amounts that were already worked out.
  expect(forced).toEqual({
    network: "ym",
    phone: "771234567",
    amount: 1000,
    baseAmount: 1000,
    serviceName: "باقة",
    payFromMobileBalance: false,
    force_recharge: true,
    settlementMode: "south_to_north",
    policyRevision: 7,
    expectedWalletAmount: 1010,
    rechargeMode: "recharge_standard",
  });
});

test("a catalogue package is priced by the policy, else by the catalogue, and in the north by the policy only", () => {
  const pkg = {
    name: "باقة",
    offerId: "A1",
    providerAmount: "1000",
    price: 1020,
    unitRate: 1.02,
    policyRevision: 7,
  };
  const packageTerms = { network: "ym", policy: terms.policy, northRate: 0 };
  const quote = quotePackageWalletAmount(pkg, 500, packageTerms);
  // The policy prices package and loan together: (1000 + 500) × 1.01 = 1515.
  expect(quote?.walletAmount).toBe(1515);
  expect(buildPackageDraft(pkg, quote!, 500, "renew")).toMatchObject({
    providerAmount: 1000,
    dynamicLoan: 500,
    expectedWalletAmount: 1515,
    serviceKey: "ym.package_standard",
    actionType: "renew",
  });

  // The policy has no service with this key, so the catalogue's price steps in: 1020 + 500 × 1.02
  // = 1530.
  const unknownService = { ...pkg, serviceKey: "ym.other" };
  expect(quotePackageWalletAmount(unknownService, 500, packageTerms)?.walletAmount).toBe(1530);
  expect(quotePackageWalletAmount(unknownService, 500, { ...packageTerms, northRate: 0.3 })).toBeNull();
  // A revision of 0 makes the catalogue's price unusable too, so there is none.
  expect(quotePackageWalletAmount({ ...unknownService, policyRevision: 0 }, 0, packageTerms)).toBeNull();
});

test("north mode counts only with a rate and for an allowed number", () => {
  const on = { isNorthMode: true, northEnabled: true, northExchangeRate: 0.3 };
  expect(activeNorthRate(on)).toBe(0.3);
  expect(activeNorthRate({ ...on, northEnabled: false })).toBe(0);
  // NaN must become 0, because the callers compare the rate with 0.
  expect(activeNorthRate({ ...on, northExchangeRate: NaN })).toBe(0);
});

describe("a package proposed in place of the refused one", () => {
  // The amount has a comma and the phone its country code and a space, so both must be cleaned up
  // when they are read.
  const reply = {
    success: false,
    ymPreflight: {
      suggestedAlternative: { title: "باقة فورجي", providerAmount: "2,000" },
      alternativePayload: { offer_id: "B2", phone: "+967 771234567" },
    },
  };

  test("is priced with the loan of the refused order", () => {
    const alternative = getPackageAlternativeFromResponse(reply, "ym", "771234567");
    expect(alternative).toMatchObject({
      offerId: "B2",
      name: "باقة فورجي",
      network: "ym",
      phone: "771234567",
    });
    const preview = buildAlternativePreview(alternative!, { ...packageOrder, dynamicLoan: 300 }, terms);
    // The loan comes from the refused order: 2000 + 300 = 2300, and 2300 × 1.01 = 2323.
    expect(preview).toMatchObject({ loan: 300, nominalAmount: 2300, walletAmount: 2323, policyRevision: 7 });
    expect(alternativeDraft(alternative!, preview!)).toMatchObject({
      offerId: "B2",
      providerAmount: 2000,
      dynamicLoan: 300,
    });
  });

  test("has the server's own price if the policy has none", () => {
    // "ym.other" isn't in the policy, so the server's 515 is kept, along with the revision 8 that
    // it belongs to.
    const suggestion = { providerAmount: 500, walletAmount: 515, serviceKey: "ym.other", policyRevision: 8 };
    const priced = { suggestedAlternative: suggestion, alternativePayload: { offerId: "B3" } };
    const alternative = getPackageAlternativeFromResponse(priced, "ym", "771234567");
    expect(buildAlternativePreview(alternative!, packageOrder, terms)).toMatchObject({
      walletAmount: 515,
      policyRevision: 8,
    });
  });

  // A suggestion alone isn't enough without the payload to order it with, and the text "null"
  // doesn't count as an offer.
  test.each([
    ["without an order behind it", { suggestedAlternative: { offerId: "B2" } }],
    ["with no offer", { suggestedAlternative: {}, alternativePayload: { offer_id: "null" } }],
  ])("isn't read from a refusal %s", (_, refusal) => {
    expect(getPackageAlternativeFromResponse(refusal, "ym", "771234567")).toBeNull();
  });
});
