/*
 * Tests recharges from the form to the balance, above all that an order with a lost or unseen
 * outcome isn't paid twice. `prepareRecharge` goes as far as the confirmation and `execute` finds
 * the button that sends the order, so a test can set up a fault, a reload or a small screen in
 * between. A new account holds 250,000, which makes the balance proof of what was charged. Other
 * tests cover the number field, small screens and the quick recharge.
 */
import type { Page } from "@playwright/test";
import { control, customerNumber, expect, openLog, openTab, test } from "./support";

/** Opens the confirmation of a recharge. The line's last digits choose the outcome. */
async function prepareRecharge(page: Page, phone: string, { isThroughNorth = false } = {}) {
  await openTab(page, "الشحن");
  await openTab(page, "السداد");
  await customerNumber(page).fill(phone);
  await page.getByLabel("مبلغ السداد").fill("1000");
  if (isThroughNorth) await page.getByRole("switch", { name: "عبر الشمال" }).click();
  await page.getByRole("button", { name: "متابعة" }).click();
}

/**
 * A locator looks for its element only when it is used, so it may be created before the
 * confirmation is open.
 */
const execute = (page: Page) => page.getByRole("button", { name: "تنفيذ", exact: true });

async function expectBalance(page: Page, balance: string) {
  // Hidden buttons with this label are left out, because Playwright refuses a click that matches
  // more than one element. Escape closes the menu again below, so that the test can go on with the
  // page.
  await page.getByLabel("فتح القائمة").filter({ visible: true }).click();
  await expect(page.getByText(balance)).toBeVisible();
  await page.keyboard.press("Escape");
}

test("a line is recharged once, however often the button is pressed, and the log shows it", async ({
  page,
  account,
}) => {
  // The delay keeps the first request under way while the second click arrives.
  await control(page, "fault", {
    path: "/api/telecom/recharge",
    kind: "delay",
    delayMs: 800,
    phone: account.phone,
  });
  await prepareRecharge(page, "771234500");
  await execute(page).dblclick();
  await expect(page.getByText("تم التنفيذ")).toBeVisible();
  await page.getByRole("button", { name: "تم", exact: true }).click();

  await openTab(page, "الحساب");
  // An amount of 1,000 costs 1,020, and 250,000 - 1,020 = 248,980. A second sale would leave
  // 247,960.
  await expectBalance(page, "248,980");
  await openLog(page);
  await expect(page.getByRole("button", { name: "771234500" })).toHaveCount(1);
});

test("a lost order through the north is resumed at its own price, whatever was entered since", async ({
  page,
}) => {
  await prepareRecharge(page, "771234508", { isThroughNorth: true });
  await execute(page).click();
  await expect(page.getByText("تحقق من سجل العمليات قبل إعادة التنفيذ.", { exact: false })).toBeVisible();
  await page.reload();
  // The same line and amount, but not through the north, so the form now shows 1,020 while the
  // open order was made for 306.
  await prepareRecharge(page, "771234508");
  await expect(page.getByTestId("order-amount")).toContainText("1,020");
  await execute(page).click();
  await expect(page.getByRole("alertdialog")).toContainText("306");
  await page.getByRole("button", { name: "متابعة السابق" }).click();
  await expect(page.getByText("نُفذ مرة واحدة فقط", { exact: false })).toBeVisible();
  await expect(page.getByTestId("order-success")).toContainText("306");
  await page.getByRole("button", { name: "تم", exact: true }).click();

  await openTab(page, "الحساب");
  // 250,000 - 306 = 249,694: the open order kept its price, and the 1,020 on the form was not
  // charged.
  await expectBalance(page, "249,694");
});

test("with two open orders on a small phone, every answer is in view or can be scrolled to", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 592 });
  const question = page.getByRole("alertdialog");
  // The first round leaves one open order. The second declines to continue it and leaves another.
  // The third stops at the question, which now has to offer both, and the checks below need it to
  // stay open.
  for (const openOrders of [0, 1, 2]) {
    await prepareRecharge(page, "771234508");
    await execute(page).click();
    if (openOrders === 2) break;
    if (openOrders === 1) await question.getByRole("button", { name: "عملية جديدة" }).click();
    await expect(page.getByText("تعذر الاتصال")).toBeVisible();
    await page.reload();
  }
  for (const name of ["متابعة السابق 1", "عملية جديدة", "رجوع"]) {
    await expect(question.getByRole("button", { name })).toBeInViewport({ ratio: 1 });
  }

  // As little fits as with the largest letters.
  await page.setViewportSize({ width: 360, height: 300 });
  // The second open order is named only in this list: on the larger screen it may lie below the
  // edge, here it must be within reach by scrolling.
  for (const name of ["متابعة السابق 1", "متابعة السابق 2", "عملية جديدة", "رجوع"]) {
    const button = question.getByRole("button", { name });
    await button.scrollIntoViewIfNeeded();
    await expect(button).toBeInViewport({ ratio: 0.9 });
  }
});

test("a price that doesn't fit beside its label, as with large letters, is shown whole", async ({ page }) => {
  await openTab(page, "الشحن");
  await openTab(page, "السداد");
  await customerNumber(page).fill("771234500");
  await page.getByLabel("مبلغ السداد").fill("123456");
  await page.setViewportSize({ width: 180, height: 592 });
  // 123,456 plus 2 percent is 125,925.12. The full ratio fails if even a part of the price is cut
  // off.
  await expect(page.getByText("125,925.12")).toBeInViewport({ ratio: 1 });
});

test("the app asks about an order whose outcome came in the background, if Android then ended the app", async ({
  page,
  account,
}) => {
  await prepareRecharge(page, "771234500");
  // The half second gives the page time to be hidden before the outcome arrives.
  await control(page, "fault", {
    path: "/api/telecom/recharge",
    kind: "delay",
    delayMs: 500,
    phone: account.phone,
  });
  await execute(page).click();
  await page.evaluate(() => {
    // The property on `document` itself covers the browser's own value, and the event has to be
    // sent by hand because nothing really changed. The reload later removes both, so the app
    // starts visible again.
    Object.defineProperty(document, "visibilityState", { value: "hidden" });
    document.dispatchEvent(new Event("visibilitychange"));
  });
  await expect(page.getByText("تم التنفيذ")).toBeVisible();
  await page.reload();

  // The same order once more. The success was drawn while the page was hidden, so the app must not
  // take it as seen, and has to ask before it sells again.
  await prepareRecharge(page, "771234500");
  await execute(page).click();
  await page.getByRole("button", { name: "متابعة السابق" }).click();
  await expect(page.getByText("نُفذ مرة واحدة فقط", { exact: false })).toBeVisible();
  await page.getByRole("button", { name: "تم", exact: true }).click();
  await openTab(page, "الحساب");
  await expectBalance(page, "248,980");
});

test("a small phone shows the button once an amount is chosen, and after the sale the number again", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 592 });
  await openTab(page, "الشحن");
  const number = customerNumber(page);
  await number.fill("771234500");
  // The line's badge; the packages have a filter with the same name.
  await expect(page.getByText("VoLTE").and(page.locator(":not([role=radio] *)"))).toBeVisible();
  await openTab(page, "السداد");
  // Without `exact`, any other amount containing 500 would match too.
  await page.getByRole("radio", { name: "500", exact: true }).click();
  const button = page.getByRole("button", { name: "متابعة" });
  await expect(button).toBeInViewport({ ratio: 1 });

  await button.click();
  await execute(page).click();
  await page.getByRole("button", { name: "تم", exact: true }).click();
  await expect(number).toBeInViewport({ ratio: 1 });
});

test("the next customer's number is typed or pasted over the last one", async ({ page }) => {
  await openTab(page, "الشحن");
  const field = customerNumber(page);
  await field.click();
  await page.keyboard.type("771234500");
  // Leaving the field turns the number into its placeholder, so that the next one can be typed
  // without deleting anything.
  await field.blur();
  // The second press would place the caret or select digits.
  await field.dblclick();
  await page.keyboard.type("777654321");
  await field.blur();
  await expect(customerNumber(page, "777 654 321")).toBeVisible();
  await field.click();
  // `insertText` enters everything in one go without key presses, as pasting does. The field has
  // to take the number and drop the amount after it.
  await page.keyboard.insertText("773786087 300 ريال");
  await expect(field).toHaveValue("773786087");

  // Nobody knows which number is meant.
  await page.keyboard.insertText("733111222");
  await expect(field).toHaveValue("");
  await expect(field).toHaveAttribute("placeholder", "أعد كتابة الرقم");
  await expect(field).not.toBeFocused();
});

test("a changed price is shown and nothing is sent before it is confirmed", async ({ page }) => {
  await prepareRecharge(page, "771234505");
  await execute(page).click();
  await expect(page.getByRole("alertdialog")).toContainText("1,050");
  // This only closes the notice about the new price. The order goes out with the next press of the
  // button.
  await page.getByRole("button", { name: "حسنًا" }).click();
  await execute(page).click();
  await expect(page.getByText("تم التنفيذ")).toBeVisible();
});

test("a pending order is shown as pending and can't be sent again", async ({ page }) => {
  await prepareRecharge(page, "771234502");
  await execute(page).click();
  await expect(page.getByText("العملية قيد التحقق", { exact: true })).toBeVisible();
  // The outcome is still open, so another attempt could pay for the same recharge twice.
  await expect(page.getByRole("button", { name: "إعادة المحاولة" })).toBeHidden();
});

test("the quick recharge opens from the dock and from a link", async ({ page }) => {
  await page.getByRole("button", { name: "سريع" }).click();
  await expect(page.getByText("السداد السريع")).toBeVisible();
  await page.getByRole("button", { name: "إغلاق" }).click();
  await expect(page.getByText("السداد السريع")).toBeHidden();
  await page.goto("/#quick");
  await expect(page.getByText("السداد السريع")).toBeVisible();
  // The link has done its work, and a reload must not open the sheet again.
  await page.reload();
  // Waits for the dock first, since a page that is still empty would pass the check for a hidden
  // sheet at once.
  await expect(page.getByRole("button", { name: "سريع" })).toBeVisible();
  await expect(page.getByText("السداد السريع")).toBeHidden();
});
