/*
 * Plays the two ways in which the app renews itself: a whole new APK, and a script update that it
 * restarts on. Each test answers the request for the newest version itself, through a route set
 * before the app is made to look. The first test asks for the check in the menu, while the other
 * two cause an error and expect the app to look for a remedy. The APK tests end when Android's
 * installer is said to be open, the script test when the new update is running.
 */
import { POINTERS } from "../sandbox/content/updates";
import { expect, openTab, test } from "./support";

/**
 * The tests expect the app to offer this release, so its version has to stay ahead of the app's
 * own.
 */
const RELEASE = {
  versionCode: 58,
  versionName: "2.4.0",
  apkUrl: "https://content.sarvo.example/sarvo.apk",
  notes: ["سداد أسرع على الشبكات الضعيفة"],
};

test("an agent finds a newer APK, downloads it while selling, and installs it", async ({ page }) => {
  await page.route("**/releases/latest.json", (route) => route.fulfill({ json: RELEASE }));
  await page.getByLabel("فتح القائمة").filter({ visible: true }).click();
  await page.getByRole("button", { name: "فحص التحديثات" }).click();
  await expect(page.getByText("يوجد تحديث متاح في الشاشة الرئيسية.")).toBeVisible();

  await page.getByRole("button", { name: "تفاصيل", exact: true }).click();
  await expect(page.getByText("سداد أسرع على الشبكات الضعيفة")).toBeVisible();
  await page.getByRole("button", { name: /تحديث جديد متاح/ }).click();
  await expect(page.getByText(/^جاري تنزيل التحديث/).first()).toBeVisible();

  // Works in another tab during the download. Back on the main screen, the button must have
  // changed from "available" to "downloaded", so the download went on meanwhile.
  await openTab(page, "الشحن");
  await page.getByPlaceholder("رقم الهاتف").fill("771234567");
  await openTab(page, "الرئيسية");
  await page.getByRole("button", { name: /تم تنزيل التحديث/ }).click();
  await expect(page.getByText("تم فتح مثبت Android. أكمل التثبيت من النافذة.").first()).toBeVisible();
});

test("an app that crashes downloads an update, even if it has just checked, and restarts on it", async ({
  page,
}) => {
  // Called once and kept, so that the id the app receives is the one compared at the end.
  const pointer = POINTERS.new?.() as { updateId: string };
  await page.route("**/pointer.json*", (route) => route.fulfill({ json: pointer }));
  // The timer throws after `evaluate` has returned, so the error reaches the page's global
  // handler. Thrown directly, it would reject `evaluate` and fail the test instead.
  await page.evaluate(() => void setTimeout(() => JSON.parse("broken")));
  await expect(page.getByText("تم التقاط خطأ عام في التطبيق")).toBeVisible();
  await expect(page.getByText(/جارٍ تنزيل تحديث قد يحل المشكلة/)).toBeVisible();
  // Waits until the main screen is back. The next line reads the storage once, without retrying,
  // and could otherwise run before the restart.
  await expect(page.getByText("الرصيد المتاح")).toBeVisible();
  expect(await page.evaluate(() => localStorage.getItem("sarvo-running-update"))).toBe(pointer.updateId);
});

test("an app that crashes offers a newer APK that may fix it", async ({ page }) => {
  await page.route("**/releases/latest.json", (route) => route.fulfill({ json: RELEASE }));
  await page.evaluate(() => void setTimeout(() => JSON.parse("broken")));
  await page.getByRole("button", { name: /تحديث جديد متاح/ }).click();
  await page.getByRole("button", { name: /تم تنزيل التحديث/ }).click();
  await expect(page.getByText("تم فتح مثبت Android. أكمل التثبيت من النافذة.").first()).toBeVisible();
});
