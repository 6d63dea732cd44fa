/*
 * Runs the studio against the sandbox server without rendering its tabs. The tests ask for a
 * price, buy, press buttons in alerts and compare snapshots of the state. `sandboxControl`
 * disturbs the replies of one path, and a Jest spy replaces an API call where a test needs its own
 * reply or timing. A purchase that waits for an answer in an alert is started without `await`, as
 * it only ends after the press. The list loads in the background after a purchase, so its result
 * is awaited with `waitFor`.
 */
import { screen, waitFor } from "@testing-library/react";
import { pressInAlert } from "../../../../platform/testing/pressInAlert";
import { API } from "../../../../services/api";
import { getOperationsMutationVersion } from "../../../../services/operations/mutations";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxBalance, sandboxControl } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import { VIRTUAL_NUMBERS_CATALOG } from "../catalog";
import type { VirtualNumberOrder } from "../order";
import { normalizeCatalog } from "../services";
import { purchaseNotice } from "./openPurchases";
import { createStudio } from "./useVirtualNumberStudio";

/** The studio with the sandbox server. The country chooses the outcome of a purchase. */

const showOrders = jest.fn();
/**
 * This is WhatsApp, which has its own countries. `country` finds only those: "gh" is one of them,
 * while "tr" would give undefined in spite of the exclamation mark.
 */
const service = normalizeCatalog(VIRTUAL_NUMBERS_CATALOG)[0]!;
const country = (id: string) => service.countries.find((listed) => listed.id === id)!;

const { account, closeAfterTest, closeAll } = signInBeforeEach({ balance: 10_000 });

/**
 * Each call creates a separate studio for the same account. A second one starts without the first
 * one's state and has to learn of earlier purchases from the account's scope and the server.
 */
function openStudio() {
  const studio = createStudio({ scope: getAccountScope(account), showOrders });
  closeAfterTest(studio.open());
  return studio;
}

/**
 * The Philippines stand for a lost reply in these tests: the sandbox sells the number, but the
 * studio doesn't learn that from the purchase.
 */
const openInPhilippines = [{ summary: { what: "رقم واتساب من الفلبين" } }];

test("after a lost reply no other number is shown, and resuming the purchase shows the bought one", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  await studio.buy(service);
  expect(studio.snapshot().activeOrder).toMatchObject({ countryName: "الولايات المتحدة" });

  await studio.askPrice(service, country("ph"));
  // The second call finds `buying` set and returns, so the list gets one number from the
  // Philippines beside the American one, not two.
  await Promise.all([studio.buy(service), studio.buy(service)]);
  await waitFor(() => expect(studio.snapshot().orders).toHaveLength(2));
  // The new number is in the list, but it isn't put in the card, as nothing proves that it belongs
  // to this purchase.
  expect(studio.snapshot()).toMatchObject({ activeOrder: null, openPurchases: openInPhilippines });

  // The open purchase has to outlive the studio that made it, so a new one is opened for the same
  // account.
  closeAll();
  const later = openStudio();
  await later.loadOrders();
  expect(later.snapshot()).toMatchObject({ activeOrder: null, openPurchases: openInPhilippines });

  // The previous customer may have used its code by now.
  await later.refreshOrder(later.snapshot().orders[0]!.id);
  await later.askPrice(service, country("ph"));
  const repeat = later.buy(service);
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  // This second alert comes from `show`, as the purchase was resumed and "received" isn't a
  // terminal status.
  await pressInAlert("تم تأكيد الطلب السابق", "حسنًا");
  await repeat;
  expect(later.snapshot()).toMatchObject({
    activeOrder: { countryName: "الفلبين", status: "received" },
    openPurchases: [],
  });
  // Resuming returned the number that was already bought, so no third one was added.
  expect(later.snapshot().orders).toHaveLength(2);
});

// With "delay" the status still arrives and shows the cancellation. With "drop" `askStatus`
// returns null, and only the copy in the list tells that the number was refunded.
test.each([
  ["shows it as cancelled", "delay"],
  ["shows what the list says if its status can't be loaded", "drop"],
])("resuming the purchase of a number that was cancelled meanwhile %s", async (_case, kind) => {
  const studio = openStudio();
  await studio.askPrice(service, country("ph"));
  await studio.buy(service);
  await waitFor(() => expect(studio.snapshot().orders).toHaveLength(1));
  const [order] = studio.snapshot().orders;
  // Cancels past the studio, which only learns of it from the forced reload below.
  await API.virtualNumbersCancel(order!.id);
  await studio.loadOrders({ force: true });

  // The server repeats its first reply.
  const path = "/api/virtual-numbers/order";
  // `order` was read before the cancellation, so this reply still describes an active number.
  // `upsertOrder` must not let it replace the refunded copy.
  const reply = { success: true, order };
  await sandboxControl("fault", { path, kind: "reply", phone: account.phone, reply });
  const status = "/api/virtual-numbers/refresh";
  await sandboxControl("fault", { path: status, kind, phone: account.phone, delayMs: 1 });
  await studio.askPrice(service, country("ph"));
  const resumed = studio.buy(service);
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  await resumed;
  expect(studio.snapshot()).toMatchObject({ activeOrder: { id: order!.id, status: "refunded" } });
  // `show` announces a resumed purchase only if its number hasn't ended.
  expect(screen.queryByText("تم تأكيد الطلب السابق")).toBeNull();
});

test("a purchase that the server refuses to repeat is looked for in the list, and not resumed in a circle", () => {
  const lost = { summary: { what: "رقم واتساب من مصر", price: "" }, sentAt: 0 };
  expect(purchaseNotice([lost])).toContain("«متابعة السابق»");
  // Resuming would only be refused again, so the advice leaves out that button and sends the agent
  // to the list.
  const notice = purchaseNotice([{ ...lost, isRepeatRefused: true }]);
  expect(notice).toMatch(/^لم يتأكد شراء رقم واتساب من مصر.*«أرقامي»/);
  expect(notice).not.toContain("«متابعة السابق»");
});

test("after a lost reply, the next customer never silently gets the number that is in the list", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("ph"));
  await studio.buy(service);
  await waitFor(() => expect(studio.snapshot().orders).toHaveLength(1));
  const [first] = studio.snapshot().orders;
  studio.setActiveOrder(first!);

  // The price of the first purchase is gone: with it, the server would return the first number.
  await studio.buy(service);
  // The lost reply had already used up the quote, so the purchase above returned without a
  // request.
  expect(studio.snapshot().quote).toBeNull();
  await studio.askPrice(service, country("ph"));
  const next = studio.buy(service);
  // This choice makes a separate purchase with the token of the new quote, which is why the list
  // ends with two numbers.
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "عملية جديدة");
  await next;
  await waitFor(() => expect(studio.snapshot().orders).toHaveLength(2));
});

// None of these replies contains an order with an id, so `boughtNumber` gives null and
// `orderState` has to judge them. The last column is part of the alert: the server's own message
// if it sent one, otherwise a hint to look in the list.
test.each([
  ["pending alone", { RC: 2, pending: true, message: "طلبك قيد المعالجة." }, "طلبك قيد المعالجة."],
  ["neither done nor failed", { status: "processing", orderId: "vn-1" }, "تجده في قائمة"],
  ["done without the number", { RC: "1" }, "تجده في قائمة"],
])("an accepted purchase is paid once and listed if the reply says %s", async (_shape, reply, words) => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  const path = "/api/virtual-numbers/order";
  // The fault only replaces the reply. The sandbox still sells the number, so the list contains it
  // afterwards.
  await sandboxControl("fault", { path, kind: "reply", phone: account.phone, reply });
  const accepted = studio.buy(service);
  expect(await pressInAlert("تم استلام الطلب", "حسنًا")).toContain(words);
  await accepted;
  await waitFor(() => expect(studio.snapshot().orders).toHaveLength(1));
  expect(studio.snapshot()).toMatchObject({ quote: null, openPurchases: [] });
  const paidOnce = await sandboxBalance();
  // The quote is gone, so this press sends nothing and the balance stays as it was.
  await studio.buy(service);
  expect(await sandboxBalance()).toBe(paidOnce);
});

test("an open purchase shows why its request was refused, and a cancelled one opens the card again", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  await studio.buy(service);
  const { activeOrder } = studio.snapshot();
  await studio.askPrice(service, country("gh"));
  const refusal = "رصيدك غير كافٍ.";
  // This reply leaves the purchase open instead of refused: its reason goes into `refusal`, and
  // the card stays closed because the number may have been bought.
  jest
    .spyOn(API, "virtualNumbersOrder")
    .mockResolvedValueOnce({ success: false, httpStatus: 409, error: refusal });
  await studio.buy(service);
  expect(studio.snapshot()).toMatchObject({ refusal, activeOrder: null });

  // The card is opened by hand, so that the next purchase has one to close and to bring back.
  studio.setActiveOrder(activeOrder!);
  await studio.askPrice(service, country("gh"));
  const repeat = studio.buy(service);
  // Going back buys nothing, so `buy` opens the card again. It had cleared `refusal` at its start,
  // and nothing has set it since.
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "رجوع");
  await repeat;
  expect(studio.snapshot()).toMatchObject({ refusal: "", activeOrder: { id: activeOrder!.id } });
});

test("a list that was requested before a purchase doesn't hide the bought number", async () => {
  const studio = openStudio();
  // Will hold the function that answers the first list request, so that the test can deliver the
  // empty list after the purchase.
  let answerEarlier = () => {};
  jest
    .spyOn(API, "virtualNumbersOrders")
    .mockImplementationOnce(
      () => new Promise((resolve) => (answerEarlier = () => resolve({ success: true, orders: [] }))),
    );
  const earlier = studio.loadOrders();
  await studio.askPrice(service, country("ph"));
  await studio.buy(service);
  await waitFor(() => expect(studio.snapshot().orders).toHaveLength(1));
  // The purchase forced a second load and so raised the turn. The first load now finds that its
  // own turn is over and drops the empty list.
  answerEarlier();
  await earlier;
  expect(studio.snapshot()).toMatchObject({ orders: [{ countryName: "الفلبين" }] });
});

test("a number that a colleague bought meanwhile is listed, but closes no open purchase", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  const { quoteToken } = await API.virtualNumbersQuote({ serviceId: service.id, countryId: "us" });
  // Buys directly through the API, as a colleague with the same account would, so the studio
  // records no purchase for it.
  await API.virtualNumbersOrder(String(quoteToken));
  // Here the studio's own request is lost before anything is sold: the list below contains only
  // the colleague's number.
  await sandboxControl("fault", { path: "/api/virtual-numbers/order", kind: "drop", phone: account.phone });
  await studio.buy(service);
  await waitFor(() => expect(studio.snapshot().orders).toHaveLength(1));
  // The listed number has the same service and country as the lost purchase, but that is no proof
  // that it came from it, so the purchase stays open.
  expect(studio.snapshot()).toMatchObject({
    activeOrder: null,
    openPurchases: [{ summary: { what: "رقم واتساب من الولايات المتحدة" } }],
  });

  await studio.askPrice(service, country("us"));
  const purchase = studio.buy(service);
  await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  await purchase;
  // Resuming buys the number that the first request failed to get, which makes two with the
  // colleague's.
  expect(studio.snapshot().orders).toHaveLength(2);

  // The newest may be the colleague's.
  closeAll();
  const later = openStudio();
  await later.loadOrders();
  expect(later.snapshot()).toMatchObject({ activeOrder: null, openPurchases: [] });
});

test("a number without a price can't be bought, and a price for another service is dropped", async () => {
  const studio = openStudio();
  // The sandbox gives no usable price for Indonesia, so `readQuote` returns null. `askPrice`
  // doesn't wait for its alert, so it can be awaited before the press.
  await studio.askPrice(service, country("id"));
  await pressInAlert("غير متاح", "حسنًا");
  expect(studio.snapshot().quote).toBeNull();

  const price = studio.askPrice(service, country("gh"));
  // Drops the price while its request is still running. The late reply must then be ignored, or it
  // would bring back a quote for a service that is no longer selected.
  studio.dropQuote();
  await price;
  expect(studio.snapshot()).toMatchObject({ quote: null, quoting: false, selectedCountry: null });
});

test("a refusal refreshes the balance, and an expired price is replaced by a new one", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  const { quoteToken } = studio.snapshot().quote!;
  const version = getOperationsMutationVersion();
  // `error` is null, so the alert has to take its text from `message`.
  jest
    .spyOn(API, "virtualNumbersOrder")
    .mockResolvedValueOnce({ success: false, error: null, message: "انتهى عرض السعر." });
  const refused = studio.buy(service);
  await screen.findByText("انتهى عرض السعر.");
  // The refused quote is cleared while the alert is still open, before the agent answers it.
  expect(studio.snapshot().quote).toBeNull();
  expect(getOperationsMutationVersion()).toBe(version + 1);
  await pressInAlert("تعذر الطلب", "حسنًا");
  await refused;
  // `buy` starts the new price request without waiting for it, so the quote may arrive after the
  // purchase has ended.
  await waitFor(() => expect(studio.snapshot().quote).not.toBeNull());
  expect(studio.snapshot().quote?.quoteToken).not.toBe(quoteToken);
});

test("a number without a code is refunded after a confirmation", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  await studio.buy(service);
  studio.confirmCancel();
  await pressInAlert("إلغاء الطلب", "إلغاء الطلب");
  await waitFor(() => expect(studio.snapshot()).toMatchObject({ activeOrder: null, cancellingIds: [] }));
  // A refund closes the card, but the number stays in the list with its new status.
  expect(studio.snapshot().orders).toMatchObject([{ status: "refunded" }]);
});

test("a cancellation whose reply only says pending is accepted, and the number's state is shown", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  await studio.buy(service);
  const path = "/api/virtual-numbers/cancel";
  // Only the reply is replaced by one without an order. The sandbox still cancels the number, so
  // its real state has to be fetched separately for the alert.
  await sandboxControl("fault", { path, kind: "reply", phone: account.phone, reply: { pending: true } });
  studio.confirmCancel();
  await pressInAlert("إلغاء الطلب", "إلغاء الطلب");
  const accepted = await pressInAlert("تم استلام طلب الإلغاء", "حسنًا");
  expect(accepted).toContain("حالة الطلب الأصلي الآن: تم الاسترجاع.");
  expect(studio.snapshot()).toMatchObject({ activeOrder: null, orders: [{ status: "refunded" }] });
});

test("the result of a cancellation whose reply was lost is read from the list", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  await studio.buy(service);
  await sandboxControl("fault", {
    path: "/api/virtual-numbers/cancel",
    kind: "resend",
    phone: account.phone,
  });
  studio.confirmCancel();
  await pressInAlert("إلغاء الطلب", "إلغاء الطلب");
  await waitFor(() => expect(studio.snapshot()).toMatchObject({ activeOrder: null, cancellingIds: [] }));
  // The refund is already known, so the agent must not be told that the cancellation is
  // unconfirmed.
  expect(screen.queryByText("لم يتم تأكيد الإلغاء.")).toBeNull();
});

test("while one number is being cancelled, another can be, and the outcome names the first", async () => {
  const studio = openStudio();
  const orders = [
    { id: "1", status: "waiting_sms", canCancel: true, countryName: "مصر", phoneNumber: "+20100" },
    { id: "2", status: "waiting_sms", canCancel: true, countryName: "غانا", phoneNumber: "+23320" },
  ];
  jest.spyOn(API, "virtualNumbersOrders").mockResolvedValue({ success: true, orders });
  await studio.loadOrders();
  const [egyptian, ghanaian] = studio.snapshot().orders as [VirtualNumberOrder, VirtualNumberOrder];
  // Will hold the function that ends the first cancellation. It resolves with a network error
  // instead of rejecting, and until then the first number stays in `cancellingIds` while the
  // second is cancelled.
  let fail = () => {};
  jest
    .spyOn(API, "virtualNumbersCancel")
    .mockImplementationOnce(
      () => new Promise((end) => (fail = () => end({ success: false, network_error: true }))),
    )
    .mockResolvedValueOnce({ success: true, order: { ...ghanaian, status: "refunded" } });

  studio.setActiveOrder(egyptian);
  studio.confirmCancel();
  expect(await pressInAlert("إلغاء الطلب", "إلغاء الطلب")).toContain("+20100");
  studio.setActiveOrder(ghanaian);
  expect(studio.snapshot().cancellingIds).toEqual(["1"]);
  studio.confirmCancel();
  expect(await pressInAlert("إلغاء الطلب", "إلغاء الطلب")).toContain("+23320");
  // The second cancellation ends first and may only remove its own id.
  await waitFor(() => expect(studio.snapshot().cancellingIds).toEqual(["1"]));
  expect(API.virtualNumbersCancel).toHaveBeenLastCalledWith("2");

  fail();
  // Another number has been in the card since this cancellation began, so the alert has to name
  // the one that the request was for.
  expect(await pressInAlert("تعذر الاتصال", "حسنًا")).toContain("+20100");
  expect(studio.snapshot().cancellingIds).toEqual([]);
});

test("the balance is refreshed if the list shows that a number was refunded", async () => {
  const studio = openStudio();
  await studio.askPrice(service, country("us"));
  await studio.buy(service);
  // Waits for the load that the purchase started, so that it can't be the one that finds the
  // refund.
  await waitFor(() => expect(studio.snapshot().ordersLoading).toBe(false));
  await API.virtualNumbersCancel(studio.snapshot().activeOrder!.id);
  const version = getOperationsMutationVersion();
  await studio.loadOrders({ force: true });
  // The first reload has stored the number as refunded. This one no longer finds a change from
  // active to ended, so the version rises by one and not by two.
  await studio.loadOrders({ force: true });
  expect(studio.snapshot().orders).toMatchObject([{ status: "refunded" }]);
  expect(getOperationsMutationVersion()).toBe(version + 1);
});

test("a late reply neither replaces another number's card nor brings back a cancelled number", async () => {
  const studio = openStudio();
  const bought = [];
  for (const id of ["us", "gh"]) {
    await studio.askPrice(service, country(id));
    await studio.buy(service);
    bought.push(studio.snapshot().activeOrder!);
  }
  const [american, ghanaian] = bought as [VirtualNumberOrder, VirtualNumberOrder];
  // Isn't awaited, so that the card can be switched to the American number while the reply is on
  // its way. The reply may then update the Ghanaian row but not the card.
  const refresh = studio.refreshOrder(ghanaian.id);
  studio.setActiveOrder(american);
  await refresh;
  expect(studio.snapshot().activeOrder).toEqual(american);

  // The whole cancellation takes place while this refresh is running, which then returns the copy
  // from before it. `upsertOrder` has to keep the refunded one.
  jest.spyOn(API, "virtualNumbersRefresh").mockImplementationOnce(async () => {
    studio.confirmCancel();
    await pressInAlert("إلغاء الطلب", "إلغاء الطلب");
    await waitFor(() => expect(studio.snapshot().activeOrder?.id).not.toBe(american.id));
    return { success: true, order: american };
  });
  await studio.refreshOrder(american.id);
  const { orders } = studio.snapshot();
  expect(orders.find(({ id }) => id === american.id)).toMatchObject({ status: "refunded" });
});

test("a number is checked eight times automatically, each time some seconds after the last reply", async () => {
  const studio = openStudio();
  // `refreshDelay` raises the 5 seconds to its minimum of 10, which the times below are based on.
  const awaited = ["1", "2"].map((id) => ({ id, status: "waiting_sms", refreshAfterSeconds: 5 }));
  jest.spyOn(API, "virtualNumbersOrders").mockResolvedValueOnce({ success: true, orders: awaited });
  await studio.loadOrders();
  const ask = jest.spyOn(API, "virtualNumbersRefresh").mockResolvedValue({ success: true });
  jest.useFakeTimers();
  const stop = studio.watch("1");
  // One millisecond before the first check is due. The next step reaches 40 seconds, by which the
  // checks at 10, 20, 30 and 40 have run.
  await jest.advanceTimersByTimeAsync(9_999);
  expect(ask).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(30_001);
  expect(ask).toHaveBeenCalledTimes(4);
  stop();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(ask).toHaveBeenCalledTimes(4);
  studio.watch("1");
  // Three more checks fit into 39 seconds, which makes seven, so the number is still being
  // watched.
  await jest.advanceTimersByTimeAsync(39_000);
  expect(studio.snapshot().unwatchedIds).toEqual([]);
  // Ten minutes would be enough for 60 checks, but the eighth is the last.
  await jest.advanceTimersByTimeAsync(600_000);
  expect(ask).toHaveBeenCalledTimes(8);
  // Watching the number again doesn't start its count anew, so it is still marked as unwatched.
  studio.watch("1");
  expect(studio.snapshot().unwatchedIds).toEqual(["1"]);
  // Another customer's number has its own time.
  studio.watch("2");
  await jest.advanceTimersByTimeAsync(10_000);
  expect(ask).toHaveBeenLastCalledWith("2");
});

test("every number that the server sends is listed, and a list that couldn't be loaded is marked as failed", async () => {
  const studio = openStudio();
  const numbers = Array.from({ length: 35 }, (_, index) => ({ id: String(index), status: "expired" }));
  const ask = jest.spyOn(API, "virtualNumbersOrders");
  ask.mockResolvedValueOnce({ success: true, orders: [] });
  await studio.loadOrders();
  expect(studio.snapshot().ordersStatus).toBe("known");
  ask.mockResolvedValueOnce({ success: false, network_error: true });
  // Has to be forced, as the list loaded just before is still fresh and would be kept without a
  // request.
  await studio.loadOrders({ force: true });
  expect(studio.snapshot().ordersStatus).toBe("failed");

  ask.mockResolvedValueOnce({ success: true, orders: numbers });
  await studio.loadOrders({ force: true });
  // Refreshes a number far down the list. Its copy takes the place of the old one, so the list
  // neither grows nor loses rows.
  jest.spyOn(API, "virtualNumbersRefresh").mockResolvedValueOnce({ success: true, order: numbers[30] });
  await studio.refreshOrder("30");
  expect(studio.snapshot().orders).toHaveLength(35);
});
