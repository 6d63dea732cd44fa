/*
 * Checks what the user meets around the actual services: the way back through drawer, sections and
 * tabs, a tapped notification, the app lock, a link from outside, a second page and the error
 * report. Tests made with `test` begin signed in to a new account, through the automatic fixture.
 * Those made with `guestTest` use plain Playwright, since they need the app as it is before the
 * sign-in.
 */
import { test as guestTest } from "@playwright/test";
import { control, expect, openTab, pressTwice, signIn, test, type Account } from "./support";

test("back closes the drawer, then leaves the section, the route and the tab", async ({ page }) => {
  // The second press hits the menu's own "close" button, which must ignore it.
  await pressTwice(page, "فتح القائمة");
  await page.getByRole("button", { name: "دفتر الديون" }).click();
  await expect(page.getByText("لا توجد ديون مطابقة")).toBeVisible();
  await expect(page.getByLabel("إغلاق القائمة")).toBeHidden();

  await page.goBack();
  await expect(page.getByRole("tab", { name: "الرئيسية", selected: true })).toBeVisible();
  await openTab(page, "الحساب");
  await openTab(page, "الأجهزة");
  // Escape acts as back here. The first press leaves the devices for the account's first tab, the
  // second leaves the account for the home tab.
  await page.keyboard.press("Escape");
  await expect(page.getByRole("tab", { name: "الملف الشخصي", selected: true })).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("tab", { name: "الرئيسية", selected: true })).toBeVisible();
});

test("a tapped notification of an operation brings the new balance", async ({ page, account }) => {
  // The balance changes without the page's doing, so the menu can show 98,765 only if the app
  // loads it again.
  await control(page, "balance", { phone: account.phone, balance: 98765 });
  const data = { publicReference: "7123456789", operationUid: "op-1" };
  await control(page, "notify", { phone: account.phone, action: "tap", title: "عملية", data });
  await page.getByLabel("فتح القائمة").click();
  await expect(page.getByText("98,765")).toBeVisible();
});

test("the app lock appears at the next start and opens after a successful check", async ({ page }) => {
  await openTab(page, "الحساب");
  await openTab(page, "الإعدادات");
  await page.evaluate(() => window.sarvoSandbox?.change({ deviceAuthentication: "success" }));
  await page.getByRole("switch", { name: "قفل التطبيق" }).click();
  await expect(page.getByRole("switch", { name: "قفل التطبيق" })).toBeChecked();

  // Changed before the reload, so that the next start meets a phone that can't check the identity.
  // The lock must then explain this and still offer a way to sign out.
  await page.evaluate(() => window.sarvoSandbox?.change({ deviceAuthentication: "not_enrolled" }));
  await page.reload();
  await expect(page.getByText("فعّل قفل الشاشة أو البصمة في إعدادات الهاتف ثم حاول مجددًا.")).toBeVisible();
  await expect(page.getByRole("button", { name: "تسجيل الخروج" })).toBeVisible();
  // The lock is already on the screen, so the button has to run a new check without another
  // restart.
  await page.evaluate(() => window.sarvoSandbox?.change({ deviceAuthentication: "success" }));
  await page.getByRole("button", { name: "تأكيد الهوية" }).click();
  await expect(page.getByRole("tab", { name: "الرئيسية" })).toBeVisible();
});

guestTest("a quick recharge link waits for the sign-in, and back closes it for good", async ({ page }) => {
  const account = await control<Account>(page, "account");
  // The link is opened while nobody is signed in, and the sheet is expected only after `signIn`.
  // The app has to remember the link until then.
  await page.goto("/#quick");
  await page.getByRole("button", { name: "لديك حساب؟ انتقل لتسجيل الدخول" }).click();
  await signIn(page, account);
  const sheet = page.getByText("السداد السريع");
  // The field gets the focus once the sheet is open.
  await expect(page.getByPlaceholder("رقم الهاتف")).toBeFocused();
  await page.goBack();
  await expect(sheet).toBeHidden();

  // A new hash doesn't load the page again, so this is a link that reaches the app while it runs.
  await page.evaluate(() => {
    location.hash = "quick-again";
  });
  await expect(sheet).toBeVisible();
  await page.goBack();
  await expect(sheet).toBeHidden();
});

guestTest("the app runs only in the page that was opened last", async ({ page, context }) => {
  await page.goto("/");
  // Pages of one context share their storage, as two tabs of one browser do.
  const later = await context.newPage();
  await later.goto("/");
  // The link takes the app back to the first page, and the notice then has to appear in the
  // second.
  await page.getByRole("link", { name: "المتابعة هنا" }).click();
  await expect(page.getByPlaceholder("رقم الهاتف")).toBeVisible();
  await expect(later.getByText("التطبيق مفتوح في صفحة أخرى")).toBeVisible();
});

guestTest("an uncaught error shows a report that can be copied", async ({ page, context }) => {
  await context.grantPermissions(["clipboard-read", "clipboard-write"]);
  await page.goto("/");
  // Waits until the app has drawn its form, as an error thrown sooner could come before the app is
  // ready to catch it.
  await expect(page.getByText("إنشاء حساب جديد")).toBeVisible();
  await page.evaluate(() => {
    // Thrown directly, the error would reject `evaluate` and end up in the test. From a timer it
    // stays uncaught in the page, which is what the app has to notice.
    setTimeout(() => {
      throw new Error("boom");
    });
  });
  await expect(page.getByText("تم التقاط خطأ عام في التطبيق")).toBeVisible();
  await page.getByRole("button", { name: "نسخ تفاصيل الخطأ" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("تم نسخ تفاصيل الخطأ.");
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain("Error: boom");
});
