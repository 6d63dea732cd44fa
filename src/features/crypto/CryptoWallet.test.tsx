/*
 * Drives the wallet as a user would, through button texts and placeholders, and checks what the
 * screen says, which request bodies leave the phone and what the server holds afterwards.
 * `beforeEach` supplies the signed-in account and a spy on `API.workerRequest`, whose calls `sent`
 * reads back. `confirmSend` walks through form, price and password up to the sending press, and
 * each test then handles the outcome itself. `breakNext` arranges a fault for a coming request, so
 * it has to run before the press that causes that request. `goBack` is shared by the fake
 * navigation and the tests, and holds the back handler registered last.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { AppContext, type AppContextValue } from "../../frame/AppContext";
import type { AppNavigation } from "../../frame/navigation";
import { formatDateTime } from "../../lib/dates";
import { plain } from "../../lib/testing/plain";
import { storage } from "../../platform/storage";
import { API } from "../../services/api";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../services/testing/sandbox";
import { isWorkUnderWay } from "../../services/workUnderWay";
import { CryptoFlowScreen } from "./flow/CryptoFlowScreen";
import { getCryptoV2Balances, getCryptoV2Operations } from "./wallet/queries";

/** Runs against the sandbox server, where the amount of a send selects its outcome. */

const ADDRESS = "TQn9Y2khEsLJW1ChVWFMSMeRDow5KcbLSE";

let account: SandboxAccount;
/**
 * The spy lets requests through to the sandbox and only records them, unless a test replaces an
 * API method above it.
 */
let requests: jest.SpyInstance;
let goBack: () => unknown;

const navigation = {
  goBack: () => goBack(),
  registerBackHandler: (handler: () => unknown) => {
    goBack = handler;
    // Unregistering does nothing, so a handler stays in `goBack` until another one is registered.
    return () => undefined;
  },
} as unknown as AppNavigation;

/**
 * May be called again after an unmount: the screen then starts anew, while storage and the sandbox
 * keep what the first one left there.
 */
function openWallet() {
  const app = { userInfo: account } as unknown as AppContextValue;
  return render(
    <SafeAreaProvider>
      <AppContext value={app}>
        <CryptoFlowScreen navigation={navigation} />
      </AppContext>
    </SafeAreaProvider>,
  );
}

/** Waits until the button can be pressed. */
async function press(name: string): Promise<void> {
  // A text can occur more than once, and the last one in the document is taken. It is looked up
  // again for the click, because a render during the wait may have replaced the element.
  const find = () => screen.getAllByText(name).at(-1)!;
  // `getAllByText` throws while the text is missing, so this waits for the button to appear as
  // well as for it to be enabled.
  await waitFor(() => expect(find().closest("[aria-disabled=true]")).toBeNull());
  await act(async () => void fireEvent.click(find()));
}

async function enter(placeholder: string, value: string): Promise<void> {
  // Replaces the whole value of the field instead of adding to it, so a test can correct an
  // earlier entry.
  fireEvent.change(await screen.findByPlaceholderText(placeholder), { target: { value } });
}

async function goHome(): Promise<void> {
  // `goBack` runs whichever handler came last, so without this wait it could still be the one of
  // the screen before.
  await screen.findByText("الكل");
  act(() => void goBack());
}

async function confirmSend(
  amount: string,
  password = account.password,
  address = ADDRESS,
  memo = "",
): Promise<void> {
  // Has to start on the wallet's home screen. If an earlier send is still open, the last press
  // brings up a question, which the caller answers with "متابعة السابق" or "عملية جديدة".
  await press("إرسال");
  await enter("0.00", amount);
  await enter("عنوان المحفظة", address);
  await enter("اختياري", memo);
  await press("حساب التكلفة");
  await enter("كلمة المرور الحالية", password);
  await press("تأكيد الإرسال");
}

/** The bodies sent to the path, without the fields that the request pipeline adds. */
const sent = (path: string) =>
  requests.mock.calls
    .filter(([address]) => address === `/api/crypto/v2/${path}`)
    .map(([, body]) => body as Record<string, string>);

/**
 * With "drop" the request has no effect on the server, with "cut" the server acts but its reply is
 * lost, and with "delay" the reply comes late. The phone number ties the fault to this test's
 * account.
 */
const breakNext = (path: string, kind: string) =>
  sandboxControl("fault", { path: `/api/crypto/v2/${path}`, kind, phone: account.phone, delayMs: 1000 });

// The expected figures count on an account that starts with 40 dollars and 250,000 rials.
beforeEach(async () => {
  account = await signInToSandbox();
  await storage.setItem("@sarvo_user_info", JSON.stringify(account));
  requests = jest.spyOn(API, "workerRequest");
});

// Brings the real API and storage functions back, so that a canned refusal doesn't reach the next
// test.
afterEach(() => jest.restoreAllMocks());

test("a send whose reply was lost is open, and is resumed with its first id and quote", async () => {
  const wallet = openWallet();
  await confirmSend("9");
  await screen.findByText("العملية قيد التحقق");
  expect(isWorkUnderWay()).toBe(true);
  await press("متابعة");
  await screen.findByText(/قيد التنفيذ/);
  // Only the first five characters are compared, so the rest of the formatted time may differ from
  // the moment of sending.
  const today = formatDateTime(Date.now(), true).slice(0, 5);
  expect(plain(screen.getByText(/TQn9Y2…KcbLSE/).textContent)).toContain(today);
  expect(isWorkUnderWay()).toBe(false);
  // The open send has to outlive the screen, so it can't be kept in component state alone.
  wallet.unmount();

  openWallet();
  // The amount and the address are spelled differently on purpose. The body must still equal the
  // first one, which shows that resuming repeats the kept request and doesn't build one from the
  // form.
  await confirmSend("9.0", account.password, ADDRESS.toUpperCase());
  await press("متابعة السابق");
  await screen.findByText(/نُفذ مرة واحدة فقط/);
  const [first, second] = sent("send");
  expect(second).toEqual(first);
  await waitFor(async () => {
    expect((await getCryptoV2Operations({ force: true })).crypto).toHaveLength(1);
    // 40 − 9 − 1.2 in fees leaves 29.8. A second execution would have taken another 10.2.
    expect(await getCryptoV2Balances({ force: true })).toMatchObject({ usdAvailable: "29.8" });
  });

  await press("متابعة");
  await goHome();
  await confirmSend("9");
  await press("متابعة");
  // Once the earlier send has its outcome, the same amount and address count as a new send and not
  // as a repetition.
  expect(sent("send")[2]).not.toEqual(first);
});

test("after its screen was left, the outcome of a send opens the operations, but only while the wallet is open", async () => {
  const wallet = openWallet();
  // The delay keeps the reply away until `leave` has run. Waiting for one more request than before
  // makes sure that the send has really started when the screen goes.
  const sendAndLeave = async (leave: () => void) => {
    const before = sent("send").length;
    await breakNext("send", "delay");
    await confirmSend("5");
    await waitFor(() => expect(sent("send").length).toBeGreaterThan(before));
    act(leave);
    await screen.findByText("تم إرسال الطلب");
  };
  await sendAndLeave(() => void goBack());
  await press("متابعة");
  await goHome();
  // With the wallet unmounted the outcome still appears, but it is closed with "حسنًا", as there
  // is no operations screen to continue to.
  await sendAndLeave(wallet.unmount);
  await press("حسنًا");
});

test("a send that never reached the server stays open until the user chooses a new one", async () => {
  openWallet();
  await breakNext("send", "drop");
  await confirmSend("5");
  await press("متابعة");
  // The empty list shows that the server knows nothing of the send, yet the phone can't tell this
  // from a lost reply and keeps it open.
  await screen.findByText("لا توجد عمليات حتى الآن.");
  await goHome();
  await confirmSend("5");
  await press("عملية جديدة");
  await screen.findByText("تم إرسال الطلب");
  await press("متابعة");
  // 40 − 5 − 1.2 = 33.8, so only the new send was charged.
  expect(await getCryptoV2Balances()).toMatchObject({ usdAvailable: "33.8" });
});

test("a refusal is shown, keeps the form, and asks for a new price only if the old one has ended", async () => {
  openWallet();
  // The leading space belongs to the wrong password and must reach the server untrimmed.
  await confirmSend("7", " sarvo1234");
  await screen.findByText("كلمة المرور الحالية غير صحيحة.");
  expect(sent("send")[0]).toMatchObject({ current_password: " sarvo1234" });
  // A wrong password leaves the price valid, so the send is confirmed again without a new
  // calculation. The fee change that follows does end the price, and the review disappears.
  await enter("كلمة المرور الحالية", account.password);
  await press("تأكيد الإرسال");
  await screen.findByText(/تغيرت رسوم الشبكة/);
  expect(screen.queryByText("مراجعة الإرسال")).toBeNull();

  await press("حساب التكلفة");
  // The password isn't entered again here, because the form keeps it through the refusal.
  await press("تأكيد الإرسال");
  await screen.findByText("تم إرسال الطلب");
  await press("متابعة");
  // Each refusal is final for its request, so all three attempts carry an id of their own.
  expect(new Set(sent("send").map(({ client_request_id }) => client_request_id)).size).toBe(3);
});

test("if only the request of a send is refused, the send stays open and the reason is shown", async () => {
  openWallet();
  // A 429 turns away this one request and says nothing about whether an earlier try got through,
  // so it can't close the send.
  const refusal = { success: false, httpStatus: 429, error: "طلبات كثيرة. انتظر دقيقة." };
  jest.spyOn(API, "cryptoSend").mockResolvedValue(refusal);
  await confirmSend("5");
  // The default normalizer would turn the line break between the two sentences into a space, and
  // the pattern would not match. `String` leaves the text as it is.
  await screen.findByText(/طلبات كثيرة. انتظر دقيقة.\nلم تصل نتيجة نهائية بعد/, { normalizer: String });
  await press("متابعة");
});

test("address and tag are sent as they are shown, in Latin digits", async () => {
  openWallet();
  await press("إرسال");
  await enter("0.00", "5");
  // Puts in what pasting can bring along: direction marks at both ends, an Arabic nine in place of
  // the first 9, and a space in the middle.
  await enter("عنوان المحفظة", `\u200f${ADDRESS.slice(0, 9).replace("9", "٩")} ${ADDRESS.slice(9)}\u200e`);
  await enter("اختياري", "\u200f١٠٤٨٥٧٦٠٠");
  await press("حساب التكلفة");
  await waitFor(() => expect(sent("send/quote")[0]).toMatchObject({ address: ADDRESS, memo: "104857600" }));
});

test("the server's own text about a low balance is shown", async () => {
  openWallet();
  // 39.5 is below the balance of 40, but with 1.2 in fees it comes to 40.7.
  await confirmSend("39.5");
  await screen.findByText("رصيد الدولار لا يكفي لهذا الإرسال مع رسومه.");
});

test("a send that never left the phone is shown as not sent", async () => {
  openWallet();
  // `unsent` is what separates this from a lost reply: the phone knows that nothing went out, so
  // it can say that nothing was deducted.
  jest.spyOn(API, "cryptoSend").mockResolvedValue({ success: false, retryable: true, unsent: true });
  await confirmSend("6");
  await screen.findByText(/لم يُرسل الطلب ولم يُخصم شيء/);
});

test("an exchange refused for a low balance loads the balance again and leaves no order open", async () => {
  openWallet();
  await press("مصارفة");
  // The old balance must be on the screen before the server's one is lowered. Otherwise the 1,000
  // at the end wouldn't prove a second load.
  await screen.findByText(/250,000/);
  await sandboxControl("balance", { phone: account.phone, balance: 1000 });
  // The second option pays in rials, so the 5,300 entered below exceeds the 1,000 that the server
  // has left.
  fireEvent.click(screen.getAllByRole("radio")[1]!);
  await enter("0.00", "5300");
  // The second round would stop at a question about an open order if the first refusal had left
  // one. The count shows that it sends a request of its own.
  for (const attempts of [1, 2]) {
    await press("عرض السعر");
    await press("تأكيد المصارفة");
    await screen.findByText(/الرصيد غير كافٍ/);
    expect(sent("fx/execute")).toHaveLength(attempts);
  }
  await screen.findByText(/1,000/);
});

test("a price refused for a low balance loads the balance again", async () => {
  openWallet();
  await press("مصارفة");
  await screen.findByText(/250,000/);
  await sandboxControl("balance", { phone: account.phone, balance: 1000 });
  const refusal = { success: false, error: "fx_balance_or_quote_conflict" };
  // Only the first price request is refused, and it never reaches the sandbox. The balance is
  // requested for real.
  jest.spyOn(API, "cryptoFxQuote").mockResolvedValueOnce(refusal);
  await enter("0.00", "5");
  await press("عرض السعر");
  await screen.findByText(/الرصيد غير كافٍ/);
  await screen.findByText(/1,000/);
});

test("a send that failed after its reply was lost isn't shown as done", async () => {
  openWallet();
  await confirmSend("8");
  await press("متابعة");
  // Settles the send on the server while the phone still holds it as open, so the phone learns of
  // the failure only by resuming.
  await sandboxControl("settle", { phone: account.phone, result: "failed" });
  await goHome();
  await confirmSend("8");
  await press("متابعة السابق");
  await screen.findByText("لم يتم الإرسال");
  await screen.findByText(/تم تحرير الحجز/);
  await press("متابعة");
  await goHome();
  await confirmSend("8");
  await screen.findByText("العملية قيد التحقق");
  // Three sends but two ids: the resumed one repeats the first id, and the one after the failure
  // gets a new one.
  expect(new Set(sent("send").map(({ client_request_id }) => client_request_id)).size).toBe(2);
});

test("if the server refuses to repeat a lost send, the price of the send in the form stays valid", async () => {
  openWallet();
  await breakNext("send", "drop");
  // The dropped request never used up the sandbox's refusal for 7, so the fee change is met only
  // when the send is resumed.
  await confirmSend("7");
  await press("متابعة");
  await goHome();
  await confirmSend("5");
  await press("متابعة السابق");
  await screen.findByText(/\$7.*لم تظهر نتيجة الطلب السابق/);
  // The price for 5 is confirmed without calculating again, since the refusal concerned the send
  // of 7.
  await press("تأكيد الإرسال");
  await press("عملية جديدة");
  await screen.findByText("تم إرسال الطلب");
  await press("متابعة");
  // 33.8 is 40 less 5 and its fees, so the 7 was never taken.
  expect(await getCryptoV2Balances()).toMatchObject({ usdAvailable: "33.8" });
});

test("if the outcome of a resumed send is unknown, the message names that send with its tag", async () => {
  openWallet();
  await breakNext("send", "drop");
  await confirmSend("5", account.password, ADDRESS, "77");
  await press("متابعة");
  await goHome();
  // The second fault hits the resumed request. The form holds 6 by then, while the message has to
  // name the 5 and its tag 77.
  await breakNext("send", "drop");
  await confirmSend("6");
  await press("متابعة السابق");
  await screen.findByText(/\$5.* \/ 77.*لم تصل نتيجة نهائية بعد/);
  await press("متابعة");
});

// Both replies carry `success: true`, so success alone must not be taken as completion.
test.each([{ pending: true }, { operation: { status: "processing" } }])(
  "an exchange that is accepted but not carried out yet isn't shown as done: %j",
  async (accepted) => {
    openWallet();
    jest.spyOn(API, "cryptoFxExecute").mockResolvedValue({ success: true, ...accepted });
    await press("مصارفة");
    await enter("0.00", "5");
    await press("عرض السعر");
    await press("تأكيد المصارفة");
    await screen.findByText("العملية قيد التحقق");
    await press("متابعة");
  },
);

test("a phone whose storage is full sends nothing and says why", async () => {
  openWallet();
  // Set only after the wallet has opened, so that the failure hits what the send itself stores.
  // The empty `sent` shows that the send is stored before it goes out; otherwise it couldn't be
  // resumed after a lost reply.
  const setItem = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  await confirmSend("6");
  await screen.findByText(/احذف من الهاتف صورًا/);
  expect(sent("send")).toEqual([]);
  setItem.mockRestore();
});

test("an exchange shows its price first and refreshes the rials, and is sent once if its reply is lost", async () => {
  openWallet();
  await press("مصارفة");
  await enter("0.00", "٣");
  await press("عرض السعر");
  // Three dollars, typed as an Arabic digit, give 1,590 rials at 530 each. The rials then rise
  // from 250,000 to 251,590 and the dollars fall from 40 to 37.
  await screen.findByText(/1,590/);
  await press("تأكيد المصارفة");
  await screen.findByText("تم تحديث رصيدك بنجاح.");
  await press("حسنًا");
  await screen.findByText(/251,590/);
  expect(screen.getByTestId("crypto-dollars").textContent).toContain("37");

  await press("مصارفة");
  await enter("0.00", "10");
  await press("عرض السعر");
  // Arranged after the price has come, directly before the order it should hit.
  await breakNext("fx/execute", "cut");
  await press("تأكيد المصارفة");
  await screen.findByText("العملية قيد التحقق");
  await press("متابعة");
  await screen.findByText(/5,300/);
  // One request for each of the two exchanges: the cut reply didn't lead to a second order.
  expect(sent("fx/execute")).toHaveLength(2);
});

test("an exchange that ends after its screen was left refreshes the home screen and doesn't change screens", async () => {
  openWallet();
  // Taken before the method is spied on, so that the replacements below can still call the real
  // one.
  const { cryptoFxExecute } = API;
  const loseReply: typeof cryptoFxExecute = async (order) => {
    await cryptoFxExecute(order);
    // The order has been carried out at this point. Only the answer given to the app claims that
    // the network failed.
    return { success: false, network_error: true };
  };
  const exchange = async (amount: string, execute = cryptoFxExecute) => {
    jest.spyOn(API, "cryptoFxExecute").mockImplementationOnce(execute);
    await press("مصارفة");
    await enter("0.00", amount);
    await press("عرض السعر");
    await breakNext("fx/execute", "delay");
    const before = sent("fx/execute").length;
    await press("تأكيد المصارفة");
    await waitFor(() => expect(sent("fx/execute").length).toBeGreaterThan(before));
    act(() => void goBack());
  };
  await exchange("10");
  // Still the old balance, as the delayed order hasn't been answered. It turns to 30 after the
  // outcome is shown.
  await waitFor(() => expect(screen.getByTestId("crypto-dollars").textContent).toContain("40"));
  await screen.findByText(/مصارفة.*\$10.*تم تحديث رصيدك بنجاح\./);
  await press("حسنًا");
  await waitFor(() => expect(screen.getByTestId("crypto-dollars").textContent).toContain("30"));

  for (const [execute, outcome] of [
    [cryptoFxExecute, "تمت المصارفة"],
    [loseReply, "العملية قيد التحقق"],
  ] as const) {
    await exchange("5", execute);
    await press("إرسال");
    await enter("عنوان المحفظة", ADDRESS);
    await screen.findByText(outcome);
    await press("حسنًا");
    // The half-filled send form must survive the message about the exchange that was left.
    expect(screen.getByDisplayValue(ADDRESS)).toBeTruthy();
    act(() => void goBack());
  }
});

test("a deposit opens its payment page, and keeps its id until the form changes", async () => {
  // Keeps a real window from opening and records the address for the checks.
  const open = jest.spyOn(window, "open").mockReturnValue(null);
  openWallet();
  await press("إيداع");
  await enter("0.00", "5");
  await breakNext("deposit", "cut");
  await press("فتح صفحة الدفع");
  await screen.findByText("تعذر فتح صفحة الدفع. حاول لاحقًا.");
  expect(open).not.toHaveBeenCalled();
  // The form hasn't changed, so this repeats the first id and gets the deposit that the server had
  // already created.
  await press("فتح صفحة الدفع");
  await press("حسنًا");
  expect(open).toHaveBeenCalledTimes(1);
  await press("صفحة لعميل آخر");
  await press("حسنًا");
  await enter("0.00", "6");
  expect(screen.queryByText("صفحة لعميل آخر")).toBeNull();
  await press("فتح صفحة الدفع");
  await press("متابعة العملية");
  // Four presses on the form lead to three deposits: the first two share one, the other customer
  // has the second, and the changed amount makes the third.
  await waitFor(() => expect(screen.getAllByText(/بانتظار الدفع/)).toHaveLength(3));
  const [first, second, ...others] = sent("deposit");
  expect(second).toEqual(first);
  expect(new Set([first, ...others].map((deposit) => deposit?.client_request_id)).size).toBe(3);
});

test("the selected network is named while a search hides it", async () => {
  openWallet();
  await press("إيداع");
  await screen.findByRole("radio", { name: "شبكة TRON" });
  await enter("ابحث عن عملة أو شبكة للإيداع", "bsc");
  // Searching for "bsc" hides the TRON card, but a deposit would still use TRON until another card
  // is pressed.
  expect(plain(screen.getByText(/المختار الآن/).textContent)).toContain("USDT / TRON");
  fireEvent.click(screen.getByRole("radio", { name: "شبكة BSC" }));
  expect(screen.queryByText(/المختار الآن/)).toBeNull();
});

test("the next customer who deposits the same amount gets a new page, even if the first reply was lost", async () => {
  const open = jest.spyOn(window, "open").mockReturnValue(null);
  openWallet();
  const deposit = async () => {
    await press("إيداع");
    await enter("0.00", "5");
    await press("فتح صفحة الدفع");
  };
  await breakNext("deposit", "cut");
  await deposit();
  await screen.findByText("تعذر فتح صفحة الدفع. حاول لاحقًا.");
  // Leaving the form ends the first customer's deposit. Staying on it and pressing again would
  // repeat the id.
  act(() => void goBack());
  await deposit();
  await press("حسنًا");
  expect(open).toHaveBeenCalledTimes(1);
  // Counts on the newest operation coming first. The second entry is the deposit whose reply was
  // cut.
  const [own, earlier] = (await getCryptoV2Operations({ force: true })).crypto;
  expect(open.mock.calls[0]?.[0]).toBe(own?.checkout_url);
  expect(own?.checkout_url).not.toBe(earlier?.checkout_url);
});

test("a deposit's page opens once the app is in front again, and its payment is shown at the next return", async () => {
  const open = jest.spyOn(window, "open").mockReturnValue(null);
  openWallet();
  await press("إيداع");
  await enter("0.00", "5");
  const before = sent("deposit").length;
  // Makes the app look as if it were in the background while the reply arrives.
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  await press("فتح صفحة الدفع");
  await waitFor(() => expect(sent("deposit").length).toBeGreaterThan(before));
  // Gives the reply time to arrive. Without the pause, the next check would pass merely because it
  // came too early.
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect(open).not.toHaveBeenCalled();
  visibility.mockRestore();
  // Restoring the value fires no event, so the return to the front has to be announced by hand.
  document.dispatchEvent(new Event("visibilitychange"));
  await press("متابعة العملية");
  await screen.findByText(/بانتظار الدفع/);

  const { origin, searchParams } = new URL(String(open.mock.calls[0]?.[0]));
  const token = searchParams.get("token");
  // Plays the customer's payment straight at the sandbox, without the app knowing, so only the
  // next return can bring it to the screen.
  await fetch(`${origin}/sandbox/deposit/pay`, { method: "POST", body: JSON.stringify({ token }) });
  document.dispatchEvent(new Event("visibilitychange"));
  await screen.findByText(/مكتملة/);
});

test("without a connection, neither a balance nor an empty log is shown", async () => {
  // Has to come before the wallet opens, because the balances are requested at once. Only one
  // request fails, so the retry below succeeds.
  await breakNext("balances", "drop");
  openWallet();
  await screen.findByText(/تعذر تحديث الأرصدة/);
  expect(screen.getByTestId("crypto-dollars").textContent).toContain("—");
  expect(screen.queryByText("لا توجد حركة رقمية بعد")).toBeNull();
  await press("تعذر تحديث الأرصدة. — اضغط للمحاولة");
  await waitFor(() => expect(screen.getByTestId("crypto-dollars").textContent).toContain("40"));
});
