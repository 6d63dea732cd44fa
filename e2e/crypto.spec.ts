/*
 * Takes dollars through a deposit, an exchange and two attempts to send, checking the amounts on
 * the way. The first send loses its reply, and the second must lead back to it instead of paying
 * again.
 */
import type { Page } from "@playwright/test";
import { control, expect, test } from "./support";

/**
 * Exact names matter, as some buttons contain the text of others, such as "متابعة" and "متابعة
 * السابق".
 */
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();

test("dollars are deposited, exchanged and sent, and a send whose reply was lost is paid once", async ({
  page,
  account,
}) => {
  await press(page, "كريبتو");
  await press(page, "إيداع");
  await page.getByLabel("المبلغ بالدولار").fill("25");
  // Start waiting before the press, or the window could open unnoticed.
  const popup = page.waitForEvent("popup");
  await press(page, "فتح صفحة الدفع");
  const checkout = await popup;
  await press(checkout, "دفع");
  await expect(checkout.getByText("يمكنك العودة إلى التطبيق.")).toBeVisible();
  await checkout.close();
  await press(page, "متابعة العملية");
  await expect(page.getByText("مكتملة")).toBeVisible();
  await page.getByLabel("رجوع").click();
  await expect(page.getByTestId("crypto-dollars")).toContainText("65");

  await press(page, "مصارفة");
  // Arabic digits for 12.5. At 530 each they give 6,625, which lifts the balance from 250,000 to
  // 256,625.
  await page.getByLabel("المبلغ المراد تحويله").fill("١٢٫٥");
  await press(page, "عرض السعر");
  await expect(page.getByText("6,625")).toBeVisible();
  await press(page, "تأكيد المصارفة");
  await press(page, "حسنًا");
  await expect(page.getByText("256,625")).toBeVisible();

  const path = "/api/crypto/v2/send";
  await control(page, "fault", { path, kind: "cut", phone: account.phone });
  await send(page, account.password);
  await press(page, "متابعة");
  await expect(page.getByText("قيد التنفيذ")).toBeVisible();

  await page.reload();
  await press(page, "كريبتو");
  // Even with another coin chosen, the app must first ask about the unresolved send.
  await send(page, account.password, "ETH");
  await press(page, "متابعة السابق");
  await expect(page.getByRole("alertdialog")).toContainText("نُفذ مرة واحدة فقط");
  await press(page, "متابعة");
  await expect(page.getByText("قيد التنفيذ")).toHaveCount(1);
});

/**
 * Ends with the confirming press, so that each caller can handle the outcome it expects.
 */
async function send(page: Page, password: string, coin = "USDT") {
  await press(page, "إرسال");
  await page.getByRole("radio", { name: coin }).first().click();
  await page.getByLabel("المبلغ بالدولار").fill("10");
  await page.getByLabel("عنوان المستلم").fill("TQn9Y2khEsLJW1ChVWFMSMeRDow5KcbLSE");
  await press(page, "حساب التكلفة");
  await page.getByLabel("كلمة المرور الحالية").fill(password);
  await press(page, "تأكيد الإرسال");
}
