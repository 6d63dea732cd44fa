import { fireEvent, screen, waitFor } from "@testing-library/react";
import { API } from "../../../../services/api";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../../services/testing/sandbox";
import { readSmmCategories, type SmmService } from "../catalog";
import { createSmmOrdersFeed } from "../useSmmOrdersFeed";
import { createSmmOrdering } from "./useSmmOrdering";

/** The order sheet against the sandbox server, which ends an order by the last two digits of its quantity. */

const LINK = "https://example.com/shop";

let account: SandboxAccount;
let service: SmmService;
let close: (() => void)[] = [];

beforeEach(async () => {
  account = await signInToSandbox({ balance: 10_000 });
  const [platform] = readSmmCategories((await API.getSmmCatalog()).categories);
  service = platform!.services.find(({ refill, cancel }) => refill && cancel)!;
});

afterEach(() => {
  close.forEach((end) => end());
  close = [];
});

async function openScreen() {
  const feed = createSmmOrdersFeed();
  const ordering = createSmmOrdering({ scope: getAccountScope(account), feed });
  close = [feed.open(), ordering.open()];
  await waitFor(() => expect(feed.snapshot().initialLoading).toBe(false));
  return { ...ordering, feed };
}

type Screen = Awaited<ReturnType<typeof openScreen>>;

async function confirmPrice(
  { chooseService, editLink, editQuantity, prepareQuote, snapshot }: Screen,
  quantity: string,
) {
  chooseService(service);
  editLink(` ${LINK} `);
  editQuantity(quantity);
  await prepareQuote();
  expect(snapshot().quote).toMatchObject({ quantity: Number(quantity), serviceName: service.name });
}

const breakList = (times: number) =>
  sandboxControl("fault", { path: "/api/smm/orders", kind: "html", phone: account.phone, times });

const balance = async () => (await API.syncWorkerUser()).user as { balance: number };

async function answer(title: string, button: string) {
  await screen.findByText(title);
  fireEvent.click(screen.getAllByText(button).at(-1)!);
}

test("pressing twice orders once, and the next customer starts with an empty form", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await Promise.all([sheet.execute(), sheet.execute()]);
  expect(sheet.snapshot()).toMatchObject({ order: { link: LINK, quantity: 1000 }, quote: null, busy: "" });
  expect(sheet.feed.snapshot().items).toHaveLength(1);

  sheet.close();
  sheet.chooseService(service);
  expect(sheet.snapshot()).toMatchObject({ isOpen: true, order: null, link: "", quantity: "", quote: null });
});

test("an order whose reply was lost is found in the list", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1008");
  await sheet.execute();
  expect(sheet.snapshot()).toMatchObject({ order: { quantity: 1008 }, isUnconfirmed: false });

  await confirmPrice(sheet, "1008");
  await sheet.execute();
  expect(sheet.feed.snapshot().items).toHaveLength(2);
});

test("while the list cannot tell either, confirming again sends the same order", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1008");
  await breakList(1);
  const lost = sheet.execute();
  await answer("لم يتأكد الرد", "حسنًا");
  await lost;
  expect(sheet.snapshot()).toMatchObject({ order: null, isUnconfirmed: true, quote: { quantity: 1008 } });
  const { balance: paidOnce } = await balance();

  await sheet.execute();
  await answer("تم تأكيد الطلب السابق", "حسنًا");
  expect(sheet.snapshot().order).toMatchObject({ quantity: 1008 });
  expect(await balance()).toMatchObject({ balance: paidOnce });
  expect(paidOnce).toBeLessThan(10_000);
});

test("a clear refusal takes back that the try before it was uncertain", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await breakList(1);
  await sandboxControl("fault", { path: "/api/smm/order", kind: "drop", phone: account.phone });
  const lost = sheet.execute();
  await answer("لم يتأكد الرد", "حسنًا");
  await lost;
  expect(sheet.snapshot().isUnconfirmed).toBe(true);

  const refusedQuote = sheet.snapshot().quote?.quoteId;
  jest.spyOn(API, "createSmmOrder").mockResolvedValueOnce({ success: false, error: "انتهى عرض السعر." });
  const refused = sheet.execute();
  await answer("تعذر التنفيذ", "حسنًا");
  await refused;
  expect(sheet.snapshot()).toMatchObject({ isUnconfirmed: false, quote: { quantity: 1000 } });
  expect(sheet.snapshot().quote?.quoteId).not.toBe(refusedQuote);
});

test("the same order entered anew asks which is meant, also after the screen was left", async () => {
  const first = await openScreen();
  await confirmPrice(first, "1008");
  const send = API.createSmmOrder;
  jest.spyOn(API, "createSmmOrder").mockImplementationOnce((order) => {
    close.forEach((end) => end());
    return send(order);
  });
  await first.execute();

  const second = await openScreen();
  await confirmPrice(second, "1008");
  const repeat = second.execute();
  await answer("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
  await repeat;
  await answer("تم تأكيد الطلب السابق", "حسنًا");
  expect(second.feed.snapshot().items).toHaveLength(1);
});

test("an order that was refused and refunded is shown as that", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1009");
  const refused = sheet.execute();
  await answer("تم الاسترجاع", "حسنًا");
  await refused;
  expect(sheet.snapshot().order).toMatchObject({ status: "refunded" });
  expect(await balance()).toMatchObject({ balance: 10_000 });
});

test("a price that arrives after the inputs changed is not for them", async () => {
  const sheet = await openScreen();
  sheet.chooseService(service);
  sheet.editLink(LINK);
  sheet.editQuantity("1000");
  const quote = sheet.prepareQuote();
  sheet.editQuantity("5000");
  await quote;
  expect(sheet.snapshot()).toMatchObject({ quote: null, quantity: "5000", busy: "" });
});

test("stopping an order asks first, and gives the rest back", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await sheet.execute();
  const order = await sheet.refreshOrder(sheet.snapshot().order!);
  sheet.cancel(order!);
  await answer("إيقاف المتبقي", "تأكيد إيقاف المتبقي");
  await waitFor(() => expect(sheet.snapshot()).toMatchObject({ order: { status: "partial" }, busy: "" }));
});

test("a state that was asked for before the order was stopped comes too late", async () => {
  const sheet = await openScreen();
  await confirmPrice(sheet, "1000");
  await sheet.execute();
  const running = sheet.snapshot().order!;
  jest.spyOn(API, "getSmmOrderStatus").mockImplementationOnce(async () => {
    sheet.cancel(running);
    await answer("إلغاء الطلب", "تأكيد إلغاء الطلب");
    await waitFor(() => expect(sheet.snapshot()).toMatchObject({ order: { status: "cancelled" } }));
    return { success: true, order: running };
  });
  await sheet.refreshOrder(running, { quiet: true });
  expect(sheet.snapshot().order).toMatchObject({ status: "cancelled" });
  expect(sheet.feed.snapshot().items).toMatchObject([{ status: "cancelled" }]);
});
