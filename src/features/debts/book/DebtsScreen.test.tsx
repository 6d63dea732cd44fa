/*
 * Runs the whole debts screen against the store's own functions, none of which is mocked here. A
 * test first puts debts into the store, then opens the screen and works it by its visible texts,
 * and checks what the screen shows, what the store holds, or both. The store, the stored user and
 * the screen's context must all name the same agent, which `beforeEach` renews, so no test meets
 * the debts of an earlier one.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { AppContext, type AppContextValue } from "../../../frame/AppContext";
import type { AppNavigation } from "../../../frame/navigation";
import { storage } from "../../../platform/storage";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import { addDebtItem, addPayment, archiveCustomer, loadDebtLedger } from "../store";
import { DebtsScreen } from "./DebtsScreen";

let agents = 0;
/**
 * Derived from the same counter as the user's id: for the third test, the id is "3" and the key
 * "account:3".
 */
let ownerKey = "";

/**
 * The casts hide how little is given: the context has only the user's id, and the navigation has
 * no methods. A test that goes back or needs another field of the user must add it here.
 */
const openScreen = () =>
  render(
    <SafeAreaProvider>
      <AppContext value={{ userInfo: { unique_id: `${agents}` } } as AppContextValue}>
        <DebtsScreen navigation={{} as AppNavigation} />
      </AppContext>
    </SafeAreaProvider>,
  );

/**
 * Throws unless exactly one button has this name, so a press also proves that the button is there.
 */
const button = (name: string) => screen.getByRole("button", { name });
const press = (name: string) => fireEvent.click(button(name));
/**
 * Replaces the whole value of the field; nothing is appended to the earlier text.
 */
const type = (placeholder: string, value: string) =>
  fireEvent.change(screen.getByPlaceholderText(placeholder), { target: { value } });
const sheetText = () => screen.getByTestId("debt-customer-sheet").textContent;

// Must come before the first store call of a test, as the id stored here has to match the owner of
// the debts.
beforeEach(async () => {
  agents += 1;
  ownerKey = `account:${agents}`;
  await storage.setItem("@sarvo_user_info", JSON.stringify({ unique_id: `${agents}` }));
});

// Follows one balance: 500 - 200.5 = 299.5, then 299.5 + 100 = 399.5, so the last payment of 400
// is 0.5 too much and is refused.
test("two presses record one payment, and a debt from another screen appears at once", async () => {
  await addDebtItem({ ownerKey, customerName: "سالم", amount: 500 });
  openScreen();
  fireEvent.click(await screen.findByText("سالم"));
  // Without this focus, the later check that the field has lost it would prove nothing.
  act(() => screen.getByPlaceholderText("مبلغ الدفعة").focus());
  // Arabic digits and the Arabic decimal sign: 200.5.
  type("مبلغ الدفعة", "٢٠٠٫٥");
  // Looked up once and pressed twice without waiting, so the second press comes before the first
  // payment can finish saving.
  const pay = button("تسديد");
  fireEvent.click(pay);
  fireEvent.click(pay);
  // Otherwise, the next amount could join this one on a slow phone.
  expect(document.activeElement).toBe(document.body);
  await waitFor(() => expect(sheetText()).toContain("299.5"));
  expect((await loadDebtLedger()).payments).toHaveLength(1);

  // Goes straight to the store, past the screen. The sheet must follow without a press on refresh.
  await act(() => addDebtItem({ ownerKey, customerName: "سالم", amount: 100 }));
  expect(sheetText()).toContain("399.5");
  type("مبلغ الدفعة", "400");
  press("تسديد");
  await screen.findByText("مبلغ التسديد أكبر من المبلغ المستحق.");
  press("حسنًا");
});

test("two presses ask once whether the whole debt is paid", async () => {
  await addDebtItem({ ownerKey, customerName: "سالم", amount: 500 });
  openScreen();
  fireEvent.click(await screen.findByText("سالم"));
  const payAll = button("تسديد كامل المبلغ");
  fireEvent.click(payAll);
  fireEvent.click(payAll);
  await act(() => pressInAlert("تسديد كامل", "تسديد"));
  await waitFor(async () => expect((await loadDebtLedger()).payments).toMatchObject([{ amount: 500 }]));
  // `queryByRole` gives null where `getByRole` would throw. A second question, asked by the second
  // press, would still be open here.
  expect(screen.queryByRole("alertdialog")).toBeNull();
});

// The two names have the same words in another order: they are two customers, yet the search for
// one word finds both. The first has paid 500 of 500, the second is archived, so the list of open
// debts is empty.
test("a search that finds only customers who have paid or are archived says where they are", async () => {
  const debt = (customerName: string) => addDebtItem({ ownerKey, customerName, amount: 500 });
  await debt("سالم علي");
  await addPayment({ ownerKey, customerName: "سالم علي", amount: 500 });
  await debt("علي سالم");
  await archiveCustomer("علي سالم", ownerKey);
  openScreen();
  await screen.findByText("لا توجد ديون مطابقة");
  // Without a search, no other list may be suggested, although both have customers.
  expect(screen.queryByText(/^توجد نتائج/)).toBeNull();
  type("بحث باسم العميل، الرقم، الخدمة أو المبلغ...", "سالم");
  await screen.findByText("توجد نتائج في «المسددة» و«المؤرشفة».");
  press("عرض «المسددة»");
  await screen.findByText("سالم علي");
});

test("a new customer's debt can be written down by hand", async () => {
  openScreen();
  fireEvent.click(await screen.findByText("دين جديد"));
  type("مبلغ الدين", "1,500");
  press("إضافة الدين");
  // The first attempt has no name and ends in an alert. The amount isn't typed again afterwards,
  // so the sheet must have kept it.
  fireEvent.click(await screen.findByText("حسنًا"));
  type("اسم العميل", "أم عمار");
  press("إضافة الدين");
  await waitFor(() => expect(sheetText()).toContain("1,500"));
  expect((await loadDebtLedger()).items).toMatchObject([
    { customerName: "أم عمار", amount: 1500, serviceName: "إضافة دين يدوية", note: "" },
  ]);
});

test("a book that can't be read shows why, and can be read again", async () => {
  // A lone brace is not valid JSON, so parsing the book fails.
  await storage.setItem(`@sarvo_debt_ledger_account_v1:${ownerKey}`, "{");
  openScreen();
  await screen.findByText("سجل المديونية المحفوظ على هذا الهاتف تالف ولا يمكن قراءته.");
  expect(screen.getByText("استيراد نسخة احتياطية")).toBeTruthy();
  // With the damaged entry gone, there is no stored book, which loads as an empty one and not as a
  // problem.
  await storage.removeItem(`@sarvo_debt_ledger_account_v1:${ownerKey}`);
  press("إعادة المحاولة");
  await screen.findByText("لا توجد ديون مطابقة");
});
