import type { Page } from "@playwright/test";
import { goHome, openFromMenu, press, type Phone } from "./phone";
import type { Server } from "./server";

const WAIT_MS = 15_000;
const NEWEST = 5;
const AMOUNT = /([\d,]+(?:\.\d+)?)\D*ر\.ي/;

/** Refreshes the home tab and the operations log. Returns what differs from the server. */
export async function compareScreens(phone: Phone, { account, ledger }: Server): Promise<string[]> {
  const { page } = phone;
  await page.goto("/");
  await page.reload();
  await goHome(phone);
  const show = page.getByLabel("إظهار الرصيد");
  if (await show.isVisible()) await show.click();
  const balance = money(account.balance);
  const problems: string[] = [];
  if (!(await appears(() => page.getByText(balance, { exact: true }).first().isVisible()))) {
    problems.push(`the wallet has ${balance}, but the home tab doesn't show that`);
  }

  await openFromMenu(page, "سجل العمليات");
  await press(page, "تحديث سجل العمليات");
  const booked = ledger()
    .slice(-NEWEST)
    .reverse()
    .map(({ amount }) => money(amount));
  let shown: string[] = [];
  const isEqual = await appears(async () => {
    const rows = await page.getByRole("button").filter({ hasText: AMOUNT, visible: true }).allInnerTexts();
    shown = rows.slice(0, NEWEST).map((text) => AMOUNT.exec(text)?.[1] ?? "");
    return shown.join(" ") === booked.join(" ");
  });
  if (!isEqual) problems.push(`the log shows ${shown.join(" ")} instead of ${booked.join(" ")}`);
  return problems;
}

/** As the app writes it. */
const money = (amount: number) => amount.toLocaleString("en-US", { maximumFractionDigits: 3 });

async function appears(isThere: () => Promise<boolean>): Promise<boolean> {
  for (const end = Date.now() + WAIT_MS; Date.now() < end;) {
    if (await isThere()) return true;
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
  return false;
}

/** The end of what is on the screen, as the tabs come first. */
export async function readScreen(page: Page): Promise<string> {
  const sheet = page.getByRole("alertdialog").or(page.getByRole("dialog")).last();
  const shown = (await sheet.isVisible()) ? sheet : page.locator("body");
  return (await shown.innerText())
    .split(/\s*\n\s*/)
    .join(" / ")
    .slice(-2500);
}
