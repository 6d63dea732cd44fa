/*
 * Takes the digital store through whole purchases without rendering a component: load the
 * catalogue, choose a product, get a price, pay, then follow the outcome. The helpers build on
 * each other: openStore gives a loaded store, price fills the form and asks for a price, and buy
 * also pays and waits until everything is idle. Trouble comes from the sandbox, by quantity or by
 * a one-time fault, or from a spy that replaces one reply in the client. A payment left open is
 * remembered per account outside the store, so several tests close the store and open another to
 * see it resumed.
 */
import { waitFor } from "@testing-library/react";
import * as keyboard from "../../../../platform/keyboard";
import { pressInAlert } from "../../../../platform/testing/pressInAlert";
import { API } from "../../../../services/api";
import { readOpenOrders } from "../../../../services/openOrders";
import { getOperationsMutationVersion } from "../../../../services/operations/mutations";
import type { ReplyEnvelope } from "../../../../services/replies";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxControl } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import { createOzmoStore } from "./useOzmoStore";

/** Runs against the sandbox server, where the quantity selects the outcome of an order. */

const { account, closeAfterTest, closeAll } = signInBeforeEach({ balance: 100_000 });

/**
 * The state starts with loading set to true, so the wait can't pass before the first load has
 * ended. Callers rely on that, because they take items[0] without a check. The closer is
 * registered before anything is awaited, so a failed load still leaves the store to be closed.
 */
async function openStore() {
  const store = createOzmoStore({ scope: getAccountScope(account), region: "south" });
  closeAfterTest(store.open());
  await waitFor(() => expect(store.snapshot().loading).toBe(false));
  return store;
}

type Store = Awaited<ReturnType<typeof openStore>>;

/**
 * Opening a product resets the quantity to "1", so the quantity has to be typed after it. Nothing
 * is asserted here, because some tests expect the price to be refused.
 */
async function price({ snapshot, openService, changeQuantity, prepare }: Store, quantity: string) {
  openService(snapshot().items[0]!);
  changeQuantity(quantity);
  await prepare();
}

/**
 * The check for a quote keeps a failed price from passing for a failed payment.
 */
async function buy(store: Store, quantity: string) {
  await price(store, quantity);
  expect(store.snapshot().quote).not.toBeNull();
  // Both presses start before either has finished, so every purchase made through this helper is
  // also a double press.
  await Promise.all([store.execute(), store.execute()]);
  // The payment and the list of orders settle separately, and callers read both activeOrder and
  // orders from the returned snapshot.
  await waitFor(() => expect(store.snapshot()).toMatchObject({ busy: "", historyBusy: false, quote: null }));
  return store.snapshot();
}

/**
 * Asks the server instead of the store, so it shows what was really charged.
 */
const balance = async () => ((await API.syncWorkerUser()).user as { balance: number }).balance;

test("pressing twice buys once, and the delivered items are shown", async () => {
  const store = await openStore();
  const { orders, activeOrder, ...state } = await buy(store, "1");
  expect(state).toMatchObject({ tab: "orders", selected: null, isSheetOpen: false, message: "" });
  // Two calls of execute and one order in the list: the second press bought nothing.
  expect(orders).toHaveLength(1);
  expect(activeOrder).toMatchObject({ status: "completed", deliveredItems: [expect.any(String)] });
});

// Quantity 0 is just below the allowed range of 1 to 20, so a message takes the place of a price.
// Dismissing the keyboard is how the field is left.
test("a refused quantity is left, too, so that the next one replaces it", async () => {
  const closeKeyboard = jest.spyOn(keyboard, "dismissKeyboard");
  const store = await openStore();
  await price(store, "0");
  expect(store.snapshot().message).toBe("الكمية من 1 إلى 20.");
  expect(closeKeyboard).toHaveBeenCalled();
});

// Quantity 2 is refunded after the order was made, 4 is refused on payment, and 6 gets a price
// that has expired by the time it is paid. None of them may leave an uncertain payment behind,
// since that would block the next price.
test("after a refunded or refused order, the next one can be placed", async () => {
  const store = await openStore();
  expect(await buy(store, "2")).toMatchObject({
    uncertain: null,
    message: "الخدمة غير متوفرة الآن. تم استرجاع مبلغ العملية.",
    activeOrder: { status: "refunded" },
  });
  store.setTab("services");
  // Unlike the refund, a refusal leaves the sheet open, with the product still at hand.
  expect(await buy(store, "4")).toMatchObject({
    uncertain: null,
    isSheetOpen: true,
    message: "الخدمة غير متوفرة حاليًا.",
  });
  await price(store, "6");
  await store.execute();
  expect(store.snapshot()).toMatchObject({ quote: null, message: "انتهت صلاحية السعر. اطلب سعرًا جديدًا." });
  // The balance is back at its starting 100,000, so none of the three attempts has cost anything.
  expect(await balance()).toBe(100_000);
});

// The mock answers a single call and nothing reaches the server. Only the start of the message is
// matched; whatever follows it is left open.
test("an order that never left the phone is shown as not sent", async () => {
  const store = await openStore();
  const unsent = { success: false, retryable: true, unsent: true, error: "تعذر التحقق من الجلسة الآن." };
  jest.spyOn(API, "ozmoStoreExecute").mockResolvedValueOnce(unsent);
  expect((await buy(store, "1")).message).toMatch(/^لم يُرسل الطلب ولم يُخصم شيء/);
});

test("an order that the wallet can't pay is refused, and the balance is refreshed", async () => {
  const store = await openStore();
  // The wallet is emptied on the server after the store was opened, so the refusal comes from the
  // payment and not from the loading.
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  // Read before the purchase, because only a rise across it shows that the refusal asked for fresh
  // account data.
  const version = getOperationsMutationVersion();
  expect(await buy(store, "1")).toMatchObject({ uncertain: null, message: "رصيدك غير كافٍ." });
  expect(getOperationsMutationVersion()).toBeGreaterThan(version);
});

test("no price can be requested until the look-up of an uncertain payment has its outcome", async () => {
  const store = await openStore();
  const earlier = (await buy(store, "1")).orders[0]!;
  // With quantity 5 the order is carried out but its reply is lost, so no order id is known and
  // orderId stays empty.
  expect(await buy(store, "5")).toMatchObject({ isSheetOpen: true, uncertain: { orderId: "" } });
  const paidOnce = await balance();
  // The uncertain payment stops prepare before a request: there is no quote, and busy is empty
  // again.
  await price(store, "1");
  expect(store.snapshot()).toMatchObject({ quote: null, busy: "" });

  // Looking up a different order says nothing about the uncertain one, even though that order is
  // completed.
  await store.inspect(earlier.id);
  expect(store.snapshot().uncertain).not.toBeNull();
  // A reply with several orders, none of them the one asked for. Taking the first of them would
  // settle the payment with the wrong order.
  const wholeList = { success: true, orders: [earlier, { ...earlier, id: "another" }] };
  jest.spyOn(API, "ozmoStoreOrders").mockResolvedValueOnce(wholeList);
  await store.inspect(store.snapshot().uncertain!.quoteId);
  expect(store.snapshot()).toMatchObject({ uncertain: {}, message: "لم تتأكد النتيجة بعد." });

  // This look-up isn't awaited, so the test waits for its effect on the state.
  store.inspectUncertain();
  await waitFor(() => expect(store.snapshot()).toMatchObject({ uncertain: null, busy: "" }));
  expect(store.snapshot()).toMatchObject({ tab: "orders", activeOrder: { status: "completed" } });
  // Asking for the outcome doesn't pay again.
  expect(await balance()).toBe(paidOnce);

  // The outcome was seen, so the same order again is a new one.
  store.setTab("services");
  // A lower balance shows that this purchase was charged and not taken for a repeat of the settled
  // one.
  await buy(store, "5");
  expect(await balance()).toBeLessThan(paidOnce);
});

test("a pending order is closed by its own look-up, or once the list has its outcome", async () => {
  const store = await openStore();
  // Two ways to the same end: the store looks up the order itself, or finds the outcome in the
  // reloaded list.
  const waitForEnd = [
    store.inspect,
    async (id: string) => {
      // This reply goes past the store, so only the list read by the next call can close the
      // order.
      await API.ozmoStoreOrders(id);
      await store.reloadHistory();
    },
  ];
  for (const wait of waitForEnd) {
    // The purchase before may have left the orders tab open, so each round returns to the products
    // first.
    store.setTab("services");
    // With quantity 3 the reply names an order that is still pending. The payment is therefore
    // uncertain with a known orderId, unlike the lost reply of quantity 5.
    const { uncertain, activeOrder } = await buy(store, "3");
    expect(uncertain).toMatchObject({ orderId: activeOrder?.id });
    await wait(activeOrder!.id);
    expect(store.snapshot()).toMatchObject({
      uncertain: null,
      message: "",
      activeOrder: { status: "completed" },
    });
  }
});

// Both orders are carried out by the server. Quantity 5 loses the reply on the way; with 7 it
// arrives, but the store that asked is gone.
test.each([
  ["was lost", "5"],
  ["arrived after the store was closed", "7"],
])("an order whose reply %s is asked about before any next order", async (_reply, quantity) => {
  const store = await openStore();
  await price(store, quantity);
  const send = API.ozmoStoreExecute;
  jest.spyOn(API, "ozmoStoreExecute").mockImplementationOnce(async (...order) => {
    const reply = await send(...order);
    // Closes the store after the server has answered and before the store can handle that answer.
    closeAll();
    return reply;
  });
  await store.execute();
  const paidOnce = await balance();

  const reopened = await openStore();
  await price(reopened, "1");
  // Not awaited yet: execute waits for the answer to the alert, so awaiting it here would never
  // end.
  const repeat = reopened.execute();
  const question = await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  // The question names the quantity of the earlier order, not the 1 that was just priced.
  expect(question).toContain(`(الكمية ${quantity}) مقابل`);
  await repeat;
  await pressInAlert("تم تأكيد الطلب السابق", "حسنًا");
  expect(reopened.snapshot()).toMatchObject({ uncertain: null, activeOrder: { status: "completed" } });
  // The earlier order was charged once, and the newly priced one wasn't bought in its place.
  expect(await balance()).toBe(paidOnce);
});

test("a resumed order that the server has accepted doesn't block the next price while it is processed", async () => {
  await buy(await openStore(), "5");
  closeAll();
  const store = await openStore();
  await price(store, "1");
  // The look-up finds the order accepted but unfinished. That is enough to end the uncertainty, so
  // uncertain becomes null while the order shown is still processing.
  const processed = { success: true, orders: [{ id: "order-1", status: "processing" }] };
  jest.spyOn(API, "ozmoStoreOrders").mockResolvedValueOnce(processed);
  const repeat = store.execute();
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  await repeat;
  expect(store.snapshot()).toMatchObject({ uncertain: null, activeOrder: processed.orders[0] });
});

test("a lost order that the agent has found in the list isn't asked about any more", async () => {
  await buy(await openStore(), "5");
  closeAll();
  const store = await openStore();
  store.setTab("orders");
  await waitFor(() => expect(store.snapshot().orders).toHaveLength(1));
  // Read before the order is expanded, because expanding it clears the entry. The last check needs
  // this copy: without an open order at the start, the empty list would prove nothing.
  const [open] = await readOpenOrders(getAccountScope(account));
  store.toggleOrder(store.snapshot().orders[0]!);
  await waitFor(async () => expect(await readOpenOrders(getAccountScope(account))).toEqual([]));
  expect(open).toMatchObject({ service: "store" });
});

// Here the store stays open, so the notice of the uncertain payment is still on the screen when
// the order is found.
test("once a lost order is found in the list, its notice goes, and the rows that move up ignore presses", async () => {
  const store = await openStore();
  await buy(store, "5");
  store.setTab("orders");
  await waitFor(() => expect(store.snapshot().orders).toHaveLength(1));
  // The spy is set after the purchase, so that only calls caused by expanding the order count.
  const ignorePresses = jest.spyOn(jest.requireMock("../../../../ui/justShown"), "noteNewOutcome");
  store.toggleOrder(store.snapshot().orders[0]!);
  await waitFor(() => expect(store.snapshot()).toMatchObject({ uncertain: null, message: "" }));
  expect(ignorePresses).toHaveBeenCalled();
});

// The refusal speaks only of the repeated request. The order was carried out earlier, so its
// look-up has to outweigh the 409.
test("a lost order that was carried out is shown, although the server refuses to repeat it", async () => {
  await buy(await openStore(), "5");
  closeAll();
  const store = await openStore();
  await price(store, "1");
  const refusal = "انتهت صلاحية السعر. اطلب سعرًا جديدًا.";
  jest.spyOn(API, "ozmoStoreExecute").mockResolvedValueOnce({ success: false, status: 409, error: refusal });
  const repeat = store.execute();
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  await repeat;
  expect(store.snapshot()).toMatchObject({ activeOrder: { status: "completed" } });
});

test("an order that hasn't reached the server waits for its confirmation, and can be sent again at its own price", async () => {
  const store = await openStore();
  // Drops one payment request, so the server knows the order from its price but has no payment for
  // it.
  await sandboxControl("fault", {
    path: "/api/ozmostore/execute",
    kind: "drop",
    phone: account.phone,
    times: 1,
  });
  expect(await buy(store, "1")).toMatchObject({ uncertain: expect.anything() });
  store.inspectUncertain();
  await waitFor(() =>
    expect(store.snapshot()).toMatchObject({ busy: "", historyBusy: false, isHistoryRead: true }),
  );
  const { id } = store.snapshot().activeOrder!;
  // The look-up finds the order still at "quoted": priced, not paid.
  expect(store.snapshot().orders).toMatchObject([{ id, status: "quoted" }]);

  store.setTab("services");
  await price(store, "1");
  // The look-up has ended the uncertainty, so a price could be requested, but the open order is
  // still remembered and is asked about before anything new is paid.
  const repeat = store.execute();
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  await repeat;
  await pressInAlert("تم تأكيد الطلب السابق", "حسنًا");
  // The same id and a single row: the old order was paid, and no second one was made.
  expect(store.snapshot()).toMatchObject({ activeOrder: { id, status: "completed" }, orders: [{ id }] });
});

test("a late reply neither takes over the screen nor hides a newer order", async () => {
  const store = await openStore();
  const first = (await buy(store, "1")).activeOrder!;
  // Left running while the user goes back and opens another product. Both steps start a new turn,
  // which makes this reply a late one.
  const look = store.inspect(first.id);
  store.setTab("services");
  store.openService(store.snapshot().items[1]!);
  await look;
  expect(store.snapshot()).toMatchObject({ tab: "services", isSheetOpen: true });

  // Holds only the first order, because it is read before the second purchase.
  const oldPage = await API.ozmoStoreOrders();
  // Replaced by the real resolver once the mocked request starts, which lets the test decide when
  // the old page arrives.
  let answerPage = () => {};
  jest
    .spyOn(API, "ozmoStoreOrders")
    .mockImplementationOnce(() => new Promise((resolve) => (answerPage = () => resolve(oldPage))));
  const reload = store.reloadHistory();
  await store.prepare();
  await store.execute();
  // The old page arrives after the second order exists. It has to be merged into the list;
  // replacing the list would leave one order instead of two.
  answerPage();
  await reload;
  expect(store.snapshot().orders).toHaveLength(2);
});

test("a failure without a connection is reported, and can be tried again", async () => {
  const store = await openStore();
  // Each fault hits one request, so the next try on the same path gets through.
  const cut = (path: string) =>
    sandboxControl("fault", { path: `/api/ozmostore/${path}`, kind: "drop", phone: account.phone, times: 1 });
  await cut("quote");
  await price(store, "1");
  expect(store.snapshot()).toMatchObject({ busy: "", message: "تعذر الاتصال بالسيرفر." });
  await cut("orders");
  await store.reloadHistory();
  // A failed list is reported in historyProblem, apart from the message about prices and payments.
  expect(store.snapshot()).toMatchObject({ historyBusy: false, historyProblem: "تعذر قراءة طلباتك." });

  await cut("execute");
  await buy(store, "1");
  // The look-up fails as well. No answer isn't an outcome, so the payment stays uncertain.
  await cut("orders");
  store.inspectUncertain();
  await waitFor(() => expect(store.snapshot().message).toBe("لم تتأكد النتيجة بعد."));
  expect(store.snapshot().uncertain).not.toBeNull();
});

/** Replaces the reply to the next payment, which is carried out. */
function answerOnly(reply: ReplyEnvelope) {
  const send = API.ozmoStoreExecute;
  jest.spyOn(API, "ozmoStoreExecute").mockImplementationOnce(async (...order) => {
    // The real reply is thrown away: the server has the order, and the store knows only what the
    // test tells it.
    await send(...order);
    return reply;
  });
}

test("an order that its reply doesn't contain is looked up, and no other order is shown instead", async () => {
  const store = await openStore();
  const { id: earlier } = (await buy(store, "1")).activeOrder!;
  // Success without an order. The store has to look the order up, and must not show the earlier
  // one still at hand.
  answerOnly({ success: true });
  const { activeOrder, orders } = await buy(store, "1");
  expect(activeOrder).toMatchObject({ id: orders[0]!.id, status: "completed" });
  expect(activeOrder?.id).not.toBe(earlier);

  answerOnly({ success: true });
  // Now the look-up fails too, so the success is reported without expanding an order. The mock
  // covers one request, and the list read after it still holds all three orders.
  jest.spyOn(API, "ozmoStoreOrders").mockResolvedValueOnce({ success: false, network_error: true });
  const unnamed = { tab: "orders", activeOrder: null, message: "تم تنفيذ الطلب بنجاح." };
  expect(await buy(store, "1")).toMatchObject(unnamed);
  expect(store.snapshot().orders).toHaveLength(3);

  // Expands an order first, so that the final null shows it was put away and not just never set.
  store.toggleOrder(store.snapshot().orders[0]!);
  // The server did carry out this payment, so the message can't stop at the ended session and has
  // to add that the result is uncertain.
  answerOnly({ success: false, httpStatus: 401, error: "انتهت جلسة الحساب." });
  const { message } = await buy(store, "1");
  expect(message).toMatch(/^انتهت جلسة الحساب\. النتيجة غير مؤكدة/);
  store.closeService();
  store.setTab("orders");
  expect(store.snapshot().activeOrder).toBeNull();
});

test("a failed refresh keeps a search that was typed meanwhile, and can be repeated", async () => {
  const store = await openStore();
  store.search("بطاقة");
  await sandboxControl("fault", {
    path: "/api/ozmostore/services",
    kind: "html",
    phone: account.phone,
    times: 1,
  });
  // The refresh remembers the turn in which it began. The search typed next starts a new turn, so
  // the end of this refresh leaves the text alone.
  const refresh = store.refresh();
  store.search("فيديو");
  await refresh;
  expect(store.snapshot()).toMatchObject({ searchText: "فيديو", message: "تعذر تحديث الخدمات حاليًا." });
  // Nothing is typed during this one, so it clears the search, and the single fault is already
  // used up.
  await store.refresh();
  expect(store.snapshot()).toMatchObject({ searchText: "", message: "", enabled: true });
  expect(store.snapshot().items.length).toBeGreaterThan(200);
});

test("the list goes on loading after a product was opened, and a refresh never makes it shorter", async () => {
  // openStore would return only after the load, too late to subscribe and open a product in the
  // middle of it.
  const store = createOzmoStore({ scope: getAccountScope(account), region: "south" });
  closeAfterTest(store.open());
  const lengths: number[] = [];
  store.subscribe(() => {
    const { items, isSheetOpen } = store.snapshot();
    lengths.push(items.length);
    // Opening a product updates the state and calls this listener again; the check for an open
    // sheet ends that recursion.
    if (items[0] && !isSheetOpen) store.openService(items[0]);
  });
  await waitFor(() => expect(store.snapshot().loading).toBe(false));
  const whole = store.snapshot().items.length;
  expect(whole).toBeGreaterThan(200);

  // Emptied in place, because the listener goes on pushing into this same array.
  lengths.length = 0;
  await store.refresh();
  // The smallest length seen during the refresh is the full one, so the shorter parts that arrive
  // on the way were never put on the screen.
  expect(Math.min(...lengths)).toBe(whole);
});
