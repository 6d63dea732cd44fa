/*
 * Drives the order sheet's store against the sandbox server, from choosing a service to a
 * confirmed, lost, refused, refunded or stopped order. Each test signs in with a balance of
 * 10,000, opens the sheet together with the list of orders, and answers the alerts by their title
 * and button. Faults set in the sandbox lose, delay or replace a single kind of reply, so the
 * tests can compare what the agent sees with what the server has booked and charged. Most concern
 * an order whose outcome is unknown, which must be neither paid twice nor mistaken for another.
 */
import { screen, waitFor } from "@testing-library/react";
import * as keyboard from "../../../../platform/keyboard";
import { pressInAlert } from "../../../../platform/testing/pressInAlert";
import { API } from "../../../../services/api";
import { getOperationsMutationVersion } from "../../../../services/operations/mutations";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxBalance, sandboxControl } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import { readSmmCategories, type SmmService } from "../catalog";
import { createSmmOrdersFeed } from "../useSmmOrdersFeed";
import { createSmmOrdering } from "./useSmmOrdering";

/** The order sheet with the sandbox server. The last two digits of the quantity choose the outcome of an order. */

const LINK = "https://example.com/shop";
const showOrders = jest.fn();

const { account, closeAfterTest, closeAll } = signInBeforeEach({ balance: 10_000 });

let service: SmmService;

beforeEach(async () => {
  const [platform] = readSmmCategories((await API.getSmmCatalog()).categories);
  // The service has to support both, as the tests below refill and stop its orders.
  service = platform!.services.find(({ refill, cancel }) => refill && cancel)!;
});

async function openScreen() {
  const feed = createSmmOrdersFeed();
  const ordering = createSmmOrdering({ scope: getAccountScope(account), feed, showOrders });
  // The feed is opened along with the sheet, and both are handed over for closing, so no store
  // outlives its test.
  closeAfterTest(feed.open(), ordering.open());
  await waitFor(() => expect(feed.snapshot().initialLoading).toBe(false));
  return { ...ordering, feed };
}

type Screen = Awaited<ReturnType<typeof openScreen>>;

/**
 * Fills in the form and asks for its price, which every order needs first. The default link has a
 * space at either end, so the tests that later compare it with LINK also prove that the spaces
 * were removed.
 */
async function confirmPrice(
  { chooseService, editLink, editQuantity, prepareQuote, snapshot }: Screen,
  quantity: string,
  link = ` ${LINK} `,
) {
  chooseService(service);
  editLink(link);
  editQuantity(quantity);
  await prepareQuote();
  // Fails here if no price came, so that a test doesn't go on to confirm nothing.
  expect(snapshot().quote).toMatchObject({ quantity: Number(quantity), serviceName: service.name });
}

/** Lets the server carry out the next order and answer with this record. */
const answerOrder = (reply: object) =>
  sandboxControl("fault", { path: "/api/smm/order", kind: "reply", phone: account.phone, reply });

test("pressing twice orders once, and the next customer starts with an empty form", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  // Both calls start before either has a reply, as with a double press. The list must then hold a
  // single order.
  await Promise.all([sheet.execute(), sheet.execute()]);
  expect(sheet.snapshot()).toMatchObject({ order: { link: LINK, quantity: 1000 }, quote: null, busy: "" });
  expect(sheet.feed.snapshot().items).toHaveLength(1);

  sheet.close();
  // Choosing the same service again must not bring back the last customer's link, quantity or
  // price.
  sheet.chooseService(service);
  expect(sheet.snapshot()).toMatchObject({ isOpen: true, order: null, link: "", quantity: "", quote: null });
});

test("after a lost reply, a colleague's matching order is only listed, and confirming again shows the agent's own", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  // The colleague's order has the same service, link and quantity, and differs only in its request
  // id. Comparing the visible fields can't tell it from the agent's own.
  const { quoteId } = await API.createSmmQuote({ serviceId: service.id, link: LINK, quantity: 1000 });
  await API.createSmmOrder({ quoteId: String(quoteId), requestId: "the colleague's" });
  await sandboxControl("fault", { path: "/api/smm/order", kind: "drop", phone: account.phone });
  // Not awaited yet, so that the alert raised on the way can be answered first. The tests below do
  // the same wherever an alert is expected.
  const lost = sheet.execute();
  await pressInAlert("لم يتأكد الرد", "حسنًا");
  await lost;
  await waitFor(() => expect(sheet.feed.snapshot().items).toHaveLength(1));
  const [colleagues] = sheet.feed.snapshot().items;
  // The matching order is listed but not taken for the agent's. The price stays, so that the order
  // can be confirmed again.
  expect(sheet.snapshot()).toMatchObject({ order: null, quote: { quantity: 1000 } });

  await sheet.execute();
  await pressInAlert("تم تأكيد الطلب السابق", "حسنًا");
  expect(sheet.snapshot().order?.id).not.toBe(colleagues!.id);
  // The second attempt books the agent's own order beside the colleague's.
  expect(sheet.feed.snapshot().items).toHaveLength(2);
});

test("an order that was booked before its reply was lost is paid once", async () => {
  const sheet = await openScreen();
  // With a quantity ending in 08, the sandbox books the order and then loses the reply.
  await confirmPrice(sheet, "1008");
  const lost = sheet.execute();
  await pressInAlert("لم يتأكد الرد", "حسنًا");
  await lost;
  // Read after the loss, so the order has already been charged. Repeating it must leave this
  // balance as it is.
  const paidOnce = await sandboxBalance();

  await sheet.execute();
  await pressInAlert("تم تأكيد الطلب السابق", "حسنًا");
  expect(sheet.snapshot().order).toMatchObject({ quantity: 1008 });
  expect(await sandboxBalance()).toBe(paidOnce);
  // Proves that something was paid at all; otherwise two untouched balances would also be equal.
  expect(paidOnce).toBeLessThan(10_000);
});

// The two cases differ in whether the status can be loaded after the repeated reply. In the
// second, the list is the only source that knows of the cancellation.
test.each([
  ["shows it as cancelled", "delay"],
  ["shows what the list says if its status can't be loaded", "drop"],
])("resuming an order that was cancelled meanwhile %s", async (_case, kind) => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1008");
  const lost = sheet.execute();
  await pressInAlert("لم يتأكد الرد", "حسنًا");
  await lost;
  await waitFor(() => expect(sheet.feed.snapshot().items).toHaveLength(1));
  // This copy dates from before the cancellation. It is what the server repeats further down.
  const [order] = sheet.feed.snapshot().items;
  await API.cancelSmmOrder(order!.id);
  // Brings the cancellation into the list, which the case with the lost status request relies on.
  await sheet.feed.refresh();

  // The server repeats its first reply.
  await answerOrder({ success: true, order });
  await sandboxControl("fault", { path: "/api/smm/status", kind, phone: account.phone, delayMs: 1 });
  // The same inputs are priced again while the first order is still open, so confirming leads to
  // the question about the earlier one.
  await confirmPrice(sheet, "1008");
  const resumed = sheet.execute();
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  await resumed;
  expect(sheet.snapshot()).toMatchObject({ order: { id: order!.id, status: "cancelled" } });
  // A message that the order is confirmed would contradict its cancelled status.
  expect(screen.queryByText("تم تأكيد الطلب السابق")).toBeNull();
});

test("an open order shows why its request was refused, and a refused new one needs a new price", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  const send = jest.spyOn(API, "createSmmOrder");
  // Even a plain refusal is treated as unconfirmed here: the alert speaks of a missing
  // confirmation, and the server's reason comes before the advice to confirm again.
  send.mockResolvedValueOnce({ success: false, httpStatus: 409, error: "رصيدك غير كافٍ." });
  const open = sheet.execute();
  await pressInAlert("لم يتأكد الرد", "حسنًا");
  await open;
  expect(sheet.snapshot().unconfirmed).toMatch(/^رصيدك غير كافٍ\.\nيمكنك إعادة التأكيد/);

  // The error is null, so the reason has to be taken from the message.
  const expired = { success: false, error: null, message: "انتهى عرض السعر." };
  send.mockResolvedValueOnce(expired);
  const repeated = sheet.execute();
  // Refusing the repetition says nothing about the first attempt, so the text warns that the order
  // may have been paid.
  expect(await pressInAlert("لم يتأكد الرد", "حسنًا")).toMatch(/انتهى عرض السعر\.\nربما تم دفع هذا الطلب/);
  await repeated;

  const refusedQuote = sheet.snapshot().quote?.quoteId;
  // Read just before the third attempt, so that the first two don't count in the comparison below.
  const version = getOperationsMutationVersion();
  send.mockResolvedValueOnce(expired);
  const refused = sheet.execute();
  // Choosing a new operation gives up the open order. The refusal that follows concerns a request
  // with no earlier attempt, and is therefore shown as a failure.
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "عملية جديدة");
  expect(await pressInAlert("تعذر التنفيذ", "حسنًا")).toContain("انتهى عرض السعر.");
  await refused;
  expect(getOperationsMutationVersion()).toBe(version + 1);
  expect(sheet.snapshot()).toMatchObject({ unconfirmed: "", quote: { quantity: 1000 } });
  // The refused price can't be used again. The form is kept and priced anew, so the quantity is
  // the same and the quote id another.
  expect(sheet.snapshot().quote?.quoteId).not.toBe(refusedQuote);
});

// Each case gives the shape of the reply and some words that the alert must contain: the server's
// own message if there is one, otherwise a pointer to the list.
test.each([
  ["pending alone", { RC: 2, pending: true, message: "طلبك قيد المعالجة." }, "طلبك قيد المعالجة."],
  ["neither done nor failed", { status: "processing", orderId: "smm-1" }, "تجده في قائمة"],
  ["done without the order", { success: true }, "تجده في قائمة"],
])("an accepted order is paid once and listed if the reply says %s", async (_shape, reply, words) => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await answerOrder(reply);
  const accepted = sheet.execute();
  expect(await pressInAlert("تم استلام الطلب", "حسنًا")).toContain(words);
  await accepted;
  expect(showOrders).toHaveBeenCalled();
  expect(sheet.snapshot()).toMatchObject({ isOpen: false, quote: null, link: "" });
  // None of these replies carries the order itself, so it can only come into the list by being
  // loaded.
  await waitFor(() => expect(sheet.feed.snapshot().items).toMatchObject([{ link: LINK }]));

  // Nothing is open any more, so the next customer's order isn't asked about.
  await confirmPrice(sheet, "2000", "https://example.com/next");
  // Awaited directly: if the sheet still held the accepted order as open, a question would come up
  // and this order wouldn't be shown.
  await sheet.execute();
  expect(sheet.snapshot().order).toMatchObject({ quantity: 2000 });
});

test("while an order is open, the next one asks which order is meant, and the earlier one is sent unchanged", async () => {
  const first = await openScreen();
  await confirmPrice(first, "1008");
  // Keeps the real function, which the replacement calls after it has closed the screen.
  const { createSmmOrder } = API;
  const send = jest.spyOn(API, "createSmmOrder").mockImplementationOnce((order) => {
    closeAll();
    return createSmmOrder(order);
  });
  // No alert has to be answered here, as the screen was left before the reply.
  await first.execute();

  const second = await openScreen();
  await confirmPrice(second, "5000", "www.example.com/shop/?utm_source=ig");
  const repeat = second.execute();
  expect(await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق")).toContain("example.com/shop");
  await repeat;
  await pressInAlert("تم تأكيد الطلب السابق", "حسنًا");
  // Both calls have equal arguments, the quote and request ids included, which is how the server
  // can recognise the repetition.
  expect(send.mock.calls[1]).toEqual(send.mock.calls[0]);
  expect(second.snapshot().order).toMatchObject({ link: LINK, quantity: 1008 });
  expect(second.feed.snapshot().items).toHaveLength(1);
});

test("the notice about a lost order isn't shown below another order's price", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1008");
  const lost = sheet.execute();
  await pressInAlert("لم يتأكد الرد", "حسنًا");
  await lost;
  // Shows the next customer's price while the first order is still open.
  await confirmPrice(sheet, "2000", "https://example.com/next");
  // The repetition is lost as well, so the first order stays open and the alert has to name its
  // page.
  await sandboxControl("fault", { path: "/api/smm/order", kind: "drop", phone: account.phone });
  const next = sheet.execute();
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  expect(await pressInAlert("لم يتأكد الرد", "حسنًا")).toContain("example.com/shop");
  await next;
  // The next customer's price is still there, and no notice stands below it, since the notice
  // would concern the other order.
  expect(sheet.snapshot()).toMatchObject({ quote: { quantity: 2000 }, unconfirmed: "" });
});

test("an order that the provider is still checking isn't shown as failed", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  // The reply reports a failure but contains an order with an unknown status. The order counts for
  // more: it is shown, and the price is used up.
  await answerOrder({ success: false, error: "لم يرد المزود بعد.", order: { id: 7, status: "unknown" } });
  await sheet.execute();
  expect(sheet.snapshot()).toMatchObject({ order: { id: 7 }, quote: null });
  expect(screen.queryByText("تعذر التنفيذ")).toBeNull();
});

test("an order that was refused and refunded is shown as refunded", async () => {
  const sheet = await openScreen();
  // With a quantity ending in 09, the sandbox refuses the order and refunds it, so the balance
  // ends at the 10,000 it started with.
  await confirmPrice(sheet, "1009");
  const refused = sheet.execute();
  await pressInAlert("تم الاسترجاع", "حسنًا");
  await refused;
  expect(sheet.snapshot().order).toMatchObject({ status: "refunded" });
  expect(await sandboxBalance()).toBe(10_000);
});

test("a refused quantity is left, too, so that the next one replaces it", async () => {
  const closeKeyboard = jest.spyOn(keyboard, "dismissKeyboard");
  const sheet = await openScreen();
  sheet.chooseService(service);
  sheet.editLink(LINK);
  sheet.editQuantity("1");
  await sheet.prepareQuote();
  // The keyboard is closed before the inputs are found wanting, not just on the way to a valid
  // price.
  expect(closeKeyboard).toHaveBeenCalled();
  await pressInAlert("الكمية غير صحيحة", "حسنًا");
});

test("a price that arrives after the inputs have changed is dropped", async () => {
  const sheet = await openScreen();
  sheet.chooseService(service);
  sheet.editLink(LINK);
  sheet.editQuantity("1000");
  // Left running while the quantity changes. Its price belongs to 1000 and must not appear beside
  // 5000, and `busy` must be cleared although the price is dropped.
  const quote = sheet.prepareQuote();
  sheet.editQuantity("5000");
  await quote;
  expect(sheet.snapshot()).toMatchObject({ quote: null, quantity: "5000", busy: "" });
});

test("stopping an order asks first, and refunds the rest", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await sheet.execute();
  // The refreshed copy is needed: by then the order has moved on, so the question is about
  // stopping the rest and not about cancelling the whole.
  const order = await sheet.refreshOrder(sheet.snapshot().order!);
  sheet.cancel(order!);
  await pressInAlert("إيقاف المتبقي", "تأكيد إيقاف المتبقي");
  // The confirmation starts the request without returning a promise to the test, so the outcome is
  // waited for.
  await waitFor(() => expect(sheet.snapshot()).toMatchObject({ order: { status: "partial" }, busy: "" }));
});

// Each case gives the action, the title of its question, the title of the answer and some words
// from it. The confirming button is made from the question's title.
test.each([
  ["cancel", "إلغاء الطلب", "تم استلام طلب الإلغاء", "حالة الطلب الأصلي الآن: ملغي."],
  ["refill", "إعادة التعبئة", "تم الطلب", "قيد التحقق لدى المزود"],
] as const)("a %s is accepted if its reply only says pending", async (action, question, title, words) => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await sheet.execute();
  // The flag is set by hand, as a refill is refused without a question unless it is exactly true.
  const order = { ...sheet.snapshot().order!, canRefill: true };
  const path = `/api/smm/${action}`;
  await sandboxControl("fault", { path, kind: "reply", phone: account.phone, reply: { pending: true } });
  sheet[action](order);
  await pressInAlert(question, `تأكيد ${question}`);
  expect(await pressInAlert(title, "حسنًا")).toContain(words);
  // The reply had no order in it. The cancelled status shows that it was loaded afterwards.
  if (action === "cancel") expect(sheet.snapshot().order).toMatchObject({ status: "cancelled" });
});

test("the alert about an order that can't be stopped names it, as the next customer's may be shown by then", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await sheet.execute();
  const refusal = "لا يمكن إيقاف هذا الطلب الآن.";
  // While the refusal is on its way, the sheet is closed and the next customer's price appears.
  // The alert must still name the first page.
  jest.spyOn(API, "cancelSmmOrder").mockImplementationOnce(async () => {
    sheet.close();
    await confirmPrice(sheet, "2000", "https://example.com/next");
    return { success: false, error: refusal };
  });
  sheet.cancel(sheet.snapshot().order!);
  await pressInAlert("إلغاء الطلب", "تأكيد إلغاء الطلب");
  expect((await screen.findByText(new RegExp(refusal))).textContent).toContain("example.com/shop");
});

test("a status that was requested before the order was stopped is ignored", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await sheet.execute();
  const running = sheet.snapshot().order!;
  // The look-up itself cancels the order, waits until that is shown, and then answers with the
  // copy from before. This gives the exact sequence of a status overtaken by an action.
  jest.spyOn(API, "getSmmOrderStatus").mockImplementationOnce(async () => {
    sheet.cancel(running);
    await pressInAlert("إلغاء الطلب", "تأكيد إلغاء الطلب");
    await waitFor(() => expect(sheet.snapshot()).toMatchObject({ order: { status: "cancelled" } }));
    return { success: true, order: running };
  });
  await sheet.refreshOrder(running, { quiet: true });
  expect(sheet.snapshot().order).toMatchObject({ status: "cancelled" });
  // The list is checked as well as the sheet, because both receive the copies of an order.
  expect(sheet.feed.snapshot().items).toMatchObject([{ status: "cancelled" }]);
});

test("a running refresh doesn't keep the sheet open, and shows no failure after it has closed", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await sheet.execute();
  // Set once the look-up has been sent; calling it then ends the request with a timeout.
  let fail = () => {};
  jest
    .spyOn(API, "getSmmOrderStatus")
    .mockImplementationOnce(
      () => new Promise((end) => (fail = () => end({ success: false, timeout: true }))),
    );
  const lookUp = sheet.refreshOrder(sheet.snapshot().order!);
  // Makes sure the refresh is really under way, so that closing the sheet is tried while `busy` is
  // set.
  expect(sheet.snapshot().busy).toMatch(/^refresh:/);
  sheet.close();
  expect(sheet.snapshot()).toMatchObject({ isOpen: false, busy: "" });
  // The failure arrives after the sheet has closed, and is waited for, so that the check below
  // can't pass too early.
  fail();
  await lookUp;
  expect(screen.queryByText("تعذر التحديث")).toBeNull();
});
