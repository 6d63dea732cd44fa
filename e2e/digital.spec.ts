/*
 * Buys marketing services, virtual numbers, store products and game credit, mostly under bad
 * conditions: a lost or late reply, a refused session or a double press. The tests follow a
 * purchase until its outcome is on the screen. Those about lost replies then go back to the tabs
 * and open the log, where a single entry shows that repeating or looking up the order created no
 * second one.
 */
import type { Page } from "@playwright/test";
import { control, expect, openFromMenu, openLog, openTab, pressTwice, readAloud, test } from "./support";

/**
 * Screens further back can stay in the page with their own back button, so only the visible one
 * counts.
 */
const backToTabs = (page: Page) =>
  page.getByRole("button", { name: "رجوع" }).filter({ visible: true }).click();

test("a marketing order with a lost reply is confirmed again and paid once", async ({ page }) => {
  await openFromMenu(page, "السوشيال");
  // Typed with a final "ه", while the service's name has "ة". The search must treat both as the
  // same letter.
  await page.getByPlaceholder("ابحث عن خدمة").fill("ضمان سنه");
  await page.getByRole("button", { name: "متابعين انستجرام عرب - ضمان سنة" }).click();
  await page.getByPlaceholder("رابط الحساب أو المنشور").fill("https://instagram.com/shop.aden");
  // 1,008 in Arabic digits with the Arabic thousands separator.
  await page.getByLabel("الكمية").fill("١٬٠٠٨");
  await page.getByRole("button", { name: "عرض السعر النهائي" }).click();
  await page.getByRole("button", { name: "تأكيد وتنفيذ" }).dblclick();
  await page.getByRole("button", { name: "حسنًا" }).click();
  // The first attempt ended in a message without a confirmed order, so the same order is confirmed
  // again. The log at the end must still hold one.
  await page.getByRole("button", { name: "تأكيد وتنفيذ" }).click();
  await page.getByRole("button", { name: "حسنًا" }).click();

  await expect(page.getByText("المبلغ المحتسب")).toBeVisible();
  await page.getByRole("button", { name: "تحديث الحالة" }).click();
  await expect(page.getByText("50%")).toBeVisible();
  // The close button has moved under the last press, so it ignores presses for 600 ms.
  await page.waitForTimeout(600);
  await page.getByRole("button", { name: "إغلاق" }).click();
  await page.getByRole("tab", { name: "طلباتي" }).click();
  await expect(page.getByText("آخر الطلبات")).toBeVisible();

  await backToTabs(page);
  await openLog(page);
  await expect(page.getByRole("button", { name: "متابعين انستجرام عرب - ضمان سنة" })).toHaveCount(1);
});

test("a bought number is shown before a refused session leads to the sign-in", async ({ page, account }) => {
  const { phone } = account;
  await openFromMenu(page, "الأرقام");
  await page.getByRole("radio", { name: "غانا" }).click();
  await control(page, "fault", { path: "/api/virtual-numbers/order", kind: "delay", phone });
  await page.getByRole("button", { name: "شراء الرقم" }).click();
  const balance = async () => (await control<{ balance: number }>(page, "settle", { phone })).balance;
  // The balance starts at 250,000. Once it is lower, the purchase has been charged although its
  // reply is still held back. Refusing the session earlier could stop the purchase itself.
  await expect.poll(balance).toBeLessThan(250_000);
  await control(page, "refuse-session", { phone });
  await expect(page.getByText("بانتظار وصول الكود")).toBeVisible();
  // The paid number takes precedence: the message about the ended session has to wait until the
  // user leaves this screen.
  await expect(page.getByText("انتهت الجلسة")).toBeHidden();
  await backToTabs(page);
  await expect(page.getByText("انتهت الجلسة")).toBeVisible();
});

test("after a lost reply, buying the number again asks about the first purchase, and its code arrives", async ({
  page,
}) => {
  await openFromMenu(page, "الأرقام");
  await page.getByRole("radio", { name: "الفلبين" }).click();
  await page.getByRole("button", { name: "شراء الرقم" }).dblclick();

  await expect(page.getByText(/^لم يتأكد شراء رقم واتساب من الفلبين/)).toBeVisible();
  // While the purchase is unconfirmed, it must not look like a number that waits for its code.
  await expect(page.getByText("بانتظار وصول الكود")).toBeHidden();
  await openTab(page, "اختيار رقم");
  await page.getByRole("radio", { name: "الفلبين" }).click();
  // Pressing buy for the same country again must offer the earlier purchase instead of starting
  // another.
  await page.getByRole("button", { name: "شراء الرقم" }).click();
  await page.getByRole("button", { name: "متابعة السابق" }).click();
  await page.getByRole("button", { name: "حسنًا" }).click();
  // The code counts as arrived when its label is followed by six digits.
  await expect(readAloud(page, /الكود.*\d{6}/)).toBeVisible();

  await backToTabs(page);
  await openLog(page);
  await expect(page.getByRole("button", { name: "رقم واتساب" })).toHaveCount(1);
});

test("a store purchase with a lost reply is looked up, paid once and delivered", async ({ page }) => {
  await openTab(page, "الخدمات");
  await page.getByText("المنتجات الرقمية").click();
  await page.getByPlaceholder("ابحث عن منتج").fill("هدايا 10");
  await page.getByRole("button", { name: "بطاقة هدايا 10 دولار" }).click();
  await page.getByLabel("الكمية").fill("٥");
  await page.getByRole("button", { name: "عرض السعر" }).click();
  await pressTwice(page, "تأكيد الشراء");

  await expect(page.getByText(/^النتيجة غير مؤكدة/)).toBeVisible();
  // Looks up the earlier order instead of buying again. The button to copy 5 items then shows that
  // the whole quantity was delivered.
  await page.getByRole("button", { name: "فحص الطلب السابق" }).click();
  await expect(page.getByRole("button", { name: "نسخ البيانات 5" })).toBeVisible();

  await backToTabs(page);
  await openLog(page);
  await expect(page.getByRole("button", { name: "بطاقة هدايا 10 دولار" })).toHaveCount(1);
});

test("a double press neither pays an unread price nor closes an unread outcome", async ({
  page,
  account,
}) => {
  const balance = async () => (await control<{ balance: number }>(page, "settle", account)).balance;
  await openTab(page, "الخدمات");
  await page.getByText("المنتجات الرقمية").click();
  await page.getByPlaceholder("ابحث عن منتج").fill("هدايا 10");
  await page.getByRole("button", { name: "بطاقة هدايا 10 دولار" }).click();
  await pressTwice(page, "عرض السعر");
  await expect(page.getByRole("button", { name: "تأكيد الشراء" })).toBeEnabled();
  // The second press may land where the confirm button has just appeared. An unchanged balance
  // shows that it bought nothing.
  expect(await balance()).toBe(250_000);
  await pressTwice(page, "تأكيد الشراء");
  // The outcome must still be open after the second press, which could otherwise have hit a button
  // that closes it.
  await expect(page.getByRole("button", { name: "نسخ البيانات 1" })).toBeVisible();

  await backToTabs(page);
  await page.getByText("الألعاب والشات").click();
  await page.getByRole("button", { name: "ببجي موبايل" }).click();
  await page.getByTestId("game-order-sheet").getByRole("textbox").first().fill("51234567");
  await page.getByRole("radio", { name: "60 شدة", exact: true }).click();
  await pressTwice(page, "متابعة التأكيد");
  await pressTwice(page, "تأكيد التنفيذ");
  await expect(page.getByText("تم تنفيذ الطلب بنجاح.")).toBeVisible();
});

test("a double press on a country selects no other one, even if its price scrolls the list", async ({
  page,
}) => {
  // On a small screen the list has to scroll, so a row can move away between the two presses.
  await page.setViewportSize({ width: 360, height: 740 });
  await openFromMenu(page, "الأرقام");
  await page.getByRole("radio", { name: "تليجرام" }).click();
  for (const country of ["مصر", "أمريكا", "الأرجنتين"]) {
    await pressTwice(page, country, "radio");
    await expect(page.getByRole("button", { name: "شراء الرقم" })).toBeEnabled();
    // The country must still be selected after both presses: the second may neither clear it nor
    // pick the row that moved under the pointer.
    await expect(page.getByRole("radio", { name: country })).toBeChecked();
  }
});
