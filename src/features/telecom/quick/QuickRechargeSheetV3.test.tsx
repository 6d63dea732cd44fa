/*
 * Drives the quick recharge sheet as an agent does, from typing a number to the outcome of the
 * order. Requests go to the sandbox server, except where a test mocks a reply. openSheet signs in,
 * loads prices and catalogue and renders the sheet, so it comes first in each test. The other
 * helpers type and press, and expectBalance asks the server what was really paid. In the south an
 * amount of 500 costs 510, which turns 10,000 into 9,490.
 */
import { act, cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { useState } from "react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { AppContext, type AppContextValue } from "../../../frame/AppContext";
import { plain } from "../../../lib/testing/plain";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import type { UserInfo } from "../../../services/account/userInfo";
import { API } from "../../../services/api";
import { readOpenOrders } from "../../../services/openOrders";
import { getOperationsMutationVersion } from "../../../services/operations/mutations";
import { commitTelecomPolicy } from "../../../services/telecom/policy";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { isWorkUnderWay } from "../../../services/workUnderWay";
import QuickRechargeSheetV3 from "./QuickRechargeSheetV3";

/** Runs against the sandbox server, where the last two digits of the number select the outcome of an order. */

let account: SandboxAccount;
/**
 * Read by Shell while it renders, so it must be set before.
 */
let user: UserInfo;

/**
 * Keeps the sheet mounted while it is closed, and the button opens it again. That lets a test
 * check what a second opening starts with.
 */
function Shell() {
  const [isOpen, setIsOpen] = useState(true);
  const app = { userInfo: user } as unknown as AppContextValue;
  return (
    <SafeAreaProvider>
      <AppContext value={app}>
        <button onClick={() => setIsOpen(true)}>سريع</button>
        <QuickRechargeSheetV3 visible={isOpen} onClose={() => setIsOpen(false)} />
      </AppContext>
    </SafeAreaProvider>
  );
}

async function openSheet(region: "north" | "south" = "south"): Promise<void> {
  account = await signInToSandbox({ region, balance: 10_000 });
  user = { unique_id: account.unique_id, region, balance: 10_000 };
  // Loaded before rendering, so that the sheet finds prices and a catalogue at once.
  await API.refreshTelecomPolicy();
  await API.getTelecomCatalog(true);
  render(<Shell />);
  // Lets the promises of the first render settle inside act.
  await act(async () => undefined);
}

const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const enter = (name: string, value: string) => fireEvent.change(field(name), { target: { value } });
/**
 * Only the start of the label is compared, so the field is also found when its label goes on after
 * these words.
 */
const phoneField = () => screen.getByLabelText<HTMLInputElement>(/^رقم الهاتف/);
/** Once the field is left, the number is its placeholder. Whole numbers are pasted; only those can be. */
function enterPhone(phone: string): void {
  // For "7712" these are "7", "77", "771" and "7712".
  const typed = [...phone].map((_, place) => phone.slice(0, place + 1));
  for (const value of phone.length < 9 ? typed : [phone])
    fireEvent.change(phoneField(), { target: { value } });
  fireEvent.blur(phoneField());
}
/** Waits until the sheet accepts presses again, as a user does. */
async function press(name: string): Promise<void> {
  await waitFor(() => expect(screen.queryByRole("button", { busy: true })).toBeNull());
  // The whole text must match, so "تنفيذ" doesn't find "تنفيذ الفئة".
  await act(async () => void fireEvent.click(screen.getByText(name)));
}
/**
 * Asks the server, so it shows what was charged and not what the sheet believes.
 */
const expectBalance = async (balance: number) =>
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance });
/**
 * Finds the button under each of its names, for an amount, a fixed amount or a package.
 */
const canExecute = () => !screen.getByRole<HTMLButtonElement>("button", { name: /^تنفيذ/ }).disabled;

// The spies sit on the shared API object and would otherwise reach into the next test.
afterEach(() => jest.restoreAllMocks());

test("an amount is paid at the price shown; the number stays for the next order", async () => {
  // The number is pasted with its country code and the amount typed in Arabic digits; both must be
  // understood.
  await openSheet();
  enterPhone("+967 771 234 500");
  enter("المبلغ", "٥٠٠");
  expect(screen.getByText("510 ر.ي", { normalizer: plain })).toBeTruthy();
  await press("تنفيذ");
  await screen.findByText("تم تنفيذ السداد بنجاح.");
  await expectBalance(9490);
  expect(phoneField().placeholder).toContain("771 234 500");
  expect(within(screen.getByTestId("quick-success")).getByText(/771 234 500/)).toBeTruthy();
  // Only the amount is emptied. A second press therefore can't repeat the sale, while the number
  // is still at hand.
  expect(field("المبلغ").value).toBe("");

  // The first digit of the next number already hides the last success.
  enterPhone("7");
  expect(screen.queryByTestId("quick-success")).toBeNull();
});

test("an order whose reply was lost is never called failed, and trying again pays once", async () => {
  await openSheet();
  // The ending 08 loses the reply after the order was paid. The second press has to find that
  // order again: paying twice would leave 8,980 instead of 9,490.
  enterPhone("771234508");
  enter("المبلغ", "500");
  await press("تنفيذ");
  await screen.findByTestId("quick-pending");
  expect(screen.getByText(/تحقق من سجل العمليات/)).toBeTruthy();
  await press("تنفيذ");
  await screen.findByTestId("quick-success");
  await expectBalance(9490);
});

test("after an earlier order was resumed in vain, the next press asks again which order is meant", async () => {
  await openSheet();
  const lost = { success: false, network_error: true };
  // Two lost replies: one for the order of 1000, one for resuming it. The third press ends at the
  // question, so it needs none.
  jest.spyOn(API, "telecomRecharge").mockResolvedValueOnce(lost).mockResolvedValueOnce(lost);
  enterPhone("771234500");
  enter("المبلغ", "1000");
  await press("تنفيذ");
  await screen.findByTestId("quick-pending");
  // Another amount makes it unclear whether the agent means the open order or a new one, which is
  // why the sheet asks.
  enter("المبلغ", "500");
  await press("تنفيذ");
  await act(() => pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق"));
  await screen.findByTestId("quick-pending");
  await press("تنفيذ");
  await act(() => pressInAlert("طلب سابق لم تتأكد نتيجته", "رجوع"));
});

test("an order whose outcome arrives after the sheet was closed stays open", async () => {
  await openSheet();
  enterPhone("771234500");
  enter("المبلغ", "500");
  const path = "/api/telecom/recharge";
  // The delay leaves time to remove the sheet while the order is on its way.
  await sandboxControl("fault", { phone: account.phone, path, kind: "delay", delayMs: 300 });
  const sent = jest.spyOn(API, "telecomRecharge");
  await press("تنفيذ");
  await waitFor(() => expect(sent).toHaveBeenCalled());
  cleanup();
  // Waits for the reply itself, and then for the work that follows it, before the stored orders
  // are read.
  await sent.mock.results[0]?.value;
  await waitFor(() => expect(isWorkUnderWay()).toBe(false));
  // Nobody saw the outcome, so the order must still be on record to be resumed.
  expect(await readOpenOrders(`account:${account.unique_id}`)).toHaveLength(1);
});

test("a changed price is named and waits for another press", async () => {
  await openSheet();
  // With the ending 05 the server answers the first press with a new price, 1,050 for 1000.
  // Nothing is charged until the second press, after which 8,950 is left.
  enterPhone("771234505");
  enter("المبلغ", "1000");
  await press("تنفيذ");
  await screen.findByText(
    "تغير مبلغ العملية وتم تحديث البيانات. المبلغ الحالي 1,050 ر.ي. راجع المبلغ ثم نفذ مرة أخرى.",
    { normalizer: plain },
  );
  expect(screen.getByText("1,050 ر.ي", { normalizer: plain })).toBeTruthy();
  await press("تنفيذ");
  await screen.findByTestId("quick-success");
  await expectBalance(8950);
});

test("a price that is only loaded after the press needs another press", async () => {
  await openSheet();
  await act(async () => {
    // Empties the services of the stored policy, so no price is known when the button is pressed.
    await commitTelecomPolicy({ ...(await API.refreshTelecomPolicy()), services: {} });
  });
  enterPhone("771234500");
  enter("المبلغ", "500");
  await press("تنفيذ");
  await screen.findByText("تم تحديث الأسعار. المبلغ الحالي 510 ر.ي. راجع المبلغ ثم نفذ مرة أخرى.", {
    normalizer: plain,
  });
  expect(screen.getByText("510 ر.ي", { normalizer: plain })).toBeTruthy();
  // The first press only loaded the price. The agent hadn't seen it, so nothing may be paid yet.
  await expectBalance(10_000);
  await press("تنفيذ");
  await screen.findByTestId("quick-success");
  await expectBalance(9490);
});

test("without a connection, the price isn't called missing", async () => {
  await openSheet();
  await act(async () => {
    await commitTelecomPolicy({ ...(await API.refreshTelecomPolicy()), services: {} });
  });
  // Mocked only now, because the step before needs the real policy.
  jest.spyOn(API, "refreshTelecomPolicy").mockResolvedValue({ success: false, network_error: true });
  enterPhone("771234500");
  enter("المبلغ", "500");
  await press("تنفيذ");
  await screen.findByText(/تحقق من الاتصال/);
});

test("a sale that the wallet can't pay is refused, and balance and log are refreshed", async () => {
  await openSheet();
  // Only the server's balance changes; userInfo still says 10,000, so the refusal has to come from
  // the server.
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  enterPhone("771234500");
  enter("المبلغ", "500");
  const version = getOperationsMutationVersion();
  await press("تنفيذ");
  await screen.findByText("رصيدك لا يكفي لهذه العملية.");
  // Even a refused sale counts as one change, which tells the operations log to refresh.
  expect(getOperationsMutationVersion()).toBe(version + 1);
});

test("after a duplicate warning the order is only sent if the agent confirms it", async () => {
  await openSheet();
  enterPhone("771234588");
  enter("المبلغ", "500");
  await press("تنفيذ");
  await screen.findByText("تنبيه تكرار");
  // The warning alone must not cost anything.
  await expectBalance(10_000);
  fireEvent.click(screen.getByText("تنفيذ جديد"));
  await screen.findByTestId("quick-success");
  await expectBalance(9490);
});

test.each([
  ["771234502", "500", "quick-pending"],
  ["771234509", "500", "quick-error"],
  ["7712345", "500", "quick-error"],
  ["771234500", "49.99", "quick-error"],
])("the keyboard's done key sends the order, for %s with %s: %s", async (phone, amount, outcome) => {
  await openSheet();
  enterPhone(phone);
  enter("المبلغ", amount);
  // The done key calls execute directly and not through the button, so a disabled button doesn't
  // hold it back. The checks in execute have to refuse bad input themselves.
  await act(async () => void fireEvent.keyDown(field("المبلغ"), { key: "Enter" }));
  await screen.findByTestId(outcome);
  await expectBalance(outcome === "quick-pending" ? 9490 : 10_000);
});

test("with several recharge modes the agent chooses one for each number", async () => {
  await openSheet("north");
  enterPhone("731234500");
  enter("المبلغ", "100");
  // Number and amount are complete, but no mode is preselected when there are several.
  expect(canExecute()).toBe(false);
  await press("شحن فوري جملة ديلر");
  expect(canExecute()).toBe(true);
  // The next number forgets the mode, so it has to be chosen again even on the same network.
  enterPhone("731234501");
  enter("المبلغ", "100");
  expect(canExecute()).toBe(false);
});

test("a fixed amount is sold at its price, the smallest unless another is chosen", async () => {
  // Reads the selected card through its radio role, and throws unless exactly one is checked.
  const chosen = () => screen.getByRole("radio", { checked: true }).textContent;
  await openSheet();
  // Typed without leaving the field, unlike in enterPhone, to see the grouped number shown
  // elsewhere meanwhile.
  fireEvent.change(phoneField(), { target: { value: "711234500" } });
  // The digits in the field are only grouped once it is left.
  expect(screen.getByText(/711 234 500/)).toBeTruthy();
  fireEvent.blur(phoneField());
  await screen.findByText("فئة 500 ريال");
  await press("فئة 500 ريال");
  await press("تنفيذ الفئة");
  await screen.findByText("تم تنفيذ فئة السداد بنجاح.");
  // The 500 card costs 520, so 9,480 is left.
  await expectBalance(9480);
  expect(chosen()).toContain("فئة 500 ريال");
  // The card stays selected after the sale, but the button waits until a card is pressed again.
  // This keeps a second press from selling twice.
  expect(canExecute()).toBe(false);
  await press("فئة 500 ريال");
  expect(canExecute()).toBe(true);
  // Another number drops the choice and goes back to the default card.
  enterPhone("711234501");
  expect(chosen()).not.toContain("فئة 500 ريال");
  enterPhone("701234500");
  expect(chosen()).toContain("فئة 200 ريال");
});

test("after a refused order, the next customer's number doesn't get its amount", async () => {
  await openSheet();
  enterPhone("771234509");
  enter("المبلغ", "5000");
  await press("تنفيذ");
  await screen.findByTestId("quick-error");
  // The number is replaced in one step, as by pasting, without a digit being typed in between.
  fireEvent.change(phoneField(), { target: { value: "771234500" } });
  expect(field("المبلغ").value).toBe("");
  expect(canExecute()).toBe(false);

  enter("المبلغ", "5000");
  // One digit is corrected.
  for (const typed of ["77123450", "771234501"]) fireEvent.change(phoneField(), { target: { value: typed } });
  // Even a corrected digit empties the amount, since the sheet can't tell a correction from
  // another customer.
  expect(field("المبلغ").value).toBe("");
});

test("an amount that was chosen for half a number isn't the next customer's", async () => {
  await openSheet();
  enterPhone("7712");
  fireEvent.click(screen.getByText("500"));
  // Throws without a match, so it proves that the quick amount was taken before the number
  // changes.
  screen.getByLabelText("المبلغ 500");
  enterPhone("771234500");
  expect(field("المبلغ").value).toBe("");
});

test("a Yemen 4G package is sold by its size", async () => {
  await openSheet();
  enterPhone("101234500");
  await screen.findByText("15");
  // Unlike the fixed amounts, no package is selected in advance. Pressing a size selects one.
  expect(canExecute()).toBe(false);
  await press("15");
  expect(screen.getByRole("radio", { name: /باقة انترنت 15 جيجا/, checked: true })).toBeTruthy();
  await press("تنفيذ الباقة");
  await screen.findByText("تم تنفيذ الباقة بنجاح.");
  // The package costs 2,448, so 7,552 is left.
  await expectBalance(7552);
});

test("choosing another package of the same size hides the last outcome", async () => {
  await openSheet();
  // The ending 09 is refused here as well, which leaves an outcome to hide.
  enterPhone("101234509");
  await screen.findByText("15");
  await press("15");
  await press("تنفيذ الباقة");
  await screen.findByTestId("quick-error");
  await press("باقة انترنت 15 جيجا");
  expect(screen.queryByTestId("quick-error")).toBeNull();
});

test("a catalogue without the needed entries is loaded once per opening, and nothing incomplete is sold", async () => {
  await openSheet();
  // Has a name and prices but is still too incomplete to be sold, which only shows at the press.
  const category = {
    offerId: "C1",
    name: "فئة",
    price: 107,
    providerAmount: 100,
    execution_profile: "south_credit_categories",
  };
  // The entry under ym is always there, and a sabafon number must not be offered it.
  const catalogOf = (packages: object[]) => ({
    schemaVersion: 2,
    categories: {},
    packages: { sabafon: { credit: packages }, ym: { day: [category] } },
  });
  const load = jest.spyOn(API, "getTelecomCatalog").mockResolvedValue(catalogOf([]));
  const send = jest.spyOn(API, "telecomPackage");
  enterPhone("711234500");
  await screen.findByText("لا توجد فئات سداد متاحة لهذه الشبكة في منطقتك.");
  enterPhone("711234501");
  // A second number of the same network doesn't load the still empty catalogue again.
  expect(load).toHaveBeenCalledTimes(1);

  await act(async () => void fireEvent.click(screen.getByLabelText("إغلاق")));
  load.mockResolvedValue(catalogOf([category]));
  await press("سريع");
  // The number is forgotten when the sheet is closed.
  expect(field("رقم الهاتف").value).toBe("");
  enterPhone("711234500");
  await screen.findByText("فئة");
  await press("تنفيذ الفئة");
  await screen.findByText(/بيانات فئة السداد غير مكتملة/);
  expect(send).not.toHaveBeenCalled();
  // One call with false for each opening, then one with true before the incomplete entry is
  // refused. The load in openSheet came before the spy and isn't counted.
  expect(load.mock.calls).toEqual([[false], [false], [true]]);
});
