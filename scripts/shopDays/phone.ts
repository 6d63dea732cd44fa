import type { Browser, Page } from "@playwright/test";
import type { Account } from "../../sandbox/state/accounts";
import { plain as plainText } from "../../src/lib/testing/plain";
import { PHONE_HEADER } from "./server";
import type { Service } from "./services/service";

export interface Phone {
  name: string;
  page: Page;
  /** The service whose form is still on the screen. */
  form: Service | null;
}

const PATIENCE_MS = 20_000;

/** A phone of the shop, signed in to its account. */
export async function openPhone(
  browser: Browser,
  name: string,
  address: string,
  { phone, password }: Account,
): Promise<Phone> {
  const context = await browser.newContext({
    baseURL: address,
    viewport: { width: 412, height: 892 },
    hasTouch: true,
    locale: "ar",
    timezoneId: "Asia/Aden",
    extraHTTPHeaders: { [PHONE_HEADER]: name },
  });
  const page = await context.newPage();
  page.setDefaultTimeout(PATIENCE_MS);
  await page.goto("/");
  await press(page, "لديك حساب؟ انتقل لتسجيل الدخول");
  await page.getByPlaceholder("رقم الهاتف").fill(phone);
  await page.getByPlaceholder("كلمة المرور").fill(password);
  await press(page, "تسجيل الدخول");
  await press(page, "ليس الآن");
  return { name, page, form: null };
}

/** Presses the topmost visible button of this name. */
export const press = (page: Page, name: string | RegExp) => button(page, name).click();

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter({ visible: true }).last();

export const openTab = (page: Page, name: string) =>
  page.getByRole("tab", { name, exact: true }).filter({ visible: true }).last().click();

export async function openFromMenu(page: Page, section: string) {
  await press(page, "فتح القائمة");
  const menu = page.getByRole("dialog", { name: "القائمة الجانبية" });
  await menu.getByRole("button", { name: section, exact: true }).click();
  await menu.waitFor({ state: "hidden" });
}

/** The text as the agent reads it, without the spaces around it. */
export const plain = (text: string) => plainText(text).trim();

/** Leaves sheets and screens as with Android's back button, and starts the app again if that doesn't help. */
export async function goHome({ page }: Phone) {
  const home = page.getByRole("tab", { name: "الرئيسية", exact: true });
  for (let presses = 0; presses < 6; presses++) {
    const isCovered = await page.getByRole("dialog").or(page.getByRole("alertdialog")).first().isVisible();
    if (!isCovered && (await home.isVisible())) return home.click();
    await page.keyboard.press("Escape");
    await page.waitForTimeout(400);
  }
  await page.goto("/");
  await page.reload();
  await home.click();
}
