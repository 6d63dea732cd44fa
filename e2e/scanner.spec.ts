/*
 * Reads customers' numbers through the scanner, starting with a refused camera permission that is
 * granted by way of the settings. `scan` supplies the text that the camera would have read, and
 * the result is checked in the recharge form's number field.
 */
import type { Page } from "@playwright/test";
import { customerNumber, expect, openTab, test } from "./support";

/** Shows this text to the stand-in for the camera. */
async function scan(page: Page, text: string) {
  await page.getByTestId("scanner-text").fill(text);
  await page.getByRole("button", { name: "قراءة", exact: true }).click();
}

test("the camera is allowed once, then reads a number or offers several", async ({ page }) => {
  await openTab(page, "الشحن");
  const openScanner = () => page.getByRole("button", { name: "قراءة الرقم بالكاميرا" }).click();

  await page.evaluate(() => window.sarvoSandbox?.change({ cameraPermission: "denied" }));
  await openScanner();
  await page.getByRole("button", { name: "السماح بالكاميرا" }).click();
  await page.getByRole("button", { name: "فتح الإعدادات" }).click();
  await page.getByRole("button", { name: "السماح بكل الأذونات" }).click();
  // The 500 of the package must not count as a number. With just one candidate left, it is entered
  // without a question.
  await scan(page, "باقة 500 ميجا\nرقم 771 234 567");
  await expect(customerNumber(page, "771 234 567")).toBeVisible();

  await openScanner();
  // Two numbers leave the choice to the user, so the field is filled only after one is pressed.
  await scan(page, "733111222\n771234567");
  await page.getByRole("button", { name: "733 111 222" }).click();
  await expect(customerNumber(page, "733 111 222")).toBeVisible();

  await openScanner();
  // Closing without a reading must keep the number chosen before.
  await page.getByRole("button", { name: "إغلاق" }).click();
  await expect(page.getByTestId("number-scanner")).toBeHidden();
  await expect(customerNumber(page, "733 111 222")).toBeVisible();
});
