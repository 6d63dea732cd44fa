/*
 * Answers one phone's notices about credit sales, then checks its debts book against what the
 * caller says is owed. The book is read twice: first to learn which debts it already has, and
 * again after the answers, for the comparison. Both records are keyed by the customer's name, and
 * a name that one of them lacks counts as 0.
 */
import type { Locator } from "@playwright/test";
import { goHome, openFromMenu, openTab, plain, type Phone } from "./phone";

/** By customer, in rials. */
export type Debts = Record<string, number>;

const ROUNDING = 0.02;

/**
 * Answers the questions about sales on credit as an agent who knows what was sold, then reads the debts book. Returns what
 * differs from the debts that the phone's sales have left.
 */
export async function compareDebts(phone: Phone, owed: Debts): Promise<string[]> {
  await answerNotices(phone, owed, await readBook(phone));
  const recorded = await readBook(phone);
  await goHome(phone);
  const customers = new Set([...Object.keys(owed), ...Object.keys(recorded)]);
  return [...customers].flatMap((name) => {
    const { [name]: expected = 0 } = owed;
    const { [name]: found = 0 } = recorded;
    return Math.abs(expected - found) < ROUNDING
      ? []
      : [`${name} owes ${expected}, but the book has ${found}`];
  });
}

async function readBook(phone: Phone): Promise<Debts> {
  const { page } = phone;
  await goHome(phone);
  await openFromMenu(page, "دفتر الديون");
  // An empty book shows the second text instead of the summary, so either one ends the wait.
  await page.getByTestId("debts-summary").or(page.getByText("لا توجد ديون مطابقة")).first().waitFor();
  await page.waitForTimeout(500);
  const rows = await page.getByTestId("debt-customer").allInnerTexts();
  return Object.fromEntries(
    rows.map((text) => {
      const row = plain(text);
      // The search for the amount starts at the label, because the digits in the customer's name
      // would match first.
      return [/زبون \d+/.exec(row)?.[0] ?? row, amountIn(row.slice(row.indexOf("الأصل")))];
    }),
  );
}

async function answerNotices(phone: Phone, owed: Debts, recorded: Debts): Promise<void> {
  const { page } = phone;
  await goHome(phone);
  await openTab(page, "الشحن");
  await page.waitForTimeout(1000);
  const notice = page.getByTestId("open-credit-sale");
  const missing = { ...owed };
  // Leaves what the notices still have to add: 1500 owed and 500 in the book make 1000.
  for (const [name, amount] of Object.entries(recorded)) missing[name] = (missing[name] ?? 0) - amount;
  while (await notice.isVisible()) {
    const sale = await readSale(notice);
    const [, name = "", amount = ""] = /على (زبون \d+): ([\d,.]+)/.exec(sale) ?? [];
    const debt = amountIn(amount);
    // With 1000 missing, a notice of 1000 is accepted and leaves 0, so a second one for the same
    // sum is declined.
    const isOwed = (missing[name] ?? 0) > debt - ROUNDING;
    if (isOwed) missing[name]! -= debt;
    console.info(`   ${sale} -> ${isOwed ? "sold" : "not sold"}`);
    await notice.getByRole("button", { name: isOwed ? "نجحت العملية، سجّل الدين" : "لا تسجّل الدين" }).click();
    if (!isOwed) await page.getByRole("alertdialog").getByRole("button", { name: "لا تسجّله" }).click();
    await waitForOther(notice, sale);
  }
}

/** The line about the sale itself. The one about its operation in the log appears later. */
const readSale = async (notice: Locator) => /.*على زبون.*/.exec(plain(await notice.innerText()))?.[0] ?? "";

/**
 * Keeps the loop from answering one notice twice while the screen catches up. Gives up silently
 * after 30 tries of 200 ms.
 */
async function waitForOther(notice: Locator, sale: string): Promise<void> {
  for (let tries = 0; tries < 30; tries++) {
    await notice.page().waitForTimeout(200);
    if (!(await notice.isVisible()) || (await readSale(notice)) !== sale) return;
  }
}

/**
 * "1,250.50" becomes 1250.5, and text without a number becomes 0.
 */
const amountIn = (text: string) => Number(/[\d,]+(\.\d+)?/.exec(text)?.[0].replace(/,/g, "") ?? 0);
