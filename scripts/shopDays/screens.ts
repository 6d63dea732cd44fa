/*
 * Compares a phone's home tab and operations log with the server's account and ledger, and returns
 * a sentence for each of the two that differs. The app is loaded afresh first, then both checks
 * poll through the same helper, because the screen may lag behind the server. Reading the screen's
 * text is separate and compares nothing.
 */
import type { Page } from "@playwright/test";
import { button, goHome, openFromMenu, plain, press, type Phone } from "./phone";
import type { Server } from "./server";

const WAIT_MS = 15_000;
/** The log only draws the operations that are on the screen. On this one, they all are. */
const TALL_SCREEN = { width: 412, height: 20_000 };
/**
 * Captures the number with its sign and commas, so "-1,500 ر.ي" gives "-1,500", the same form that
 * the ledger's rows are brought into.
 */
const AMOUNT = /([+-]?[\d,]+(?:\.\d+)?) ر\.ي/;
const SIGNS: Record<string, string> = { debit: "-", credit: "+", refund: "+" };

/** Refreshes the home tab and the operations log. Returns what differs from the server. */
export async function compareScreens(phone: Phone, server: Server): Promise<string[]> {
  const { page } = phone;
  await page.goto("/");
  await page.reload();
  await goHome(phone);
  return [...(await compareBalance(page, server)), ...(await compareLog(page, server))];
}

async function compareBalance(page: Page, { account }: Server): Promise<string[]> {
  const show = page.getByLabel("إظهار الرصيد");
  if (await show.isVisible()) await show.click();
  const balance = money(account.balance);
  const isShown = await appears(() => page.getByText(balance, { exact: true }).first().isVisible());
  return isShown ? [] : [`the wallet has ${balance}, but the home tab doesn't show that`];
}

async function compareLog(page: Page, { ledger }: Server): Promise<string[]> {
  // The ledger is oldest first and the log newest first. Each call builds a new array, so
  // reversing it in place changes nothing on the server.
  const booked = ledger()
    .reverse()
    .map(({ kind, amount }) => `${SIGNS[kind] ?? ""}${money(amount)}`);
  const usualScreen = page.viewportSize()!;
  await openFromMenu(page, "سجل العمليات");
  await page.setViewportSize(TALL_SCREEN);
  await press(page, "تحديث سجل العمليات");
  let shown: string[] = [];
  // Each try loads at most one older page, so a long log needs several rounds. Order and number of
  // rows must match too, not just the amounts.
  const isEqual = await appears(async () => {
    const older = button(page, "تحميل 20 عملية أقدم");
    if (await older.isVisible()) await older.click();
    const rows = await page.getByRole("button").filter({ hasText: "ر.ي", visible: true }).allInnerTexts();
    shown = rows.map((row) => AMOUNT.exec(plain(row))?.[1] ?? "");
    return shown.join(" ") === booked.join(" ");
  });
  await page.setViewportSize(usualScreen);
  return isEqual ? [] : [`the log shows ${shown.join(" ")} instead of ${booked.join(" ")}`];
}

/** As the app writes it. */
const money = (amount: number) => amount.toLocaleString("en-US", { maximumFractionDigits: 3 });

/**
 * Checks at once and then every 300 ms. Returns false when the time is up, but an error from the
 * check ends the wait.
 */
async function appears(isThere: () => Promise<boolean>): Promise<boolean> {
  for (const end = Date.now() + WAIT_MS; Date.now() < end;) {
    if (await isThere()) return true;
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
  return false;
}

/** The end of what is on the screen, as the tabs come first. */
export async function readScreen(page: Page): Promise<string> {
  // A sheet or alert covers the page, so the last one is read if it is visible, and the whole body
  // otherwise.
  const sheet = page.getByRole("alertdialog").or(page.getByRole("dialog")).last();
  const shown = (await sheet.isVisible()) ? sheet : page.locator("body");
  return (await shown.innerText())
    .split(/\s*\n\s*/)
    .join(" / ")
    .slice(-2500);
}
