/*
 * Buys a game top-up and a chat top-up whose reply gets lost, and checks that the log ends with a
 * single entry for each. Both tests open the services tab, fill in one product's form and pass
 * through the same price confirmation, which leaves the order pending. The game test then orders
 * the same thing again and takes up the earlier order. The chat test stops at the pending order
 * and goes straight to the log.
 */
import type { Page } from "@playwright/test";
import { expect, openLog, openTab, test } from "./support";

async function openTopups(page: Page) {
  await openTab(page, "الخدمات");
  await page.getByRole("button", { name: /^الألعاب والشات/ }).click();
}

/**
 * Playwright matches a name as a substring unless `exact` is set, so a short label such as "تم"
 * could also find longer ones that contain it.
 */
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();

/** Asks for the price and confirms it, with a second press that must do nothing. */
async function confirmPrice(page: Page) {
  await press(page, "متابعة التأكيد");
  await page.getByRole("button", { name: "تأكيد التنفيذ" }).dblclick();
}

/**
 * Expects the product's sheet to be open still. A count of 1 fails both if the order is missing
 * and if it was entered twice.
 */
async function expectOneInLog(page: Page, title: string) {
  await press(page, "إغلاق");
  // A click fails if its locator matches several elements, so back buttons of hidden screens are
  // filtered out.
  await page.getByRole("button", { name: "رجوع" }).filter({ visible: true }).click();
  await openLog(page);
  await expect(page.getByRole("button", { name: title })).toHaveCount(1);
}

test("a game top-up with a lost reply is resumed and paid once", async ({ page }) => {
  await openTopups(page);
  await page.getByRole("button", { name: /^انتقام السلاطين/ }).click();
  // As pasted from a chat, with a direction mark and spaces.
  await page.getByLabel("معرف اللاعب").fill("\u200F٧٧١ ٢٣٤ ٥٠٨");
  // The number, 771234508 in Arabic digits, has to be accepted here: the complaint is about the
  // missing name.
  await press(page, "تحقق من اسم اللاعب");
  await expect(page.getByText("أدخل اسم الشخصية أولًا.")).toBeVisible();
  // Types letter by letter, so the field handles a change for each key, also for the space inside
  // the name.
  await page.getByLabel("اسم الشخصية").pressSequentially("Ali Baba");
  await press(page, "تحقق من اسم اللاعب");
  await expect(page.getByText("تم التحقق: Ali Baba")).toBeVisible();
  await page.getByRole("radio", { name: "500 ذهبة" }).click();

  await confirmPrice(page);
  await expect(page.getByText("الطلب قيد المتابعة", { exact: true })).toBeVisible();
  await press(page, "تم");

  // The form still holds the same player and package, so the app points to the last entry in the
  // log and offers to continue it instead of paying again.
  await confirmPrice(page);
  await expect(page.getByText(/آخر ما في سجل العمليات.*انتقام السلاطين/)).toBeVisible();
  await press(page, "متابعة السابق");
  await press(page, "حسنًا");
  await expect(page.getByText("تم تنفيذ الطلب بنجاح.")).toBeVisible();
  await press(page, "تم");
  await expectOneInLog(page, "انتقام السلاطين - 500 ذهبة");
});

test("a chat top-up with a lost reply appears in the log and isn't sent again", async ({ page }) => {
  await openTopups(page);
  await openTab(page, "الشات");
  await page.getByPlaceholder("ابحث بالاسم").fill("تيك");
  await page.getByRole("button", { name: /^عملات تيك توك/ }).click();
  // The spaces around the name stand for careless typing or pasting, and mustn't stop the order.
  await page.getByLabel("اسم المستخدم").fill(" shop.aden08 ");
  await page.getByRole("radio", { name: "350 عملة" }).click();

  await confirmPrice(page);
  await expect(page.getByText("الطلب قيد المتابعة", { exact: true })).toBeVisible();
  await press(page, "تم");
  await expectOneInLog(page, "عملات تيك توك - 350 عملة");
});
