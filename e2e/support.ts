import { test as base, expect, type Page } from "@playwright/test";

export interface Account {
  phone: string;
  password: string;
  unique_id: string;
}

/** Runs an action of the sandbox's control page. sandbox/control/actions.ts lists them. */
export async function control<Reply = unknown>(
  page: Page,
  action: string,
  body: object = {},
): Promise<Reply> {
  const reply = await page.request.post(`/sandbox/control/${action}`, { data: JSON.stringify(body) });
  expect(reply.ok(), `${action}: ${await reply.text()}`).toBe(true);
  return (await reply.json()) as Reply;
}

/** Opens the sign-in form. The app shows the registration first. */
export async function openSignIn(page: Page): Promise<void> {
  await page.goto("/");
  await page.getByRole("button", { name: "لديك حساب؟ انتقل لتسجيل الدخول" }).click();
}

export async function signIn(page: Page, { phone, password }: Pick<Account, "phone" | "password">) {
  await page.getByPlaceholder("رقم الهاتف").fill(phone);
  await page.getByPlaceholder("كلمة المرور").fill(password);
  await page.getByRole("button", { name: "تسجيل الدخول", exact: true }).click();
}

/** Presses twice, 400 ms apart: too soon for the second press to be meant for what the first one has opened. */
export async function pressTwice(page: Page, name: string, role: "button" | "radio" = "button") {
  const button = page.getByRole(role, { name });
  await button.click({ trial: true });
  const { x, y, width, height } = (await button.boundingBox())!;
  for (const pause of [400, 0]) {
    await page.mouse.click(x + width / 2, y + height / 2);
    await page.waitForTimeout(pause);
  }
}

/** The field for a customer's number. After it was left, the number is its placeholder and part of its label. */
export const customerNumber = (page: Page, number = "") =>
  page.getByRole("textbox", { name: new RegExp(`^رقم الهاتف.*${number}`) });

export const openTab = (page: Page, name: string) => page.getByRole("tab", { name, exact: true }).click();

export async function openFromMenu(page: Page, section: string) {
  await page.getByLabel("فتح القائمة").filter({ visible: true }).click();
  const menu = page.getByRole("dialog", { name: "القائمة الجانبية" });
  await menu.getByRole("button", { name: section }).click();
  // The section opens before the menu has faded out.
  await expect(menu).toBeHidden();
}

/** Opens the song studio and orders a song of these lyrics, called "صباح عدن". */
export async function orderSong(page: Page, lyrics: string) {
  await page.getByRole("button", { name: "أغاني بالذكاء الاصطناعي" }).click();
  await openTab(page, "تأليف ذكي");
  await page.getByLabel("عنوان الأغنية").fill("صباح عدن");
  await page.getByLabel("وصف النمط الموسيقي").fill("عود وإيقاع لحجي");
  await page.getByLabel("محرر كلمات الأغنية").fill(lyrics);
  await page.getByRole("button", { name: "عرض السعر" }).click();
  await page.getByRole("button", { name: "تأكيد الإنشاء" }).click();
}

/** A part that screen readers read aloud when it appears or changes. */
export const readAloud = (page: Page, text: string | RegExp) =>
  page.locator('[aria-live="polite"]').filter({ hasText: text });

export const openLog = (page: Page) => openFromMenu(page, "سجل العمليات");

/** Signs in to a new account with 250,000 rials before each test. */
export const test = base.extend<{ account: Account }>({
  account: [
    async ({ page }, provide) => {
      const account = await control<Account>(page, "account");
      await openSignIn(page);
      await signIn(page, account);
      await page.getByRole("button", { name: "ليس الآن" }).click();
      await provide(account);
    },
    { auto: true },
  ],
});

export { expect };
