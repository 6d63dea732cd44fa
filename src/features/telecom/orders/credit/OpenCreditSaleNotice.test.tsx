/*
 * Checks how sales on credit with an open outcome are asked about, on a sandbox account with the
 * app's own storage and debt book. `sell` starts a sale, and `end` reports how its order went.
 * Then the notice is rendered, read as plain text and answered through its buttons. The assertions
 * look at the text, and also at the debts and records that are left in storage.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { AppContext, type AppContextValue } from "../../../../frame/AppContext";
import { plain } from "../../../../lib/testing/plain";
import { storage } from "../../../../platform/storage";
import { keepPaidAttempt, openPaidAttempt } from "../../../../services/paidAttempts";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../../services/testing/sandbox";
import { aggregateLedgerCustomers } from "../../../debts/model/summaries";
import { addDebtItem, loadDebtLedger } from "../../../debts/store";
import { followCreditSale } from "./followCreditSale";
import { OpenCreditSaleNotice } from "./OpenCreditSaleNotice";

/**
 * All sales here share this order, so only the id and the customer's name tell them apart.
 */
const ORDER = ["recharge", "771234500", 1000];
/**
 * The debt is 1020 and the order 1000, so a notice with 1,020 shows the debt's amount. The time is
 * built from local parts, with month 0 for January, so it reads 05/01 14:30 in whatever time zone
 * the test runs.
 */
const debtOf = (customerName: string) => () => ({
  customerName,
  phone: "771234500",
  amount: 1020,
  serviceName: "سداد رصيد",
  timestamp: new Date(2027, 0, 5, 14, 30).getTime(),
});

/**
 * The unknown outcome is what keeps a sale open. A later test ends one with a plain error instead,
 * and expects no question about it.
 */
const LOST = { success: false, outcomeUnknown: true };

let account: SandboxAccount;
let scope = "";
let userInfo: object;

beforeEach(async () => {
  account = await signInToSandbox({ balance: 10_000 });
  const { unique_id } = account;
  userInfo = { unique_id };
  scope = `account:${unique_id}`;
  await storage.setItem("@sarvo_user_info", JSON.stringify(userInfo));
});

/**
 * A function, as `scope` is set only in `beforeEach`.
 */
const storageKey = () => `@sarvo_credit_sale_under_way_v1:${scope}`;
const showNotice = () =>
  render(
    <AppContext value={{ isDarkMode: true, userInfo } as AppContextValue}>
      <OpenCreditSaleNotice />
    </AppContext>,
  );
/**
 * Gives an empty text if there is no notice, so comparing with "" tests that it is absent.
 */
const notice = () => plain(screen.queryByTestId("open-credit-sale")?.textContent ?? "");
async function press(name: string | RegExp) {
  const button = await screen.findByRole("button", { name });
  // A click on a button that is still disabled would be lost.
  await waitFor(() => expect(button.getAttribute("aria-disabled")).not.toBe("true"));
  await act(async () => fireEvent.click(button));
}
const owing = async () =>
  aggregateLedgerCustomers(await loadDebtLedger()).map(({ name, balance }) => [name, balance]);

/** An order whose outcome is open, of which the attempt alone is known to the phone. */
async function sell(customerName: string, id: string, isResumed = false) {
  // The sale counts as under way until the test calls `end` on what is returned.
  const sale = followCreditSale(scope, ORDER, debtOf(customerName));
  await sale.keep({ id, quote: "", price: "", isResumed });
  await keepPaidAttempt(scope, ORDER, { id, quote: "", price: "" });
  return sale;
}

test("each open sale is asked about, and settling one leaves the guard of a newer like order", async () => {
  showNotice();
  const [first, second] = [await sell("سالم", "1"), await sell("علي", "2")];
  // Both sales are kept by now, but their orders are still running, so nothing may be asked yet.
  expect(notice()).toBe("");
  await act(() => first.end(LOST));
  await act(() => second.end(LOST));
  expect(notice()).toMatch(/05\/01.*14:30.*على سالم 1,020 ر.ي/);

  await press(/^التالي/);
  expect(notice()).toContain("على علي 1,020 ر.ي");
  // Wraps round: position 2 of 2 sales is place 0, so the first sale is shown again and its debt
  // is the one recorded next.
  await press(/^التالي/);
  await press("نُفذ، سجّل الدين");
  await waitFor(() => expect(notice()).toContain("على علي"));
  expect(await owing()).toEqual([["سالم", 1020]]);
  // Both attempts were kept for the same order, the second one last. Settling the first sale must
  // leave that newer attempt, or a repeat of the second order would go unguarded.
  expect(await openPaidAttempt(scope, ORDER)).toMatchObject({ id: "2" });

  await press("لا يلزم");
  await waitFor(() => expect(notice()).toBe(""));
  expect(await owing()).toEqual([["سالم", 1020]]);
  await waitFor(async () => expect(await storage.getItem(storageKey())).toBeNull());
});

test("a like sale in the log may be a colleague's", async () => {
  const operation = { title: "سداد رصيد", target: "771234500" };
  await sandboxControl("operations", { phone: account.phone, count: 1, operation });
  // This sale ends without a reference, so the log's successful operation for the same number can
  // only be a hint.
  await (await sell("سالم", "1")).end(LOST);
  showNotice();
  await waitFor(() => expect(notice()).toMatch(/ناجحة.*إن كانت هذه عملية زميل.*«لا يلزم»/s));
});

test("a sale that was pending shows how the log says that it ended, not what a like one did", async () => {
  const operation = { title: "سداد رصيد", target: "771234500" };
  const sold = { phone: account.phone, count: 1 };
  const { refs } = await sandboxControl<{ refs: string[] }>("operations", {
    ...sold,
    operation: { ...operation, status: "failed" },
  });
  // The same line now has a successful operation after the failed one. The sale's reference points
  // to the failed one, and the notice must follow that.
  await sandboxControl("operations", { ...sold, operation });
  const [operationRef = ""] = refs;
  await (await sell("سالم", "1")).end({ pending: true, operationRef, outcomeUnknown: true });
  showNotice();
  await waitFor(() => expect(notice()).toContain("حالتها في سجل العمليات: فاشلة."));
  expect(notice()).not.toContain("زميل");
  expect(await storage.getItem(storageKey())).toContain(operationRef);
});

test("a sale stays open until its debt stands in the book, and is recorded once", async () => {
  const sale = await sell("سالم", "1");
  // Makes writing fail as on a full disk, so the first attempt to record the debt returns false.
  const full = jest.spyOn(storage, "multiSet").mockRejectedValue(new Error("database or disk is full"));
  expect(await sale.record({ operationRef: "5000000001" })).toBe(false);
  await sale.end({ success: true });

  showNotice();
  await press("نُفذ، سجّل الدين");
  await screen.findByText(/لم يُسجَّل الدين على سالم 1,020 ر.ي.*أفرغ بعض مساحة التخزين/s, { normalizer: plain });
  await press("حسنًا");
  full.mockRestore();

  // The debt is recorded here while the notice is still on screen. The press after it must close
  // the sale without adding a second debt.
  expect(await sale.record({ operationRef: "5000000001" })).toBe(true);
  await press("نُفذ، سجّل الدين");
  await waitFor(() => expect(notice()).toBe(""));
  expect(await owing()).toEqual([["سالم", 1020]]);
});

test("a sale that succeeded is asked about where nobody came to record its debt", async () => {
  await (await sell("سالم", "1")).end({ success: true });
  showNotice();
  await waitFor(() => expect(notice()).toContain("على سالم"));
});

test("a lost sale that was given up before it was sent again is still asked about", async () => {
  await (await sell("سالم", "1")).end(LOST);
  // Null means that the order was given up. For a resumed sale the earlier unknown outcome still
  // stands, but the new sale "2" is dropped, as is "3" with its plain error. One sale remains, so
  // there is no button for a next one.
  await (await sell("سالم", "1", true)).end(null);
  await (await sell("علي", "2")).end(null);
  await (await sell("علي", "3")).end({ success: false, error: "الرصيد غير كافٍ" });
  showNotice();
  await waitFor(() => expect(notice()).toContain("على سالم"));
  expect(screen.queryByText(/^التالي/)).toBeNull();
});

test("what an earlier run left is asked about, unless its debt was recorded", async () => {
  // Written straight to storage, as a previous run would have left it. The first sale's debt is
  // already in the book, so it must vanish from both the notice and the storage.
  const stored = ["1", "2"].map((id) => ({ id, order: ORDER, debt: debtOf(`عميل ${id}`)() }));
  await storage.setItem(storageKey(), JSON.stringify(stored));
  await addDebtItem({ ...debtOf("عميل 1")(), id: "debt-item-1", ownerKey: scope });
  showNotice();
  await waitFor(() => expect(notice()).toContain("عميل 2"));
  expect(screen.queryByText(/^التالي/)).toBeNull();
  expect(await storage.getItem(storageKey())).not.toContain("عميل 1");
});
