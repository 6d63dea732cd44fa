/*
 * Orders three pictures whose prompts carry the markers #refuse, #lost and #fail, and checks the
 * message for each outcome. The lost one is looked up, saved as a file and reused as a reference.
 * The log finally shows what was charged and returned.
 */
import { expect, openLog, openTab, readAloud, test } from "./support";

test("refused, lost and failed orders of pictures show their outcome, and none is paid twice", async ({
  page,
}) => {
  await page.getByLabel("فتح القائمة").filter({ visible: true }).click();
  await page.getByRole("button", { name: "AI", exact: true }).click();

  const order = async (prompt: string) => {
    await openTab(page, "إنشاء");
    await page.getByLabel("وصف الصورة").fill(prompt);
    await page.getByRole("button", { name: "عرض السعر" }).click();
    // The price view must show this prompt before the double press, which may place just one
    // order.
    await expect(readAloud(page, prompt)).toBeVisible();
    await page.getByRole("button", { name: "تأكيد الإنشاء" }).dblclick();
  };

  await order("محل عطور #refuse");
  await expect(page.getByText("رصيدك غير كافٍ.")).toBeVisible();

  await order("محل عطور #lost");
  await page.getByRole("button", { name: "فحص الطلب" }).click();
  await expect(readAloud(page, "جاهزة")).toContainText("#lost");
  await page.getByRole("button", { name: /#lost جاهزة/ }).click();
  await page.getByRole("button", { name: "معاينة الصورة" }).click();
  // Wait for the download before the press that starts it.
  const saved = page.waitForEvent("download");
  await page.getByRole("dialog").getByRole("button", { name: "حفظ" }).click();
  expect((await saved).suggestedFilename()).toMatch(/^Sarvo_image.*\.png$/);
  await page.getByRole("button", { name: "إغلاق المعاينة" }).click();
  await page.getByRole("button", { name: "استخدام كمرجع" }).click();
  await expect(page.getByRole("button", { name: "إزالة المرجع" })).toBeVisible();

  await order("محل عطور #fail");
  await expect(page.getByText(/أُعيد المبلغ/)).toBeVisible();

  await page.getByRole("button", { name: "رجوع" }).click();
  await page.getByRole("button", { name: "رجوع" }).filter({ visible: true }).click();
  await openLog(page);
  // The name also matches the refund's entry, which contains it. The three are the lost order, the
  // failed order and its refund, so the refused order left none and nothing was charged twice.
  await expect(page.getByRole("button", { name: "تصميم صورة" })).toHaveCount(3);
  await expect(page.getByRole("button", { name: "استرجاع: تصميم صورة" })).toHaveCount(1);
});
