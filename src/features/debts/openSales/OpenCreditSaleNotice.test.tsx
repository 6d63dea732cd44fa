/*
 * Renders the notice about credit sales whose outcome is unknown, against the sandbox server and
 * the real storage module. Sales are started with `startSale` and ended with `endSale`, as an
 * order would do it. Then the tests press the notice's buttons and check the debt book, the open
 * orders and the stored sales. Three things must hold: no debt is lost, none is recorded twice,
 * and the notice never shows the result of another operation.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { AppContext, type AppContextValue } from "../../../frame/AppContext";
import { ScreenShownContext } from "../../../frame/screenInFront";
import { plain } from "../../../lib/testing/plain";
import { storage } from "../../../platform/storage";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import { keepOpenOrder, markOrderPending, readOpenOrders } from "../../../services/openOrders";
import * as ledger from "../../../services/operations/ledger";
import type { ReplyEnvelope } from "../../../services/replies";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { aggregateLedgerCustomers } from "../model/summaries";
import { addDebtItem, loadDebtLedger } from "../store";
import { finishOrderDebt, keepOrderDebt } from "../../telecom/orders/credit/orderDebt";
import { OpenCreditSaleNotice } from "./OpenCreditSaleNotice";

const REQUEST = {
  ...{ network: "ym" as const, phone: "771234500", amount: 1000, baseAmount: 1000, serviceName: "سداد رصيد" },
  ...{ payFromMobileBalance: false, settlementMode: "regional", policyRevision: 1 },
};

/**
 * Set anew before each test. The helpers below read them when called, so they only work inside a
 * test.
 */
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
 * The tests read and write this entry directly, so the key has to match the one that the app uses.
 */
const storageKey = () => `@sarvo_credit_sale_under_way_v1:${scope}`;
/**
 * With `false` the notice stays mounted, but its screen counts as not shown.
 */
const noticeOn = (isShown: boolean) => (
  <AppContext value={{ userInfo } as AppContextValue}>
    <ScreenShownContext value={isShown}>
      <OpenCreditSaleNotice />
    </ScreenShownContext>
  </AppContext>
);
const showNotice = () => render(noticeOn(true));
/**
 * Empty if there is no notice, so a test can wait for it to disappear.
 */
const notice = () => plain(screen.queryByTestId("open-credit-sale")?.textContent ?? "");
async function press(name: string | RegExp) {
  const button = await screen.findByRole("button", { name });
  // A click on a button that is still disabled would do nothing, and the test would fail later at
  // an unrelated place.
  await waitFor(() => expect(button.getAttribute("aria-disabled")).not.toBe("true"));
  await act(async () => fireEvent.click(button));
}
/**
 * Reads the book from the store, not from the notice, so it shows what was really recorded.
 */
const owing = async () =>
  aggregateLedgerCustomers(await loadDebtLedger()).map(({ name, balance }) => [name, balance]);

function orderOf(id: string) {
  const summary = { what: "سداد رصيد", price: "" };
  return {
    id,
    service: "telecom" as const,
    subject: REQUEST.phone,
    request: REQUEST,
    summary,
    quote: "",
    sentAt: Date.now(),
  };
}

async function startSale(customerName: string, id: string): Promise<void> {
  // The customer owes 1020, while the order's own amount is 1000. An expected 1,020 therefore
  // proves that the amount of the debt is used.
  await keepOrderDebt(scope, orderOf(id), { customerName, amount: 1020 });
  await keepOpenOrder(scope, orderOf(id));
}
/**
 * "open" leaves the outcome unknown, "pending" comes with the reference of an operation under way,
 * and "done" records the debt.
 */
const endSale = (id: string, kind: "open" | "pending" | "done", reply: ReplyEnvelope = {}) =>
  finishOrderDebt(scope, { kind, reply, order: orderOf(id), isResumed: false });

async function loseSale(customerName: string, id: string): Promise<void> {
  await startSale(customerName, id);
  await endSale(id, "open");
}

test("each open sale is asked about; recording one debt closes its order and no other", async () => {
  showNotice();
  await startSale("سالم", "1");
  await startSale("علي", "2");
  // Both sales are still under way, so there is nothing to ask yet.
  expect(notice()).toBe("");
  await act(() => endSale("1", "open"));
  await act(() => endSale("2", "open"));
  expect(notice()).toMatch(/للرقم 771 234 500 \(.*\d:\d\d.*على سالم: 1,020 ر.ي/);

  await press(/^التالي/);
  expect(notice()).toContain("على علي: 1,020 ر.ي");
  // After the second sale the button leads back to the first, so the debt recorded next is that of
  // the first customer.
  await press(/^التالي/);
  await press("نجحت العملية، سجّل الدين");
  await waitFor(() => expect(notice()).toContain("على علي"));
  expect(await owing()).toEqual([["سالم", 1020]]);
  // The order of the recorded sale is closed, the other one still waits for its answer.
  await waitFor(async () => expect(await readOpenOrders(scope)).toMatchObject([{ id: "2" }]));

  // A press that was meant for the number field below loses no debt.
  await press("لا تسجّل الدين");
  await act(() => pressInAlert("عدم تسجيل هذا الدين؟", "رجوع"));
  expect(notice()).toContain("على علي");
  await press("لا تسجّل الدين");
  // The alert names the customer and the amount, so the agent sees which debt is given up.
  expect(plain(await act(() => pressInAlert("عدم تسجيل هذا الدين؟", "لا تسجّله")))).toContain(
    "على علي: 1,020 ر.ي",
  );
  await waitFor(() => expect(notice()).toBe(""));
  expect(await owing()).toEqual([["سالم", 1020]]);
  // With the last sale settled, the stored entry is removed instead of being left as an empty
  // list.
  await waitFor(async () => expect(await storage.getItem(storageKey())).toBeNull());
});

/** Adds an operation for the sale's line to the log. It could come from this phone or from a colleague's. */
async function logSale(changes: object = {}, count = 1): Promise<string> {
  const operation = { title: "سداد رصيد", target: REQUEST.phone, status: "success", ...changes };
  const { refs } = await sandboxControl<{ refs: string[] }>("operations", {
    phone: account.phone,
    count,
    operation,
  });
  return refs[0] ?? "";
}

test("a lost sale never shows another operation of its line, not even one that the server's refusal names", async () => {
  // A successful operation for the same number from before the sale. Taking it for the sale's own
  // would suggest recording a debt for a sale that may have failed.
  const operationRef = await logSale();
  await startSale("سالم", "1");
  await endSale("1", "open", { operationRef });
  showNotice();
  await waitFor(() => expect(notice()).toContain("إن لم تجد هذا البيع في سجل العمليات بعد دقائق"));
  // The operation is in the log by now at the latest, so its absence from the notice isn't just a
  // matter of loading.
  await act(() => ledger.refreshOperationsForScope(scope));
  expect(notice()).not.toMatch(/ناجحة|حالة العملية/);
});

test("a sale whose outcome the app has missed is found by its order's reference; a refund isn't a success", async () => {
  await loseSale("سالم", "1");
  // Only the open order learns the reference, as the sale itself ended without one. The
  // operation's status is "success", but as a refund it must not lead to a debt.
  await markOrderPending(scope, "1", await logSale({ kind: "refund" }));
  showNotice();
  await waitFor(() => expect(notice()).toContain("حالة العملية في السجل: مسترجعة. لا دين على العميل"));
});

test("a sale that was pending shows its own result in the log, not that of another one", async () => {
  const operationRef = await logSale({ status: "pending" });
  // 25 successful operations for the same number follow, so neither the latest one nor a match by
  // number would give the right result.
  await logSale({}, 25);
  await startSale("سالم", "1");
  await endSale("1", "pending", { operationRef });
  const { rerender } = showNotice();
  await waitFor(() =>
    expect(notice()).toContain("حالة العملية في السجل: معلقة. انتظر نتيجتها قبل تسجيل الدين."),
  );

  // The operation fails while the notice is out of view. Once shown again, the notice has to
  // replace the pending state that it had read before.
  rerender(noticeOn(false));
  await sandboxControl("settle", { phone: account.phone, result: "failed" });
  rerender(noticeOn(true));
  await waitFor(() => expect(notice()).toContain("حالة العملية في السجل: فاشلة. لا دين على العميل"));
  expect(notice()).not.toMatch(/ناجحة|انتظر/);
  // Showing a failure doesn't settle the sale. It stays stored with its reference until the agent
  // decides.
  expect(await storage.getItem(storageKey())).toContain(operationRef);
});

test("while an operation is pending, the notice in view looks for its result", async () => {
  await startSale("سالم", "1");
  await endSale("1", "pending", { operationRef: "8123456789" });
  const pending = ledger.normalizeServerOperation({ ref: "8123456789", status: "pending" });
  // The first lookup fails as if offline, which must not end the search.
  const find = jest.spyOn(ledger, "findOperationByReference").mockRejectedValueOnce(new Error("offline"));
  const colourOf = (name: string) => screen.getByRole("button", { name }).style.backgroundColor;
  // Fake timers start only after the sale is stored, and before the notice sets its own.
  jest.useFakeTimers();
  showNotice();
  await act(() => jest.advanceTimersByTimeAsync(1000));
  // Recording the debt isn't suggested before the result is known.
  expect(colourOf("نجحت العملية، سجّل الدين")).toBe(colourOf("لا تسجّل الدين"));
  find.mockResolvedValue(pending);
  // The next lookup finds the operation still pending, so the agent is told to wait.
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(notice()).toContain("انتظر نتيجتها");
  find.mockResolvedValue({ ...pending, status: "success" });
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(notice()).toContain("حالة العملية في السجل: ناجحة.");
  // The button for recording stands out only once the success is known.
  expect(colourOf("نجحت العملية، سجّل الدين")).not.toBe(colourOf("لا تسجّل الدين"));
  // The failed lookup and two more within 81 seconds: the notice keeps looking, but not
  // constantly.
  expect(find).toHaveBeenCalledTimes(3);
  jest.useRealTimers();
  find.mockRestore();
});

test("a sale stays open until its debt is in the book, and is recorded once", async () => {
  await startSale("سالم", "1");
  // Each write through `multiSet` fails until `mockRestore`, as on a full phone.
  const full = jest.spyOn(storage, "multiSet").mockRejectedValue(new Error("database or disk is full"));
  expect(await endSale("1", "done")).toMatchObject({ state: "unrecorded" });

  showNotice();
  // The agent's attempt fails for the same reason. The message must say that the debt isn't
  // recorded and what to do about it.
  await press("نجحت العملية، سجّل الدين");
  await screen.findByText(/لم يُسجَّل الدين على سالم: 1,020 ر.ي.*احذف من الهاتف صورًا أو فيديوهات لا تحتاجها/s, {
    normalizer: plain,
  });
  await press("حسنًا");
  full.mockRestore();

  // The same sale is ended a second time, now with working storage. One debt of 1020, not 2040,
  // shows that the failed attempts left nothing behind.
  expect(await endSale("1", "done")).toMatchObject({ state: "recorded" });
  await waitFor(() => expect(notice()).toBe(""));
  expect(await owing()).toEqual([["سالم", 1020]]);
});

test("the agent is asked about sales of an earlier run, however old, unless their debt was recorded", async () => {
  const debt = { phone: REQUEST.phone, amount: 1020, timestamp: new Date(2026, 0, 5).getTime() };
  // Written straight to storage, as if the app had been closed with two sales open.
  const stored = ["1", "2"].map((id) => ({ id, debt: { ...debt, customerName: `عميل ${id}` } }));
  await storage.setItem(storageKey(), JSON.stringify(stored));
  // The debt's id is made from that of the sale, which is how the notice knows that sale 1 is
  // already in the book.
  await addDebtItem({ ...debt, customerName: "عميل 1", id: "debt-item-1", ownerKey: scope });
  showNotice();
  await waitFor(() => expect(notice()).toContain("عميل 2"));
  // With a single sale left, there is no button for the next one.
  expect(screen.queryByText(/^التالي/)).toBeNull();
  expect(await storage.getItem(storageKey())).not.toContain("عميل 1");
});

test("what a later version has stored of open sales isn't lost after the rollback of its update", async () => {
  const sale = { id: "1", debt: { customerName: "سالم", amount: 1020 }, branch: "عدن" };
  // The first sale has an additional field, the second has no `debt`, and the third has no `id`.
  const stored = JSON.stringify([sale, { id: "2", owed: 500 }, { key: "4", debt: sale.debt }]);
  await storage.setItem(storageKey(), stored);
  await startSale("علي", "3");
  // Starting a sale rewrites the list. The readable sale keeps its unknown `branch`, and the two
  // unreadable ones leave the list, but the whole former text is kept under a second key.
  expect(JSON.parse((await storage.getItem(storageKey())) ?? "")).toMatchObject([sale, { id: "3" }]);
  expect(await storage.getItem(`${storageKey()}:unreadable`)).toBe(stored);
});
