/*
 * Follows debts from a sale on credit into the debt book. The first test pays one in part, exports
 * the book, wipes the phone's storage and imports the file again. The second interrupts two sales
 * before their replies arrive and answers the app's questions about them, one in the recharge tab
 * and one in the book.
 */
import type { Page } from "@playwright/test";
import { control, customerNumber, expect, openSignIn, openTab, signIn, test } from "./support";

async function openBook(page: Page) {
  await page.getByLabel("فتح القائمة").filter({ visible: true }).click();
  await page.getByRole("button", { name: "دفتر الديون" }).click();
}

/** Deletes the stored data, as on a new phone. */
async function clearPhone(page: Page) {
  await page.evaluate(async () => {
    localStorage.clear();
    for (const { name = "" } of await indexedDB.databases()) indexedDB.deleteDatabase(name);
  });
}

test("a package is sold on credit and paid in part, and a new phone restores the book from a backup", async ({
  page,
  account,
}) => {
  await openTab(page, "الشحن");
  await customerNumber(page).fill("771234500");
  await page.getByRole("button", { name: /^تجديد/ }).click();
  await page.getByRole("switch", { name: "تسجيل آجل" }).click();
  await page.getByPlaceholder("اسم العميل").fill("أحمد الحداد");
  // Arabic digits and separators for 2,500.5, which the later checks expect in Latin digits.
  await page.getByLabel("مبلغ الدين").fill("٢٬٥٠٠٫٥");
  await page.getByRole("button", { name: "تنفيذ", exact: true }).click();
  await expect(page.getByText("تم التنفيذ")).toBeVisible();
  await page.getByRole("button", { name: "تم", exact: true }).click();
  await expect(page.getByText("عليه دين إجمالي: 2,500.5 ريال", { exact: false })).toBeVisible();

  await openTab(page, "الحساب");
  await openBook(page);
  await page.getByTestId("debt-customer").click();
  const sheet = page.getByTestId("debt-customer-sheet");
  const { width, height } = page.viewportSize()!;
  // The room that the keyboard leaves on a small phone.
  await page.setViewportSize({ width: 360, height: 380 });
  await sheet.getByPlaceholder("مبلغ الدفعة").fill("1,000.25");
  // The double press must record one payment: 2,500.5 less 1,000.25 leaves 1,500.25, while two
  // payments would leave 500. The remainder must also be fully visible in the reduced height.
  await sheet.getByRole("button", { name: "تسديد", exact: true }).dblclick();
  await expect(sheet.getByText("1,500.25")).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width, height });
  await sheet.getByRole("button", { name: "إغلاق" }).click();

  // Listen before the export starts, or the download could be missed.
  const download = page.waitForEvent("download");
  await page.getByRole("button", { name: "تصدير يدوي" }).click();
  await page.getByTestId("share-panel").getByRole("button", { name: "تنزيل" }).click();
  const backup = await (await download).path();

  await clearPhone(page);
  await openSignIn(page);
  await signIn(page, account);
  await page.getByRole("button", { name: "ليس الآن" }).click();
  await openBook(page);
  // The book must be empty after the new sign-in. Otherwise the amounts below could come from
  // somewhere other than the imported file.
  await expect(page.getByText("لا توجد ديون مطابقة")).toBeVisible();

  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "استيراد" }).click();
  await (await chooser).setFiles(backup);
  await page.getByRole("button", { name: "دمج" }).click();
  await page.getByRole("button", { name: "حسنًا" }).click();
  await expect(page.getByTestId("debts-summary")).toContainText("1,500.25");
  await page.getByTestId("debt-customer").click();
  await expect(sheet).toContainText("2,500.5");
  await expect(sheet).toContainText("1,000.25");
});

test("if the app ends during two sales on credit, it asks about both until their debts are in the book", async ({
  page,
  account,
}) => {
  // A locator is evaluated anew at each use, so this one serves both the recharge tab and the
  // book. The filter skips a notice in a hidden screen.
  const notice = page.getByTestId("open-credit-sale").filter({ visible: true });
  for (const [phone, customer] of [
    ["771234500", "فاطمة مصطفى"],
    ["771234510", "أحمد الحداد"],
  ] as const) {
    await openTab(page, "الشحن");
    await customerNumber(page).fill(phone);
    await page.getByRole("button", { name: /^تجديد/ }).click();
    await page.getByRole("switch", { name: "تسجيل آجل" }).click();
    await page.getByPlaceholder("اسم العميل").fill(customer);
    const path = "/api/telecom/package";
    await control(page, "fault", { phone: account.phone, path, kind: "delay", delayMs: 5000 });
    // The reload must fall between the request and its reply. Waiting for the request makes sure
    // that the sale was sent, and the delay of 5 seconds leaves time to reload before the answer.
    const sent = page.waitForRequest((request) => request.url().endsWith(path));
    await page.getByRole("button", { name: "تنفيذ", exact: true }).click();
    await sent;
    await page.reload();
  }
  await openTab(page, "الشحن");
  // The sales are asked about one at a time, the earlier one first.
  await expect(notice).toContainText("فاطمة مصطفى");
  await notice.getByRole("button", { name: "نجحت العملية، سجّل الدين" }).click();
  await expect(notice).toContainText("أحمد الحداد");
  await openTab(page, "الحساب");
  await openBook(page);
  await notice.getByRole("button", { name: "نجحت العملية، سجّل الدين" }).click();
  await expect(notice).toBeHidden();
  // The array is matched in order, so the row of "أحمد الحداد" must come before that of "فاطمة
  // مصطفى".
  await expect(page.getByTestId("debt-customer")).toContainText(["أحمد الحداد", "فاطمة مصطفى"]);
});
