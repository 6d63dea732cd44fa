/*
 * Checks what the home tab shows and where it leads: the balance, the latest operation with its
 * receipt, the notifications and the announcement's video. The first test then cuts the connection
 * and reloads, so what it sees afterwards must come from the phone's own storage.
 */
import type { Page } from "@playwright/test";
import { control, expect, openTab, test } from "./support";

/** Acts like the phone's home button, after which the app stores its data. */
const leaveApp = (page: Page) =>
  page.evaluate(() => {
    // The property can't be assigned, so an own one on the document hides it. The reload below
    // removes it again.
    Object.defineProperty(document, "visibilityState", { value: "hidden", configurable: true });
    document.dispatchEvent(new Event("visibilitychange"));
  });

test("the home tab leads to a receipt and a notification, and still shows both without a connection", async ({
  page,
  account,
}) => {
  const { phone } = account;
  await control(page, "operations", { phone, count: 1, operation: { title: "باقة الأسبوع", amount: 1500 } });
  const data = { publicReference: "7123456789", operationUid: "op-week" };
  await control(page, "notify", { phone, title: "فُعّلت باقة الأسبوع", type: "success", data });

  await page.getByLabel("إظهار الرصيد").click();
  // 250,000 less the operation's 1,500.
  await expect(page.getByText("248,500", { exact: true })).toBeVisible();
  await expect(page.getByText("باقة الأسبوع", { exact: true })).toBeVisible();
  await page.getByRole("button", { name: "عرض الكل" }).click();
  await page.getByRole("button", { name: /باقة الأسبوع/ }).click();
  await expect(page.getByRole("button", { name: "مشاركة" })).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("button", { name: "مشاركة" })).toBeHidden();
  await page.keyboard.press("Escape");

  // Sent without a push, so the open page has to fetch it with the refresh button.
  await control(page, "notify", { phone, title: "إشعار صامت", push: false });
  await page.getByLabel("الإشعارات", { exact: true }).click();
  const sheet = page.getByTestId("notifications");
  await sheet.getByLabel("تحديث الإشعارات").click();
  await expect(sheet.getByRole("button", { name: /إشعار صامت/ })).toBeVisible();
  await sheet.getByText("فُعّلت باقة الأسبوع").click();
  // After the press, the entry remains as text but is no longer a button. The last check expects
  // the same after the reload.
  await expect(sheet.getByRole("button", { name: /فُعّلت باقة الأسبوع/ })).toBeHidden();

  await leaveApp(page);
  // Only after leaveApp, so the data is stored first. From here on, no request to the API
  // succeeds.
  await page.route("**/api/**", (route) => route.abort());
  await page.reload();
  await expect(page.getByText("248,500", { exact: true })).toBeVisible();
  await expect(page.getByText("باقة الأسبوع", { exact: true })).toBeVisible();
  await page.getByLabel("الإشعارات", { exact: true }).click();
  await expect(sheet.getByRole("button", { name: /إشعار صامت/ })).toBeVisible();
  await expect(sheet.getByText("فُعّلت باقة الأسبوع")).toBeVisible();
  await expect(sheet.getByRole("button", { name: /فُعّلت باقة الأسبوع/ })).toBeHidden();
});

test("the announcement's video plays until its tab is left", async ({ page }) => {
  await page.getByLabel("الإعلان 2 من 3").click();
  await page.getByLabel("تشغيل الفيديو").click();
  await expect(page.getByLabel("إيقاف الفيديو مؤقتًا")).toBeVisible();
  // The page removes the video when its tab is left. It could still play then, so keep a handle to it.
  const video = await page.locator("video").elementHandle();
  const isSilent = () => video?.evaluate((element) => (element as HTMLVideoElement).paused);
  // See it playing first. Otherwise the final check would also pass for a video that never
  // started.
  await expect.poll(isSilent).toBe(false);
  await openTab(page, "الخدمات");
  await expect.poll(isSilent).toBe(true);
});
