/*
 * Tests the operation log with entries booked through the control page instead of being bought one
 * by one. This lets each test choose number, age and status before it opens the log. What is
 * booked first is the oldest, so a later batch pushes it out of the part that is loaded at once.
 * From there the tests load older entries, search, filter, update a status and compare the report
 * with the number booked.
 */
import { control, expect, openLog, test } from "./support";

test("the log reaches from the newest operation to the oldest, even if another phone has added many", async ({
  page,
  account,
}) => {
  const book = (count: number, target: string) =>
    control(page, "operations", { phone: account.phone, count, operation: { target } });
  await book(1, "770000001");
  await book(24, "770000002");
  await openLog(page);
  await expect(page.getByText("770000002").first()).toBeVisible();

  // These arrive after the log was loaded and are more than twice the 20 that one press fetches.
  // The refresh may therefore leave a gap between new and known entries, and loading must still
  // get to the oldest.
  await book(45, "770000003");
  await page.getByLabel("تحديث سجل العمليات").click();
  await expect(page.getByText("770000003").first()).toBeVisible();
  const older = page.getByRole("button", { name: "تحميل 20 عملية أقدم" });
  // `isVisible` answers at once, and the button may be gone by the time of the click. The short
  // timeouts let such a round fail quickly, and `toPass` starts the next one.
  await expect(async () => {
    if (await older.isVisible()) await older.click({ timeout: 1000 });
    // Rows far below the visible ones aren't drawn.
    else await page.mouse.wheel(0, 2000);
    await expect(page.getByText("770000001")).toBeVisible({ timeout: 500 });
  }).toPass();
  // With the oldest entry loaded, nothing older may be offered.
  await expect(older).toBeHidden();
});

test("the search finds a number in any form, also in operations that aren't loaded yet", async ({
  page,
  account,
}) => {
  const book = (count: number, target: string) =>
    control(page, "operations", { phone: account.phone, count, operation: { target } });
  await book(1, "733111222");
  await book(60, "770000001");
  await openLog(page);
  // Country code, spaces and Arabic digits all have to be reduced to the stored 733111222.
  await page.getByPlaceholder("رقم، خدمة أو مرجع عملية").fill("+967 ٧٣٣ ١١١ ٢٢٢");
  // As long as older operations aren't loaded, finding nothing must be reported as an unfinished
  // search, not as no match.
  await expect(page.getByText("لم يكتمل البحث")).toBeVisible();
  await page.getByRole("button", { name: "تحميل 20 عملية أقدم" }).click();
  await expect(page.getByText("733111222")).toBeVisible();

  // The oldest operation is loaded by now, so the log can say for certain that this number isn't
  // there.
  await page.getByPlaceholder("رقم، خدمة أو مرجع عملية").fill("733999999");
  await expect(page.getByText("لا توجد عمليات مطابقة")).toBeVisible();
});

test("yesterday's operation is found while the keyboard covers the list", async ({ page, account }) => {
  // Dated 24 hours back, so the search has to be widened to all operations before the number
  // appears.
  const at = Date.now() - 24 * 60 * 60 * 1000;
  await control(page, "operations", {
    phone: account.phone,
    count: 1,
    operation: { target: "771112223", at },
  });
  // The keyboard is imitated by taking 260 of the 592 pixels, which leaves 332 for the log.
  await page.setViewportSize({ width: 360, height: 592 - 260 });
  await openLog(page);
  await page.getByPlaceholder("رقم، خدمة أو مرجع عملية").fill("771112223");
  const everything = page.getByRole("button", { name: "البحث في كل العمليات" });
  await expect(everything).toBeInViewport({ ratio: 1 });
  await everything.click();
  await expect(everything).toBeHidden();
  await page.setViewportSize({ width: 360, height: 592 });
  await expect(page.getByRole("button", { name: "771112223" })).toBeInViewport({ ratio: 1 });
});

test("the status of a pending operation is updated, and its receipt is shared", async ({ page, account }) => {
  const { refs } = await control<{ refs: string[] }>(page, "operations", {
    phone: account.phone,
    count: 1,
    operation: { status: "pending", title: "باقة الشهر", target: "771112223" },
  });
  // Three newer entries lie above the pending one, so the filter has something to leave out.
  await control(page, "operations", { phone: account.phone, count: 3 });
  await openLog(page);
  await page.getByRole("radio", { name: "معلقة" }).click();
  await page.getByText("باقة الشهر").click();

  // The first update fails. The button must remain afterwards, as it is pressed again below.
  await control(page, "fault", { path: "/api/operations/status", kind: "cut", phone: account.phone });
  await page.getByRole("button", { name: "تحديث الحالة" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("تعذر تحديث الحالة");
  await page.getByRole("button", { name: "حسنًا" }).click();

  // Settles the operation at the operator's end. The app learns of it only with the next update,
  // after which there is nothing left to ask and the button goes.
  await control(page, "operator", { phone: account.phone, ref: refs[0], south: "success" });
  await page.getByRole("button", { name: "تحديث الحالة" }).click();
  await expect(page.getByRole("button", { name: "تحديث الحالة" })).toBeHidden();
  await page.getByRole("button", { name: "مشاركة" }).click();
  await expect(page.getByTestId("share-panel")).toContainText("الحالة: ناجحة");
  await expect(page.getByTestId("share-panel")).toContainText("771112223");
});

test("the finance report is shown, and its PDF has every operation", async ({ page, account }) => {
  // Far more than the 20 that one press loads in the log, so a PDF made from loaded rows alone
  // would be too short.
  await control(page, "operations", { phone: account.phone, count: 320 });
  await openLog(page);
  await page.getByRole("tab", { name: "التقارير" }).click();
  await page.getByRole("button", { name: "عرض التقرير" }).click();
  await expect(page.getByText("320", { exact: true })).toBeVisible();

  await page.getByRole("button", { name: "تصدير PDF" }).click();
  const printed = page.waitForEvent("popup");
  await page.getByTestId("share-panel").getByText("عرض للطباعة").click();
  await expect((await printed).locator("tbody tr")).toHaveCount(320);
});
