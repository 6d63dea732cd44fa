/*
 * Drives the order sheet as an agent would, by pressing its visible texts, and checks the
 * messages, the wallet balance and the debts book. Each test starts with a new sandbox account
 * holding 10,000, and the recharge of 1,000 costs 1,020. The endings of the phone numbers used
 * here mean: 00 pays, 02 stays pending, 05 names a new price, 07 suggests another package, 08
 * loses the reply, 09 refuses and 88 warns of a duplicate. Unmounting and rendering again stands
 * for entering an order anew, while open attempts and debts outlive the sheet.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { useEffect, useState } from "react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { AppContext, type AppContextValue } from "../../../../frame/AppContext";
import { rialsText } from "../../../../lib/money";
import { plain } from "../../../../lib/testing/plain";
import { asList, asRecord } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import type { UserInfo } from "../../../../services/account/userInfo";
import { API } from "../../../../services/api";
import { getOperationsMutationVersion } from "../../../../services/operations/mutations";
import { getTelecomPolicySnapshot, subscribeTelecomPolicy } from "../../../../services/telecom/policy";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../../services/testing/sandbox";
import { aggregateLedgerCustomers } from "../../../debts/model/summaries";
import { addDebtItem, loadDebtLedger } from "../../../debts/store";
import { loadOpenCreditSales } from "../../../debts/openSales/openCreditSales";
import type { ModalConfig, TelecomOrderDraft } from "../draft";
import { buildPackageDraft, quotePackageWalletAmount } from "../packageDraft";
import { ConfirmModalV3 } from "./ConfirmModalV3";

/** Runs against the sandbox server, where the last two digits of the number select the outcome of an order. */

const recharge: TelecomOrderDraft = {
  name: "سداد رصيد",
  isRecharge: true,
  providerAmount: 1000,
  serviceKey: "ym.recharge_standard",
  rechargeMode: "recharge_standard",
};

/**
 * Both are set by `beforeEach`, and Workspace reads `user` when it first renders, so a test must
 * not render before that.
 */
let account: SandboxAccount;
let user: UserInfo;

/**
 * Plays the part of the screen around the sheet. It owns the modal config, so the sheet can
 * replace its draft or close itself, and it passes on policies that arrive while the sheet is
 * open. The context holds just the user and its setter, hence the cast.
 */
function Workspace({ draft, phone }: { draft: TelecomOrderDraft; phone: string }) {
  const [userInfo, setUserInfo] = useState<UserInfo | null>(user);
  const [policy, setPolicy] = useState(getTelecomPolicySnapshot("south"));
  const [modalConfig, setModalConfig] = useState<ModalConfig>({ visible: true, pkg: draft });
  useEffect(() => subscribeTelecomPolicy(setPolicy), []);
  const app = { userInfo, setUserInfo } as unknown as AppContextValue;
  return (
    <SafeAreaProvider>
      <AppContext value={app}>
        <p data-testid="balance">{String(userInfo?.balance)}</p>
        <ConfirmModalV3
          modalConfig={modalConfig}
          setModalConfig={setModalConfig}
          phoneData={{ phone }}
          telecomPolicy={policy}
          northExchangeRate={0}
        />
      </AppContext>
    </SafeAreaProvider>
  );
}

/** Waits until the page is complete, as a user does. */
async function press(name: string): Promise<void> {
  // The empty `act` lets pending promises and state updates settle first. findByText then waits
  // for the text, and fails if several elements match it.
  await act(async () => undefined);
  fireEvent.click(await screen.findByText(name));
}
/**
 * This is the balance that the app shows. Tests that need the server's own figure read it through
 * `syncWorkerUser`.
 */
const balance = () => Number(screen.getByTestId("balance").textContent);

// Puts the real API calls back, so that a spy or mocked reply can't leak into the next test.
afterEach(() => jest.restoreAllMocks());

// The stored user must match the signed-in account, as the debts book refuses entries when another
// user is stored. The policy is fetched before any render because Workspace takes its first
// snapshot from it.
beforeEach(async () => {
  account = await signInToSandbox({ balance: 10_000 });
  user = { unique_id: account.unique_id, id: account.id, balance: 10_000 };
  await storage.setItem("@sarvo_user_info", JSON.stringify(user));
  await API.refreshTelecomPolicy();
});

/**
 * Switches the sheet to a sale on credit and enters the customer. Waiting for the ledger lets its
 * load finish before the name is typed.
 */
async function sellOnCredit(customer: string): Promise<void> {
  await press("تسجيل آجل");
  await act(() => loadDebtLedger());
  fireEvent.change(screen.getByPlaceholderText("اسم العميل"), { target: { value: customer } });
}

const debtors = async () => aggregateLedgerCustomers(await loadDebtLedger());

test("a sale on credit is paid, booked as a debt and shown with its reference", async () => {
  render(<Workspace draft={recharge} phone="771234500" />);
  // A name of nothing but "ـ" (tatweel) counts as empty.
  await sellOnCredit(" ـ ");
  // This press must stop at the name check without sending anything. The balance further down
  // would show a payment made here.
  await press("تنفيذ");
  await screen.findByText("أدخل اسم العميل.");
  await press("حسنًا");
  fireEvent.change(screen.getByPlaceholderText("اسم العميل"), { target: { value: "سالم" } });
  await press("تنفيذ");
  await screen.findByText("تم التنفيذ");
  // 10,000 less one payment of 1,020.
  expect(balance()).toBe(8980);
  // The customer owes the wallet price of 1,020, not the 1,000 credited to the line.
  const [debtor] = await debtors();
  expect(debtor).toMatchObject({ name: "سالم", balance: 1020, phones: ["771234500"] });
  // The reference on the card is the `sourceId` of the debt, which ties the sale to its entry in
  // the book.
  expect(screen.getByText(debtor!.debtItems[0]!.sourceId)).toBeTruthy();

  await press("تم");
  expect(screen.queryByTestId("order-sheet")).toBeNull();
});

test("a press marks the name that the book has for the number, so that another one replaces it", async () => {
  const ownerKey = `account:${account.unique_id}`;
  await addDebtItem({ customerName: "منى", phone: "771234500", amount: 500, ownerKey });
  render(<Workspace draft={recharge} phone="771234500" />);
  await press("تسجيل آجل");
  const field = await screen.findByDisplayValue<HTMLInputElement>("منى");
  // Returns the part of the name that is selected after a press. The timeout of zero lets work
  // that was queued on focus run before the field is left, and the selection can still be read
  // after the blur.
  const markedByPress = async () => {
    act(() => field.focus());
    await act(() => new Promise((resolve) => setTimeout(resolve)));
    act(() => field.blur());
    return field.value.slice(field.selectionStart ?? 0, field.selectionEnd ?? 0);
  };
  expect(await markedByPress()).toBe("منى");
  fireEvent.change(field, { target: { value: "سعاد" } });
  // A name that the agent typed isn't marked, so the next press can correct it without wiping it.
  expect(await markedByPress()).toBe("");
});

test("an order whose reply was lost is never called failed, and trying again pays once", async () => {
  render(<Workspace draft={recharge} phone="771234508" />);
  await press("تنفيذ");
  await screen.findByText("لم يصل رد مكتمل من الخادم. تحقق من سجل العمليات قبل إعادة التنفيذ.");
  expect(screen.getByTestId("order-pending")).toBeTruthy();
  // The server has already carried out the first order, so this press has to resume it instead of
  // paying anew.
  await press("إعادة المحاولة");
  await screen.findByText("تم التنفيذ");
  expect(screen.getByText(/اكتمل الطلب السابق/)).toBeTruthy();
  // Asks the server, since the page alone couldn't prove that two sends cost 1,020 once.
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 8980 });
});

test.each([
  ["after a lost reply", "771234508"],
  ["while the first is pending", "771234502"],
])(
  "%s the same order, entered again, asks which one is meant, and a new one is paid, too",
  async (_when, phone) => {
    const first = render(<Workspace draft={recharge} phone={phone} />);
    await press("تنفيذ");
    await screen.findByTestId("order-pending");
    // Removes the sheet with its state, so the question below can't come from anything the
    // component remembers.
    first.unmount();

    render(<Workspace draft={recharge} phone={phone} />);
    await press("تنفيذ");
    await screen.findByText("طلب سابق لم تتأكد نتيجته");
    fireEvent.click(screen.getByText("رجوع"));
    // Going back ends the run without a result. The earlier order stays open, which is why the
    // next press asks again.
    await waitFor(() => expect(screen.queryByText("جاري التنفيذ")).toBeNull());
    expect(screen.queryByText("تم التنفيذ")).toBeNull();

    await press("تنفيذ");
    await screen.findByText("طلب سابق لم تتأكد نتيجته");
    await press("عملية جديدة");
    await screen.findByTestId("order-pending");
    // Both orders are charged, although neither has a confirmed outcome on screen: 10,000 - 2 ×
    // 1,020 = 7,960.
    expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - 2 * 1020 });
  },
);

test("the agent is asked about a sale on credit without a reply until its resumed order records the debt", async () => {
  const scope = `account:${account.unique_id}`;
  // Lists the customer of each credit sale whose debt isn't settled yet, and whether its order is
  // still running.
  const asked = async () =>
    (await loadOpenCreditSales(scope)).map(({ debt, isUnderWay }) => [debt.customerName, isUnderWay]);

  const first = render(<Workspace draft={recharge} phone="771234508" />);
  await sellOnCredit("سالم");
  await press("تنفيذ");
  await screen.findByText(/لم يُسجَّل الدين على العميل بعد/);
  // The order is no longer under way but has no outcome, so the sale must be kept for a later
  // question.
  expect(await asked()).toEqual([["سالم", false]]);
  first.unmount();

  render(<Workspace draft={recharge} phone="771234508" />);
  await sellOnCredit("سالم");
  await press("تنفيذ");
  // Follows the previous order instead of starting a new one, so its sale and the new entry must
  // end in one debt.
  fireEvent.click(await screen.findByText("متابعة السابق"));
  await screen.findByText("تم التنفيذ");
  expect(await debtors()).toMatchObject([{ name: "سالم", balance: 1020 }]);
  // Once the debt is in the book, nothing may be left to ask, or the agent could record it twice.
  expect(await asked()).toEqual([]);
});

test("a resumed package shows what the wallet paid, although the form would have charged the line", async () => {
  const { packages } = asRecord(await API.getTelecomCatalog());
  const [wanted] = Object.values(asRecord(asRecord(packages).ym))
    .flatMap(asList)
    .map(asRecord);
  const terms = { network: "ym", policy: getTelecomPolicySnapshot("south"), northRate: 0 };
  const quote = quotePackageWalletAmount(wanted!, 0, terms)!;
  render(<Workspace draft={buildPackageDraft(wanted!, quote, 0)} phone="771234508" />);
  await press("تنفيذ");
  await screen.findByTestId("order-pending");
  await press("تم");
  // Who pays isn't part of orderIdentity, so the package paid from the line still counts as the
  // same order as the open one from the wallet.
  await press("من رصيد الشريحة");
  await press("تنفيذ");
  await screen.findByText("طلب سابق لم تتأكد نتيجته");
  await press("متابعة السابق");
  await screen.findByText("تم التنفيذ");
  // The resumed order was sent as a wallet payment, so its price is shown. By the form's choice,
  // paidAmount would give 0.
  expect(screen.getByText(plain(rialsText(quote.walletAmount, 2)), { normalizer: plain })).toBeTruthy();
});

// Here the server itself answers the first press with a new price, unlike the later test where a
// new policy arrives before the press.
test("a changed price waits for another press, and a debt at the old price follows it", async () => {
  render(<Workspace draft={recharge} phone="771234505" />);
  await sellOnCredit("سالم");
  await press("تنفيذ");
  await screen.findByText("المبلغ الحالي هو 1,050 ر.ي. راجعه ثم اضغط تنفيذ مرة أخرى.", { normalizer: plain });
  await press("حسنًا");
  // The first press must cost nothing, as the agent had agreed to 1,020 and not to 1,050.
  expect(balance()).toBe(10_000);
  expect(plain(screen.getByTestId("order-amount").textContent)).toBe("1,050 ر.ي");

  await press("تنفيذ");
  await screen.findByText("تم التنفيذ");
  // The debt was entered while the price was 1,020, and must rise with it, or the agent would lose
  // 30.
  expect(await debtors()).toMatchObject([{ name: "سالم", balance: 1050 }]);
});

test("a paid order stays paid when the debts book refuses the debt", async () => {
  render(<Workspace draft={recharge} phone="771234500" />);
  await sellOnCredit("سالم");
  // Changing the stored user after the ledger has loaded makes the book refuse the debt, while the
  // payment itself still goes through.
  await storage.setItem("@sarvo_user_info", JSON.stringify({ unique_id: "another" }));
  await press("تنفيذ");
  await screen.findByText(/لم يُسجَّل الدين على العميل/);
  expect(screen.getByText("تم التنفيذ")).toBeTruthy();
  // Saving the new balance must not overwrite the stored data of the other user.
  expect(JSON.parse((await storage.getItem("@sarvo_user_info")) ?? "")).toEqual({ unique_id: "another" });
});

test("after a duplicate warning the order is only sent if the agent confirms it", async () => {
  render(<Workspace draft={recharge} phone="771234588" />);
  await press("تنفيذ");
  await screen.findByText("تنبيه تكرار");
  // The warning refers to an earlier order, so nothing has been paid for this one yet.
  expect(balance()).toBe(10_000);
  await press("تنفيذ جديد");
  await screen.findByText("تم التنفيذ");
  expect(balance()).toBe(8980);
});

// The last column says whether the card mentions a debt still to be recorded. That holds while the
// order may yet succeed. After a refusal there is nothing left to owe.
test.each([
  ["771234502", "العملية قيد التحقق", true],
  ["771234508", "تعذر الاتصال", true],
  ["771234509", "لم تكتمل العملية", false],
])(
  "the outcome of an order for %s is %j without a debt, and its card says so: %s",
  async (phone, title, isOpen) => {
    render(<Workspace draft={recharge} phone={phone} />);
    await sellOnCredit("سالم");
    await press("تنفيذ");
    await screen.findByText(title);
    // No debt is booked before success is known, whether the order is open or refused.
    expect(await debtors()).toEqual([]);
    expect(screen.queryByText(/لم يُسجَّل الدين على العميل بعد/) !== null).toBe(isOpen);
  },
);

test("a price that arrives while the sheet is open waits for another press, and the debt follows it", async () => {
  render(<Workspace draft={recharge} phone="771234500" />);
  await sellOnCredit("سالم");
  // Changes the policy on the server alone. The refresh below brings it into the open sheet
  // through the subscription in Workspace.
  await sandboxControl("policy", { phone: account.phone });
  await act(() => API.refreshTelecomPolicy());
  await press("تنفيذ");
  await screen.findByText("المبلغ الحالي هو 1,050 ر.ي. راجعه ثم اضغط تنفيذ مرة أخرى.", { normalizer: plain });
  await press("حسنًا");
  // The sheet had shown 1,020 when it was opened, so the first press under the new policy just
  // presents 1,050.
  expect(balance()).toBe(10_000);

  await press("تنفيذ");
  await screen.findByText("تم التنفيذ");
  expect(await debtors()).toMatchObject([{ name: "سالم", balance: 1050 }]);
});

test("trying again after a refusal doesn't pay a new price before it was shown", async () => {
  render(<Workspace draft={recharge} phone="771234509" />);
  await press("تنفيذ");
  await screen.findByText("لم تكتمل العملية");
  await sandboxControl("policy", { phone: account.phone });
  await act(() => API.refreshTelecomPolicy());
  // The spy is set after the refused order, so it counts just what the retry sends.
  const sent = jest.spyOn(API, "telecomRecharge");
  await press("إعادة المحاولة");
  await screen.findByText("المبلغ الحالي هو 1,050 ر.ي. راجعه ثم اضغط تنفيذ مرة أخرى.", { normalizer: plain });
  expect(plain(screen.getByTestId("order-amount").textContent)).toBe("1,050 ر.ي");
  // The retry has to stop before the request. A check of the balance alone would miss an order
  // that was sent and refused.
  expect(sent).not.toHaveBeenCalled();
});

test("trying again after a refusal doesn't resume an earlier customer's open order", async () => {
  const first = render(<Workspace draft={recharge} phone="771234500" />);
  // The mocked reply leaves the first order open without reaching the sandbox, whose number ending
  // in 00 would have paid it.
  jest.spyOn(API, "telecomRecharge").mockResolvedValueOnce({ success: false, network_error: true });
  await press("تنفيذ");
  await screen.findByTestId("order-pending");
  first.unmount();

  render(<Workspace draft={recharge} phone="771234500" />);
  jest.spyOn(API, "telecomRecharge").mockResolvedValueOnce({ success: false, error: "فشلت العملية." });
  await press("تنفيذ");
  fireEvent.click(await screen.findByText("عملية جديدة"));
  fireEvent.click(await screen.findByText("إعادة المحاولة"));
  // The retry belongs to the second order, but the first has the same phone and amount and is
  // still open. The agent must choose, as resuming it silently would mix up two customers.
  await screen.findByText("طلب سابق لم تتأكد نتيجته");
});

test("an order that the wallet can't pay is refused, and balance and log are refreshed", async () => {
  // The server's balance drops to 0 while the page still holds 10,000, so the app starts from an
  // outdated figure.
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  render(<Workspace draft={recharge} phone="771234500" />);
  const version = getOperationsMutationVersion();
  await press("تنفيذ");
  await screen.findByText("رصيدك لا يكفي لهذه العملية.");
  // The version rises by exactly one, which tells the operations log to reload even though the
  // order was refused.
  expect(getOperationsMutationVersion()).toBe(version + 1);
});

test("a question that arrives after the sheet was closed isn't asked", async () => {
  const path = "/api/telecom/recharge";
  // The delay of 300 ms leaves time to close the sheet between request and reply.
  await sandboxControl("fault", { phone: account.phone, path, kind: "delay", delayMs: 300 });
  const { unmount } = render(<Workspace draft={recharge} phone="771234588" />);
  const sent = jest.spyOn(API, "telecomRecharge");
  await press("تنفيذ");
  // The request has to be under way before the sheet goes, or there would be no late reply to
  // test.
  await waitFor(() => expect(sent).toHaveBeenCalled());
  unmount();
  await sent.mock.results[0]!.value;
  // Waiting for the reply and then for another call gives the code behind the reply time to run.
  // Without that, the check below could pass too early.
  await act(() => API.refreshTelecomPolicy());
  expect(screen.queryByText("تنبيه تكرار")).toBeNull();
});

test("the package that suits the line replaces the refused one", async () => {
  const { packages } = asRecord(await API.getTelecomCatalog());
  // The catalogue's first package is the one the server will suggest, and the second is the one
  // ordered and refused.
  const [suitable, wanted] = Object.values(asRecord(asRecord(packages).ym))
    .flatMap(asList)
    .map(asRecord);
  const policy = getTelecomPolicySnapshot("south");
  const quote = quotePackageWalletAmount(wanted!, 300, { network: "ym", policy, northRate: 0 });
  render(<Workspace draft={buildPackageDraft(wanted!, quote!, 300)} phone="771234507" />);
  await sellOnCredit("سالم");
  await press("تنفيذ");
  await screen.findByText(new RegExp(`البديل المناسب: ${String(suitable!.name)}`));
  await press("مراجعة البديل");
  expect(screen.getByText(String(suitable!.name))).toBeTruthy();
  // The sale on credit was entered for the refused package, so its form must not carry over to the
  // replacement.
  expect(screen.queryByPlaceholderText("اسم العميل")).toBeNull();

  await press("من رصيد الشريحة");
  expect(screen.getByTestId("order-amount").textContent).toBe("رصيد الشريحة");
  await press("تنفيذ");
  await screen.findByText("تم التنفيذ");
  // The line pays for the replacement, so the wallet keeps its full 10,000.
  expect(balance()).toBe(10_000);
});

test("the refusal of a resumed package names it, instead of calling the one in the form unsuitable", async () => {
  const { packages } = asRecord(await API.getTelecomCatalog());
  const [suitable, lost] = Object.values(asRecord(asRecord(packages).ym))
    .flatMap(asList)
    .map(asRecord);
  const terms = { network: "ym", policy: getTelecomPolicySnapshot("south"), northRate: 0 };
  // The default covers an entry missing from the catalogue, which the destructuring above types as
  // possibly undefined.
  const draftOf = (pkg = {}) => buildPackageDraft(pkg, quotePackageWalletAmount(pkg, 0, terms)!, 0);
  // The sandbox never sees this first send, so its refusal comes when the order is resumed.
  jest.spyOn(API, "telecomPackage").mockResolvedValueOnce({ success: false, network_error: true });
  const first = render(<Workspace draft={draftOf(lost)} phone="771234507" />);
  await press("تنفيذ");
  await screen.findByTestId("order-pending");
  first.unmount();

  render(<Workspace draft={draftOf(suitable)} phone="771234507" />);
  await press("تنفيذ");
  fireEvent.click(await screen.findByText("متابعة السابق"));
  // The form holds the suitable package while the refusal concerns the lost one. Naming the lost
  // one keeps the agent from dropping the right package.
  expect((await screen.findByTestId("order-pending")).textContent).toContain(String(lost!.name));
});
