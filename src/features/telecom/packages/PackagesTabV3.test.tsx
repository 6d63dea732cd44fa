/*
 * Renders the whole package tab against a mocked catalogue request and checks what an agent sees
 * and what reaches the execution sheet. The fixtures give one catalogue for two operators and one
 * queried line; each test opens the tab with a number, then presses buttons or renders it again
 * with other props. Orders are read from the setModalConfig mock, refusals from the title of the
 * alert.
 */
import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { plain } from "../../../lib/testing/plain";
import { API } from "../../../services/api";
import type { ReplyEnvelope } from "../../../services/replies";
import { IDLE_QUERY, type TelecomQueryInfo } from "../line/queryInfo";
import { phoneDataOf } from "../numbers/phoneData";
import { policyAt } from "../testing/policy";
import PackagesTabV3, { type PackagesTabV3Props } from "./PackagesTabV3";

/**
 * The offers differ in what pricing and matching depend on. The first has a lower-case id and a
 * stored price of 1010 at 1.01, which differs from the 1.02 that the tests pass as policy, so a
 * result shows which rate was used. A4 and A5 share a service key, but only A4 has a unit rate.
 */
const catalog = {
  schemaVersion: 2,
  categories: {
    ym: [
      { id: "ym_4g_volte", title: "فورجي" },
      { id: "ym_voice_sms", title: "مكالمات" },
    ],
    you: [{ id: "mix", title: "مزايا" }],
  },
  packages: {
    ym: {
      ym_4g_volte: [
        {
          offerId: "a1",
          name: "باقة جيجا",
          providerAmount: 1000,
          price: 1010,
          unitRate: 1.01,
          policyRevision: 7,
        },
        { offerId: "A2", name: "باقة مسبق", providerAmount: 500, target_account: "prepaid" },
        { offerId: "A3", name: "باقة فوترة", providerAmount: 800, target_account: "postpaid" },
        {
          offerId: "A4",
          name: "باقة خاصة",
          providerAmount: 100,
          serviceKey: "ym.special",
          price: 110,
          unitRate: 1.1,
          policyRevision: 7,
        },
        { offerId: "A5", name: "باقة بلا سعر", providerAmount: 100, serviceKey: "ym.special", price: 90 },
      ],
      ym_voice_sms: [{ offerId: "V1", name: "مئة دقيقة", providerAmount: 300 }],
    },
    you: {
      mix: [
        {
          offerId: "Y1",
          name: "يو مسبق",
          price: 200,
          providerAmount: 190,
          unitRate: 1,
          policyRevision: 7,
          target_account: "prepaid",
        },
        {
          offerId: "Y2",
          name: "يو فوترة",
          price: 300,
          providerAmount: 290,
          unitRate: 1,
          policyRevision: 7,
          target_account: "postpaid",
        },
      ],
    },
  },
};

/** A prepaid 4G line that owes 300 and has two offers, of which the catalogue knows one. */
const queried: TelecomQueryInfo = {
  state: "success",
  phone: "771234567",
  accountType: "prepaid",
  techBadges: ["4G"],
  data: {
    LoanStatus: 1,
    LoanAmount: "300",
    CurrentOffers: [
      { offer_id: "A1", offer_name: "باقتي", amount: 1000, exp_date: "2027-02-01 10:00:00" },
      { offer_id: "GONE", offer_name: "باقة قديمة", amount: 5 },
      { offer_id: "A2", offer_name: "مجانية", amount: 0, price_unite: 0 },
    ],
  },
};

const setModalConfig = jest.fn();
const onToggleExecutionLock = jest.fn();

/**
 * Each call builds the full set of props, so whatever a test leaves out returns to these defaults,
 * for instance to an idle query and an empty search.
 */
function tab(phone: string, props: Partial<PackagesTabV3Props> = {}) {
  return (
    <PackagesTabV3
      phoneData={phoneDataOf(phone)}
      queryInfo={IDLE_QUERY}
      setModalConfig={setModalConfig}
      packageSearchQuery=""
      onToggleExecutionLock={onToggleExecutionLock}
      telecomPolicy={policyAt(7, 1.02)}
      {...props}
    />
  );
}

/**
 * The empty async act lets the mocked catalogue promise settle, so that tests start with packages
 * on the screen. The returned function renders the same mounted tab again: its state survives
 * unless the tab itself resets it, while the props are replaced and not merged with the earlier
 * ones.
 */
async function open(phone: string, props: Partial<PackagesTabV3Props> = {}) {
  const { rerender } = render(tab(phone, props));
  await act(async () => undefined);
  return (nextPhone: string, next: Partial<PackagesTabV3Props> = {}) => rerender(tab(nextPhone, next));
}

/**
 * A string has to equal the button's whole accessible name; category headings are therefore
 * matched by a pattern for the beginning of their name.
 */
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole("button", { name }));
const choose = (name: string) => fireEvent.click(screen.getByRole("radio", { name }));
/**
 * queryByText throws when several elements match, so this also fails a test in which the text
 * appears twice.
 */
const isShown = (text: string) => screen.queryByText(text, { normalizer: plain }) !== null;
/**
 * Closes the alert after reading it, so that the next call finds a single alert and not the
 * previous one.
 */
const alertTitle = async () => {
  const alert = await screen.findByRole("alertdialog");
  const title = within(alert).getByRole("heading").textContent;
  fireEvent.click(within(alert).getByText("حسنًا"));
  return title;
};

beforeEach(() => {
  setModalConfig.mockClear();
  jest.spyOn(API, "getTelecomCatalog").mockResolvedValue(catalog);
});

afterEach(() => {
  jest.restoreAllMocks();
});

test("a queried line shows its packages at today's price with its loan", async () => {
  await open("771234567", { queryInfo: queried });
  press(/^فورجي/);
  expect(isShown("باقة مسبق")).toBe(true);
  expect(isShown("باقة فوترة")).toBe(false);
  expect(isShown("1,020 ر.ي")).toBe(true);

  // The policy rate replaces the stored 1.01, and the loan is priced along with the package: (1000
  // + 300) × 1.02 = 1326.
  press("تفعيل باقة جيجا");
  expect(setModalConfig).toHaveBeenLastCalledWith({
    visible: true,
    accountType: "prepaid",
    pkg: expect.objectContaining({
      offerId: "a1",
      providerAmount: 1000,
      dynamicLoan: 300,
      expectedWalletAmount: 1326,
      policyRevision: 7,
      actionType: "activate",
    }),
  });
  // A package with a service key of its own keeps its catalogue rate, which applies to the loan as
  // well: (100 + 300) × 1.1 = 440.
  press("تفعيل باقة خاصة");
  expect(setModalConfig.mock.lastCall[0].pkg).toMatchObject({ expectedWalletAmount: 440, unitRate: 1.1 });
});

test("a package that the line can't have is refused with the reason", async () => {
  const show = await open("771234567", { queryInfo: { ...queried, state: "error" } });
  press(/^فورجي/);
  // After a failed query the button stays pressable under another label, and pressing it explains
  // the state instead of opening the sheet.
  press("أعد التحقق باقة جيجا");
  expect(await alertTitle()).toBe("تعذر التحقق");

  show("771234567", { queryInfo: queried });
  press(/^مكالمات/);
  // The line is known to have 4G only. This package names no technology and sits in ym_voice_sms,
  // so it counts as "shared", which a line gets only with VoLTE, 4G and 3G together.
  press("تفعيل مئة دقيقة");
  expect(await alertTitle()).toBe("باقة غير مناسبة");
  // The 4G category is still open from the first step, because the number hasn't changed. This
  // package has a price of 90 but no unit rate, and it is refused even though it suits the line.
  press("تفعيل باقة بلا سعر");
  expect(await alertTitle()).toBe("تعذر التسعير");

  // A4 could be ordered at its own rate above, but not in north mode. Both pricing refusals have
  // the same title and differ only in their message.
  show("771234567", { queryInfo: queried, isNorthMode: true, northExchangeRate: 0.3 });
  press("تفعيل باقة خاصة");
  expect(await alertTitle()).toBe("تعذر التسعير");
  expect(setModalConfig).not.toHaveBeenCalled();
});

test("an active offer is renewed under its own name, unless it isn't in the catalogue any more", async () => {
  await open("771234567", { queryInfo: queried });
  // Its amount and its price_unite are both 0, so listActiveOffers drops it.
  expect(isShown("مجانية")).toBe(false);
  expect(isShown("1,326 ر.ي")).toBe(true);
  // The line reports "A1" and the catalogue has "a1"; they match because offer ids are compared in
  // upper case. The entry keeps the line's name for the offer, not the catalogue's "باقة جيجا".
  press("تجديد باقتي");
  expect(setModalConfig.mock.lastCall[0].pkg).toMatchObject({
    name: "باقتي",
    actionType: "renew",
    expectedWalletAmount: 1326,
  });
  // No catalogue package has the id GONE, so the entry is listed without a package and there is
  // nothing to order.
  press("تجديد باقة قديمة");
  expect(await alertTitle()).toBe("تعذر التجديد");
});

test("nothing is renewed before its price has loaded", async () => {
  let arrive: (loaded: ReplyEnvelope) => void = () => undefined;
  // spyOn returns the spy that beforeEach installed, so this replaces its reply. The promise stays
  // open until the test calls arrive, which the executor assigns as soon as the promise is
  // created.
  jest.spyOn(API, "getTelecomCatalog").mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  await open("771234567", { queryInfo: queried });
  // Looked up anew each time, so the check after loading reads the button that is on the screen
  // then. The renewal is listed before the catalogue arrives, as its name comes from the line
  // query.
  const renewal = () => screen.getByRole<HTMLButtonElement>("button", { name: "تجديد باقتي" });
  expect(renewal().disabled).toBe(true);
  await act(async () => arrive(catalog));
  expect(renewal().disabled).toBe(false);
});

test("the agent chooses the account type of a line that can't be queried", async () => {
  const show = await open("731234567");
  press(/^مزايا/);
  // The refusal shows that the choice starts at prepaid: without an account lock, a postpaid
  // package on this network would pass.
  press("تفعيل يو فوترة");
  expect(await alertTitle()).toBe("باقة غير مناسبة");
  choose("فوترة");
  expect(isShown("يو مسبق")).toBe(false);
  press("تفعيل يو فوترة");
  expect(setModalConfig.mock.lastCall[0]).toMatchObject({ accountType: "postpaid", pkg: { offerId: "Y2" } });

  // Another number of the same network drops the postpaid choice and closes the categories, so the
  // heading has to be pressed again.
  show("731234568");
  press(/^مزايا/);
  press("تفعيل يو فوترة");
  expect(await alertTitle()).toBe("باقة غير مناسبة");
});

test("the search includes closed categories, and another number resets it", async () => {
  const show = await open("77123456");
  press(/^فورجي/);
  choose("VoLTE");
  // The VoLTE chip still applies during the search. The match passes because a package in
  // ym_4g_volte that names no technology counts as "4g_volte", which belongs to both the 4G and
  // the VoLTE chip.
  show("77123456", { packageSearchQuery: "جيجا" });
  expect(isShown("باقة جيجا")).toBe(true);
  expect(isShown("باقة مسبق")).toBe(false);
  show("77123456", { packageSearchQuery: "ز" });
  expect(isShown("لا توجد نتائج.")).toBe(true);

  // The empty search comes from the default props; what the tab resets itself is the chip and the
  // open category.
  show("771234567");
  expect(screen.getByRole("radio", { name: "الكل", checked: true })).toBeTruthy();
  expect(isShown("باقة جيجا")).toBe(false);
  expect(isShown("مكالمات")).toBe(true);
});

test("a catalogue that can't be read or has no packages shows an error and can be loaded again", async () => {
  const load = jest
    .spyOn(API, "getTelecomCatalog")
    .mockResolvedValue({ schemaVersion: 1, RD: "الكتالوج متوقف" });
  await open("771234567");
  expect(isShown("الكتالوج متوقف")).toBe(true);
  // This reply is readable but holds no package, so the tab shows its own error text and not the
  // server's success message.
  load.mockResolvedValue({ ...catalog, RC: 1, RD: "تمت العملية", packages: { ym: {} } });
  await act(async () => press("إعادة المحاولة"));
  expect(isShown("تعذر تحميل كتالوج الباقات الحديث.")).toBe(true);
  load.mockResolvedValue(catalog);
  await act(async () => press("إعادة المحاولة"));
  expect(isShown("فورجي")).toBe(true);
  // Opening the tab asks with false. Retry is pressed twice but three requests carry true, so one
  // of those is sent without a press.
  expect(load.mock.calls).toEqual([[false], [true], [true], [true]]);
});

test("a long press on the icon of the empty tab switches the execution lock, a tap doesn't", async () => {
  // This number belongs to no known network, so the lock spot takes the place of the packages.
  await open("99", { executionLockFeedback: "locked" });
  expect(isShown("رقم غير مدعوم") && isShown("✓")).toBe(true);
  const icon = screen.getByLabelText("تبديل قفل تنفيذ الاتصالات");
  fireEvent.click(icon);
  expect(onToggleExecutionLock).not.toHaveBeenCalled();
  // Fake timers must be in place before the mouse goes down, or the long-press timer would run on
  // the real clock and advancing by 900 ms would not reach it.
  jest.useFakeTimers();
  fireEvent.mouseDown(icon, { button: 0, buttons: 1 });
  act(() => jest.advanceTimersByTime(900));
  jest.useRealTimers();
  expect(onToggleExecutionLock).toHaveBeenCalledTimes(1);
});
