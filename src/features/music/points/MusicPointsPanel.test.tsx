/*
 * Runs the points panel against the sandbox server and follows purchases through the buttons that
 * a customer would press. Spies on the API count requests, delay a reply or remove a field from
 * it. The tests check what remains when a dialog is closed and opened again: an outcome not yet
 * seen must appear, while an old customer number or error must not.
 */
import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import type { AppNavigation } from "../../../frame/navigation";
import { API } from "../../../services/api";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { MusicPointsPanel } from "./MusicPointsPanel";
import { useMusicPoints } from "./useMusicPoints";

const SCREEN = {
  frame: { x: 0, y: 0, width: 360, height: 780 },
  insets: { top: 0, bottom: 0, left: 0, right: 0 },
};
const navigation = { registerBackHandler: () => () => undefined } as unknown as AppNavigation;

/**
 * The hook is called here, above the panel, so its state lasts as long as the studio is rendered
 * and not just while a dialog is open.
 */
function Studio({ account }: { account: SandboxAccount }) {
  const scope = getAccountScope(account);
  const points = useMusicPoints(scope, scope);
  return <MusicPointsPanel navigation={navigation} points={points} balance={points.balance} />;
}

const openStudio = (account: SandboxAccount) =>
  render(
    <SafeAreaProvider initialMetrics={SCREEN}>
      <Studio account={account} />
    </SafeAreaProvider>,
  );

async function press(name: string | RegExp): Promise<void> {
  const button = await screen.findByRole("button", { name });
  // A button without the attribute passes too, since `null` isn't "true". The wait matters because
  // `fireEvent.click` fires at once, even on a busy button.
  await waitFor(() => expect(button.getAttribute("aria-busy")).not.toBe("true"));
  fireEvent.click(button);
}

afterEach(() => jest.restoreAllMocks());

test("the outcome of a purchase for a customer is shown, even if the dialog was closed meanwhile", async () => {
  const account = await signInToSandbox();
  const customer = await sandboxControl<SandboxAccount>("account");
  openStudio(account);
  await press("شحن لعميل");
  const field = await screen.findByLabelText("رقم حساب العميل");
  // Taken before the spy replaces it. Read afterwards, it would be the spy itself, and the mock
  // below would call itself without end.
  const { musicPoints } = API;
  const ask = jest.spyOn(API, "musicPoints");
  fireEvent.change(field, { target: { value: "0123" } });
  await press(/^باقة البداية/);
  expect(await screen.findByText("أدخل رقم حساب العميل الصحيح.")).toBeTruthy();
  expect(ask).not.toHaveBeenCalled();

  // Writes the number in Arabic digits after a space, so 407 is entered as " ٤٠٧". The dialog must
  // still show the account in Latin digits below.
  const arabicDigits = String(customer.id).replace(/\d/g, (digit) => "٠١٢٣٤٥٦٧٨٩".charAt(Number(digit)));
  fireEvent.change(field, { target: { value: ` ${arabicDigits}` } });
  await press(/^باقة المحترف/);
  await press("تأكيد الشراء");
  let closed: () => void = () => undefined;
  // The promise's callback runs immediately, so `closed` is already the real resolver when the
  // test calls it. Until then the status reply is held back, while other actions pass straight
  // through.
  const untilClosed = new Promise<void>((resolve) => (closed = resolve));
  ask.mockImplementation(async (action, body) => {
    if (action === "status") await untilClosed;
    return musicPoints(action, body);
  });
  await press("فحص الحالة");
  // The next customer's purchase can't start yet.
  expect(screen.getByText(new RegExp(`^1,000 نقطة · حساب ${customer.id} · .*4,200`))).toBeTruthy();
  await press("إغلاق");
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  // Released only after the dialog has gone, so the outcome arrives with nothing on screen to show
  // it.
  closed();

  // This button is for the user's own purchase, yet the waiting outcome for the customer comes
  // first. Only after it's acknowledged does the same button open a purchase without a customer
  // field.
  await press("شراء نقاط");
  expect(await screen.findByText(/تم شحن 1,000 نقطة/)).toBeTruthy();
  expect(screen.getByText(new RegExp(`حساب ${customer.id}`))).toBeTruthy();
  await press("تم");
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  await press("شراء نقاط");
  expect(await screen.findByText("شراء نقاط")).toBeTruthy();
  expect(screen.queryByLabelText("رقم حساب العميل")).toBeNull();
  await press("إغلاق");
  await press("شحن لعميل");
  expect(await screen.findByLabelText("رقم حساب العميل")).toHaveProperty("value", "");
});

test("a paid customer's number isn't there for the next one, even if the receipt doesn't name the customer", async () => {
  const account = await signInToSandbox();
  const customer = await sandboxControl<SandboxAccount>("account");
  const { musicPoints } = API;
  jest.spyOn(API, "musicPoints").mockImplementation(async (action, body) => {
    const reply = await musicPoints(action, body);
    // Replies other than the quote lose the recipient, so emptying the field can't depend on the
    // receipt naming one.
    return action === "quote" ? reply : { ...reply, recipient: undefined };
  });
  openStudio(account);
  await press("شحن لعميل");
  fireEvent.change(await screen.findByLabelText("رقم حساب العميل"), {
    target: { value: String(customer.id) },
  });
  await press(/^باقة البداية/);
  await press("تأكيد الشراء");
  await press("تم");
  await press("شحن لعميل");
  expect(await screen.findByLabelText("رقم حساب العميل")).toHaveProperty("value", "");
});

test("a failed purchase shows its reason once", async () => {
  openStudio(await signInToSandbox());
  await press("شراء نقاط");
  await press(/^باقة الشركات/);
  await press("تأكيد الشراء");
  expect(await screen.findByText(/لم يُنفّذ الشراء\. رصيدك غير كافٍ/)).toBeTruthy();
  await press("إغلاق");
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  await press("شراء نقاط");
  // Waits until the packages are drawn. `queryByText` doesn't wait, so without this the check
  // below could pass on a dialog that is still empty.
  await screen.findByRole("button", { name: /^باقة الشركات/ });
  expect(screen.queryByText(/لم يُنفّذ الشراء/)).toBeNull();
});
