/*
 * Renders the whole telecom workspace and uses it as a cashier would: enter a number, read the
 * line's loan, choose a package or an amount, and open the confirmation. `openWorkspace` prepares
 * the stored user and the policy before it renders, and the small helpers below it type, paste and
 * press. Many tests hold back or replace a single API reply to check that a late or failed answer
 * doesn't disturb the number or order now on the screen. The prices follow from one rule: the
 * wallet pays 2 percent more than the operator's amount.
 */
import { act, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { AppContext, type AppContextValue } from "../../frame/AppContext";
import type { AppNavigation } from "../../frame/navigation";
import { plain } from "../../lib/testing/plain";
import * as clipboard from "../../platform/clipboard";
import * as keyboard from "../../platform/keyboard";
import { storage } from "../../platform/storage";
import { sandboxRecords } from "../../platform/web/sandboxControls";
import { API } from "../../services/api";
import { notifyMovedMoney } from "../../services/operations/mutations";
import type { ReplyEnvelope } from "../../services/replies";
import { commitTelecomPolicy, getTelecomPolicySnapshot } from "../../services/telecom/policy";
import { sandboxControl } from "../../services/testing/sandbox";
import { signInBeforeEach } from "../../services/testing/signInBeforeEach";
import { saveLoanVoiceSettings } from "./loanAlert/loanVoiceSettings";
import { TelecomWorkspaceScreen } from "./TelecomWorkspaceScreen";

/** Runs against the sandbox server: a line ending in 7 owes a loan of 300, and one ending in 1 can't be queried. */

const { account } = signInBeforeEach({ balance: 10_000 });

/**
 * The user and the policy must be in place before rendering, so that the first render already
 * finds them. The context and the navigation are cast because they hold just the few members given
 * here.
 */
async function openWorkspace({ isClipboardEnabled = false } = {}) {
  const userInfo = { unique_id: account.unique_id, region: "south" };
  await storage.setItem("@sarvo_user_info", JSON.stringify(userInfo));
  await API.refreshTelecomPolicy();
  const setUserInfo = () => undefined;
  const app = { userInfo, setUserInfo, isClipboardEnabled } as unknown as AppContextValue;
  const navigation = { goBack: () => true } as unknown as AppNavigation;
  const page = render(
    <SafeAreaProvider>
      <AppContext value={app}>
        <TelecomWorkspaceScreen navigation={navigation} />
      </AppContext>
    </SafeAreaProvider>,
  );
  await settle();
  return page;
}

/**
 * Waits 50 ms of real time, so that replies and effects can finish. Tests need this before they
 * check that something did not happen, since there is nothing to wait for then.
 */
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 50)));
const field = () => screen.getByLabelText<HTMLInputElement>(/^رقم الهاتف/);
const amountField = () => screen.getByLabelText<HTMLInputElement>("مبلغ السداد");
const enter = (input: HTMLInputElement, value: string) => fireEvent.change(input, { target: { value } });
const press = (name: string | RegExp) => fireEvent.click(screen.getByText(name));

/**
 * Reads the field again before each digit, so every digit is added to what the field made of the
 * one before. This shows when the field drops a digit or starts a new number.
 */
function typeNumber(digits: string): void {
  act(() => field().focus());
  for (const digit of digits) enter(field(), field().value + digit);
}

/** Pastes the number into the field. Once the field is left, the number is its placeholder. */
function pasteNumber(phone: string): void {
  act(() => field().focus());
  enter(field(), phone);
  act(() => field().blur());
}
/**
 * Needs no `expect`, because `getByLabelText` throws if the label is missing. The number stands
 * between left-to-right marks and in groups of three digits, such as "771 234 567".
 */
const expectNumber = (phone: string) => screen.getByLabelText(`رقم الهاتف \u200E${phone}\u200E`);

test("a typed number is queried once per visit to the packages tab, and so is the next number", async () => {
  const query = jest.spyOn(API, "checkTelecomOffer");
  await openWorkspace();
  typeNumber("771234567");
  await screen.findByText("سلفة 300 ر.ي", { normalizer: plain });
  // Nine digits were entered one by one, but the incomplete numbers before the last digit caused
  // no query.
  expect(query).toHaveBeenCalledTimes(1);

  press("السداد");
  press("الباقات");
  await waitFor(() => expect(query).toHaveBeenCalledTimes(2));
  pasteNumber("100234567");
  await settle();
  expect(screen.queryByText("سلفة 300 ر.ي", { normalizer: plain })).toBeNull();
  // Still the two queries of the first number: this one isn't queried by itself, and the loan of
  // the previous line is gone. The button below asks for it.
  expect(query).toHaveBeenCalledTimes(2);
  fireEvent.click(screen.getByLabelText("استعلام عن الخط"));
  await screen.findByText("المتبقي من الباقة");
});

test("a late line query of the previous number isn't shown for the next one", async () => {
  let answerLate: () => void = () => undefined;
  // Taken before the spy is set; otherwise the mock would call itself.
  const ask = API.checkTelecomOffer;
  jest.spyOn(API, "checkTelecomOffer").mockImplementation(async (phone, network) => {
    const reply = await ask(phone, network);
    // Holds back the first number's reply after it was fetched, so that it can arrive after the
    // reply for the second number.
    if (phone === "771234567") await new Promise<void>((resolve) => (answerLate = resolve));
    return reply;
  });
  await openWorkspace();
  pasteNumber("771234567");
  pasteNumber("771234562");
  await screen.findByText("بدون سلفة");
  await act(async () => answerLate());
  await settle();
  expect(screen.getByText("بدون سلفة")).toBeTruthy();
});

test("the line's loan is said aloud once, by the current settings", async () => {
  await openWorkspace();
  await saveLoanVoiceSettings({ enabled: true, profile: "female" });
  pasteNumber("771234567");
  await screen.findByText("سلفة 300 ر.ي", { normalizer: plain });
  await waitFor(() => expect(sandboxRecords.loanSounds).toHaveLength(1));
  // Set after the first query, so `results[0]` is the query that the button starts. Awaiting it
  // makes sure that the reply was there before the sounds are counted.
  const query = jest.spyOn(API, "checkTelecomOffer");
  fireEvent.click(screen.getByLabelText("استعلام عن الخط"));
  await act(async () => void (await query.mock.results[0]?.value));
  await settle();
  await saveLoanVoiceSettings({ enabled: false });
  pasteNumber("771234560");
  await screen.findByText("بدون سلفة");
  await settle();
  // One entry for three queries: asking again about the same line adds no sound, and neither does
  // the next line, which has no loan and is entered with the voice switched off.
  expect(sandboxRecords.loanSounds).toEqual([{ profile: "female", state: "hasLoan", volume: 1 }]);
});

test("a copied request fills in the number, the amount and the tab, but only once", async () => {
  jest.spyOn(clipboard, "readClipboard").mockResolvedValue("اشحن 1,500 ريال للرقم 771234567");
  const page = await openWorkspace({ isClipboardEnabled: true });
  await waitFor(() => expectNumber("771 234 567"));
  screen.getByLabelText("مبلغ السداد 1500");
  expect(screen.getByText(/تم إدخال الرقم/)).toBeTruthy();
  pasteNumber("733111222");
  expect(screen.queryByText(/تم إدخال الرقم/)).toBeNull();
  page.unmount();

  await openWorkspace({ isClipboardEnabled: true });
  await settle();
  // A string must match the whole label, so this one finds the field only while it holds no
  // number. The clipboard still has the same text, but it was already used.
  screen.getByLabelText("رقم الهاتف");
});

test("a locked workspace explains how to unlock it", async () => {
  await storage.setItem("@sarvo_telecom_execution_locked_v1", "1");
  await openWorkspace();
  press("السداد");
  pasteNumber("771234560");
  enter(amountField(), "1000");
  press("متابعة");
  fireEvent.click(await screen.findByText("تنفيذ"));
  await screen.findByText(/اضغط مطولًا على الأيقونة فوق «أدخل رقم الهاتف»/);
  fireEvent.click(await screen.findByText("تم"));
  fireEvent.click(screen.getByLabelText("إغلاق"));

  // The hint describes the icon above the empty number field, so the number is removed before the
  // icon is looked up.
  fireEvent.click(screen.getByLabelText("حذف الرقم"));
  press("الباقات");
  const icon = screen.getByLabelText("تبديل قفل تنفيذ الاتصالات");
  // No mouse-up follows, so the press lasts until it counts as a long one. The stored lock then
  // changes from "1" to "0".
  fireEvent.mouseDown(icon, { button: 0, buttons: 1 });
  await waitFor(async () => expect(await storage.getItem("@sarvo_telecom_execution_locked_v1")).toBe("0"));
});

test("a recharge shows what the wallet pays, also through the north, and opens its confirmation", async () => {
  await openWorkspace();
  press("السداد");
  pasteNumber("771234560");
  enter(amountField(), "1,000.50");
  // The comma and the decimals are dropped while the point stays. The price is that of 1000: 1000
  // × 1.02 = 1,020.
  expect(amountField().value).toBe("1000.");
  expect(plain(screen.getByTestId("recharge-wallet-amount").textContent)).toBe("1,020 ر.ي");

  press("عبر الشمال");
  const northPrice = screen.getByTestId("recharge-wallet-amount").textContent;
  expect(plain(northPrice)).not.toBe("1,020 ر.ي");
  press("متابعة");
  // Compares the unchanged texts, so the confirmation must show exactly the price that the form
  // showed for the north.
  expect((await screen.findByTestId("order-amount")).textContent).toBe(northPrice);
  screen.getByText("يمن موبايل · عبر الشمال");
  fireEvent.click(screen.getByLabelText("إغلاق"));

  // The next customer's number, pasted over the previous one.
  pasteNumber("771234501");
  // A new number must not inherit the previous customer's amount or the route through the north.
  // The price below is therefore the direct one again.
  expect(amountField().value).toBe("");
  enter(amountField(), "1000");
  expect(screen.getByRole("switch", { name: "عبر الشمال" }).getAttribute("aria-checked")).toBe("false");
  expect(plain(screen.getByTestId("recharge-wallet-amount").textContent)).toBe("1,020 ر.ي");

  expect(screen.queryByText("مقدمة الرقم لا تطابق إحدى الشبكات المدعومة.")).toBeNull();
  pasteNumber("991234560");
  screen.getByText("مقدمة الرقم لا تطابق إحدى الشبكات المدعومة.");
});

test("an operator that was switched off is asked about again, once for each number", async () => {
  await openWorkspace();
  // Leaves the policy without any network, so the number's operator counts as switched off.
  await act(() => commitTelecomPolicy({ ...getTelecomPolicySnapshot("south"), networks: {} }));
  const ask = jest
    .spyOn(API, "refreshTelecomPolicy")
    .mockResolvedValue({ success: false, network_error: true });
  press("السداد");
  pasteNumber("771234560");
  await settle();
  screen.getByText("السداد المباشر غير متاح لهذه الشبكة.");
  // The request failed, yet it isn't repeated for the same number. Without this limit, a lasting
  // failure could cause request after request.
  expect(ask).toHaveBeenCalledTimes(1);

  // The real call works again, but it takes another number to trigger it. The amount can be
  // entered once the fresh policy has arrived.
  ask.mockRestore();
  pasteNumber("771234501");
  await waitFor(() => expect(amountField().readOnly).toBe(false));
  expect(screen.queryByText("السداد المباشر غير متاح لهذه الشبكة.")).toBeNull();
});

test("the next number is typed over the last one, and any change of a complete number empties what was chosen", async () => {
  const hideKeyboard: (() => void)[] = [];
  // Collects the listeners, because the test has no real keyboard. Calling them later stands for
  // hiding the keyboard without taking the focus from the field.
  jest.spyOn(keyboard, "onKeyboardHide").mockImplementation((listener) => {
    hideKeyboard.push(() => listener({ screenY: 0 }));
    return () => undefined;
  });
  await openWorkspace();
  const search = screen.getByPlaceholderText<HTMLInputElement>("ابحث في الباقات");
  // Ten digits: the last one is ignored, and the number stays at nine.
  typeNumber("7712345609");
  expect(field().value).toBe("771234560");
  enter(search, "شهر");
  // Android leaves the focus in the field.
  act(() => hideKeyboard.forEach((hide) => hide()));
  expectNumber("771 234 560");
  typeNumber("771234561");
  expect(field().value).toBe("771234561");
  expect(search.value).toBe("");

  press("السداد");
  enter(amountField(), "1000");
  // Removes the last digit of 771234561. The "2" then completes a different number, 771234562, and
  // the amount entered for the old one must be gone.
  enter(field(), "77123456");
  typeNumber("2");
  expect(amountField().value).toBe("");
});

test("the outcome of a picture doesn't scroll the packages away, and a sale scrolls back to the number", async () => {
  await openWorkspace();
  const views: Element[] = [];
  // Collects every element around the field, so the test needn't know which of them scrolls. One
  // of them back at 0 is enough to count as the top.
  for (let view = field().parentElement; view; view = view.parentElement) views.push(view);
  views.forEach((view) => (view.scrollTop = 300));
  const isAtTop = () => views.some(({ scrollTop }) => scrollTop === 0);
  act(() => notifyMovedMoney("/api/images/create", "1"));
  expect(isAtTop()).toBe(false);
  act(() => notifyMovedMoney("/api/telecom/package", "2"));
  expect(isAtTop()).toBe(true);
});

/** The package costs 350 at the operator. */
async function bookEarlierPackage(phone: string): Promise<void> {
  // `phone` is the customer's line, the target of the sale; `account.phone` below is the signed-in
  // user, in whose history the sandbox enters it.
  const details = { operationKind: "package", operationLabel: "تفعيل باقة", offerId: "A4G1003" };
  const operation = { title: "نت فورجي", target: phone, details };
  await sandboxControl("operations", { phone: account.phone, count: 1, operation });
}

async function showEarlierPackages() {
  const suggestions = within(await screen.findByTestId("number-suggestions"));
  fireEvent.click(suggestions.getByLabelText("باقات سابقة: 1"));
  return suggestions;
}

/**
 * The sale must be booked before the workspace opens and loads the history. Three digits are
 * enough to get the suggestion.
 */
async function suggestEarlierPackage(phone: string) {
  await bookEarlierPackage(phone);
  await openWorkspace();
  typeNumber("771");
  return showEarlierPackages();
}

async function sellEarlierPackage(phone: string): Promise<void> {
  const suggestions = await suggestEarlierPackage(phone);
  // Waiting for the price makes sure that the catalog has loaded before the press: 350 × 1.02 =
  // 357.
  fireEvent.click(await suggestions.findByText(/^357 ر\.ي/, { normalizer: plain }));
}

test("an earlier package is sold again at today's price with the line's loan", async () => {
  await sellEarlierPackage("771234567");
  const amount = await screen.findByTestId("order-amount");
  // The package and the loan both carry the 2 percent: 350 × 1.02 = 357 and 300 × 1.02 = 306,
  // together 663.
  expect(plain(amount.textContent)).toBe("663 ر.ي");
  // Just "771" was typed; choosing the package filled in the rest of the number.
  expectNumber("771 234 567");
});

test("a loan that was paid off with a package is not paid again with the next one", async () => {
  await openWorkspace();
  pasteNumber("771234567");
  await screen.findByText("سلفة 300 ر.ي", { normalizer: plain });
  fireEvent.click(await screen.findByLabelText("تجديد نت فورجي 2 جيجا يومية"));
  expect(plain(screen.getByTestId("order-amount").textContent)).toBe("663 ر.ي");

  const paidOff = { RC: 1, state: "success", data: { LoanStatus: 0, LoanAmount: 0 } };
  // Set after the order was opened with the loan and before it is carried out, so the query after
  // the sale is the first to report the loan as paid.
  jest.spyOn(API, "checkTelecomOffer").mockResolvedValue(paidOff);
  press("تنفيذ");
  await screen.findByText("تم التنفيذ");
  press("تم");
  expect(await screen.findByText("بدون سلفة")).toBeTruthy();
});

test("refreshing brings packages and prices that could not be loaded before", async () => {
  const load = jest.spyOn(API, "getTelecomCatalog").mockResolvedValue({ success: false, RD: "لا اتصال" });
  const suggestions = await suggestEarlierPackage("771234567");
  // With no catalog there is no current price, so the suggestion shows a text in its place. The
  // refresh below must replace it in the list that is already open.
  expect(suggestions.getByText(/^سعر الكتالوج/)).toBeTruthy();
  expect(screen.getByText("لا اتصال")).toBeTruthy();

  load.mockRestore();
  fireEvent.click(screen.getByLabelText("تحديث بيانات الاتصالات"));
  await suggestions.findByText(/^357 ر\.ي/, { normalizer: plain });
  expect(screen.queryByText("لا اتصال")).toBeNull();
});

/** Holds back the next reply to the call until the returned function is called. */
function delayNext(method: "checkTelecomOffer" | "refreshTelecomPolicy") {
  // `arrive` is set once the real reply has been fetched and is being held. The returned function
  // therefore waits for it first, as an earlier call would release nothing. The second at the end
  // gives an order that opens with a delay time to appear, so that a test can rule it out.
  let arrive: (() => void) | undefined;
  const ask = API[method] as (...given: unknown[]) => Promise<ReplyEnvelope>;
  // Affects one call; later ones reach the real method again.
  jest.spyOn(API, method).mockImplementationOnce(async (...given: unknown[]) => {
    const reply = await ask(...given);
    await new Promise<void>((resolve) => (arrive = resolve));
    return reply;
  });
  return async () => {
    await waitFor(() => expect(arrive).toBeTruthy());
    await act(async () => arrive?.());
    await act(() => new Promise((resolve) => setTimeout(resolve, 1000)));
  };
}

test("a late line query for an earlier package doesn't replace the order that was opened meanwhile", async () => {
  await bookEarlierPackage("771234567");
  await openWorkspace();
  press("السداد");
  pasteNumber("771234567");
  const answerArrives = delayNext("checkTelecomOffer");
  fireEvent.click(await (await showEarlierPackages()).findByText(/^357 ر\.ي/, { normalizer: plain }));
  enter(amountField(), "1000");
  press("متابعة");
  await answerArrives();
  // 1,020 is the recharge of 1000. If the late reply had opened the earlier package over it, the
  // amount would be 663.
  expect(plain(screen.getByTestId("order-amount").textContent)).toBe("1,020 ر.ي");
});

test("an order whose price comes late does not open over the next customer's number", async () => {
  // The workspace opens with a policy that has no prices. The server has them again right after,
  // but the screen still holds the old policy, so pressing "متابعة" must first fetch a new one,
  // and that reply is held back.
  await sandboxControl("policy", { phone: account.phone, prices: false });
  await openWorkspace();
  await sandboxControl("policy", { phone: account.phone });
  press("السداد");
  pasteNumber("771234560");
  enter(amountField(), "1000");
  const answerArrives = delayNext("refreshTelecomPolicy");
  press("متابعة");
  pasteNumber("733111222");
  await answerArrives();
  expect(screen.queryByTestId("order-sheet")).toBeNull();
});

test("numbers served before are suggested without a connection", async () => {
  const items = [{ uid: "a", category: "telecom", target: "771234567", ts: "2025-05-01 10:00:00" }];
  // The cache belongs to one account and carries its version in the key and in the content. With
  // the report failing below, it is the one source of the suggestion.
  await storage.setItem(
    `@sarvo_operations_cache_v6:account:${account.unique_id}`,
    JSON.stringify({ version: 6, items }),
  );
  jest.spyOn(API, "financeReport").mockResolvedValue({ success: false, network_error: true });
  await openWorkspace();
  typeNumber("771");
  expect(within(await screen.findByTestId("number-suggestions")).getByText(/771 234 567/)).toBeTruthy();
});

test("an earlier package stays closed when its line cannot be read", async () => {
  await sellEarlierPackage("771234561");
  await screen.findByText("لم نتمكن من فحص السلفة لهذا الرقم. أعد المحاولة قبل فتح التأكيد.");
  expect(screen.getByText("تعذر جلب معلومات الخط")).toBeTruthy();
  expect(screen.queryByTestId("order-sheet")).toBeNull();
  // The loan is unknown, so no order opens, and the field keeps the three typed digits instead of
  // taking over the package's number.
  expectNumber("771");
});
