/*
 * Sells through each entry of `SALES` against the sandbox while one request is broken, and
 * compares what was spent before and after the repeated presses. `sell` presses until the wrapped
 * `payOnce` has noted a final outcome, while a timer from `answerAlerts` answers the dialogs. The
 * tests share `mockOutcomes`, so `sell` empties it first. The faults must be set before `sell`, as
 * they apply to the order it places.
 */
import { loadDebtLedger } from "../features/debts/store";
import { loadOpenCreditSales } from "../features/debts/openSales/openCreditSales";
import { alertQueue, answerAlert } from "../platform/alert";
import { storage } from "../platform/storage";
import { API } from "../services/api";
import { isPaidOrder } from "../services/requests/paths";
import { getAccountScope } from "../services/session/accountScope";
import { sandboxControl } from "../services/testing/sandbox";
import { signInBeforeEach } from "../services/testing/signInBeforeEach";
import { DEBTOR, SALES, type Press } from "./testing/sales";

/** Every paid service loses the reply to an order, and meets servers that answer its repetition in different ways. */

const mockOutcomes: (string | undefined)[] = [];

// Jest lifts this call above the imports and accepts the outer array in the factory because its
// name starts with `mock`. The real `payOnce` still does the work; the wrapper only notes how it
// ended, with undefined if there was no outcome.
jest.mock("../frame/payOnce", () => {
  const { payOnce } = jest.requireActual<typeof import("../frame/payOnce")>("../frame/payOnce");
  return {
    async payOnce(payment: Parameters<typeof payOnce>[0]) {
      const outcome = await payOnce(payment);
      mockOutcomes.push(outcome?.kind);
      return outcome;
    },
  };
});

const { account, closeAfterTest, closeAll, paid } = signInBeforeEach({ balance: 100_000 });

/** In rials and dollars. */
async function spent(): Promise<string> {
  const { balances } = await API.cryptoBalances();
  return `${await paid()} ${JSON.stringify(balances)}`;
}

/** Resumes lost orders, wants no order twice, and agrees to everything else. */
function answerAlerts(): () => void {
  // Polls, because an alert can open while `sell` is still waiting for the press that caused it.
  const timer = setInterval(() => {
    const [alert] = alertQueue.snapshot().alerts;
    const resume = alert?.buttons.find(({ text }) => text.startsWith("متابعة السابق"));
    const isNo = alert?.title === "تنبيه تكرار";
    // For the duplicate warning `isNo` is true, so this finds the cancel button; for other alerts
    // it finds the first button that isn't cancel. A resume button, if there is one, wins over
    // both.
    const other = alert?.buttons.find(({ style }) => (style === "cancel") === isNo);
    if (alert) answerAlert(alert, (resume ?? other)?.onPress);
  }, 10);
  return () => clearInterval(timer);
}

/**
 * Any other outcome, such as undefined or "refused", lets `sell` press again.
 */
const isOver = () => mockOutcomes.includes("done") || mockOutcomes.includes("pending");

/** Places the order until its outcome is known, and opens the screen again each time. Returns the number of presses. */
async function sell(press: Press, maxPresses: number, afterFirst = async () => {}): Promise<number> {
  await storage.setItem("@sarvo_user_info", JSON.stringify(account));
  // Emptied in place, as the wrapper pushes to this same array. A "done" left from an earlier sale
  // would end the loop before its first press.
  mockOutcomes.length = 0;
  let presses = 0;
  while (presses < maxPresses && !isOver()) {
    closeAll();
    closeAfterTest(answerAlerts());
    await press({ account, closeLater: closeAfterTest });
    presses += 1;
    if (presses === 1) await afterFirst();
  }
  return presses;
}

const breakOrder = (path: string, kind: "cut" | "drop") =>
  sandboxControl("fault", { phone: account.phone, path, kind });

const SERVERS = ["first", "refused", "duplicate", "price", "running"];
const sales = Object.entries(SALES).map(([name, sale]) => [name, ...sale] as const);
/**
 * Pairs each sale with each kind of server, so 3 sales would give 15 tests. Name and kind come
 * first because they fill the two %s of the title in order.
 */
const repeats = sales.flatMap(([name, ...sale]) => SERVERS.map((kind) => [name, kind, ...sale] as const));

test.each(repeats)(
  "%s: after a lost reply it is paid once, also if the repeated order gets: %s",
  async (_, kind, path, press) => {
    await sandboxControl("repeats", { phone: account.phone, kind });
    await breakOrder(path, "cut");
    const before = await spent();
    let paidOnce = "";
    await sell(press, 4, async () => void (paidOnce = await spent()));
    // The first press must have cost something although its reply was lost. Without this check,
    // the next one would also pass if nothing was ever bought.
    expect(paidOnce).not.toBe(before);
    expect(await spent()).toBe(paidOnce);
    expect(mockOutcomes).not.toContain("refused");
    if (!path.startsWith("/api/telecom/")) return;
    const scope = getAccountScope(account);
    const { items } = await loadDebtLedger(scope);
    const asked = (await loadOpenCreditSales(scope)).map(({ debt }) => debt);
    // `toMatchObject` also compares the length of arrays, so a debt that is in both lists, or
    // twice in one, fails here.
    expect([...items, ...asked]).toMatchObject([{ customerName: DEBTOR }]);
  },
);

test.each(sales)("%s: an order that never arrived needs one more press", async (_, path, press) => {
  expect(isPaidOrder(path)).toBe(true);
  await sandboxControl("repeats", { phone: account.phone, kind: "refused" });
  await breakOrder(path, "drop");
  // The first press is lost and the second one is paid, so the loop stops at 2 of the 4 presses
  // allowed.
  expect(await sell(press, 4)).toBe(2);
});
