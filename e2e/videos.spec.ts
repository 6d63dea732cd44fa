/*
 * Orders three videos in one session, of which one is refused, one loses its reply and one fails
 * while it is made. The mark at the end of each prompt tells them apart. `order` fills in and
 * confirms a prompt with double clicks, and `checkTwice` moves the clock and asks for the result.
 * The log at the end shows whether each order was entered, and refunded, the right number of
 * times.
 */
import { expect, openLog, openTab, test } from "./support";

test("refused, lost and failed orders of videos show their outcome, and none is paid twice", async ({
  page,
}) => {
  // Has to come before `fastForward`, which moves this installed clock and not the real one.
  await page.clock.install();
  await openTab(page, "الخدمات");
  await page.getByRole("button", { name: /^الفيديو/ }).click();
  await page.getByRole("button", { name: "الأداة" }).click();
  await page.getByRole("radio", { name: "فيو ثري Veo3" }).click();

  const order = async (prompt: string) => {
    await page.getByRole("textbox", { name: "وصف الفيديو" }).fill(prompt);
    await page.getByRole("button", { name: "إنشاء فيديو فيو ثري" }).dblclick();
    // The dialog must show the new prompt before it is confirmed, so an older price can't be
    // accepted by mistake.
    await expect(page.getByRole("dialog").getByText(prompt)).toBeVisible();
    await page.getByRole("button", { name: "تأكيد الإنشاء" }).dblclick();
  };
  /** The check is offered one minute after the order. */
  const checkTwice = async () => {
    // 61 seconds, just past the minute after which the check is offered.
    await page.clock.fastForward("01:01");
    // The first check must say that the result isn't complete, and the second one brings the
    // outcome, so the button has to stay usable in between.
    await page.getByRole("button", { name: "فحص الحالة" }).click();
    await expect(page.getByText("لم تكتمل النتيجة بعد.")).toBeVisible();
    await page.getByRole("button", { name: "فحص الحالة" }).click();
  };

  await order("محل عطور #refuse");
  await expect(page.getByText(/^رصيدك غير كافٍ\.\s+لم يُنفذ الطلب/)).toBeVisible();
  await page.getByRole("button", { name: "إغلاق" }).click();

  await order("محل عطور #lost");
  await expect(page.getByText(/لم تتأكد نتيجة الطلب/)).toBeVisible();
  await checkTwice();
  await expect(page.getByText("الفيديو جاهز", { exact: true })).toBeVisible();
  // Starts to listen before the click and is awaited after it. If it were awaited here, the click
  // would never come.
  const saved = page.waitForEvent("download");
  await page.getByRole("button", { name: "حفظ" }).click();
  expect((await saved).suggestedFilename()).toMatch(/^sarvo-ai-video-.*\.webm$/);
  await page.getByRole("button", { name: "إغلاق" }).click();

  await order("محل عطور #fail");
  await expect(page.getByRole("heading", { name: "مكتبة الفيديو" })).toBeVisible();
  await checkTwice();
  await expect(page.getByText("تعذّر التوليد")).toBeVisible();

  await page.getByRole("button", { name: "رجوع" }).click();
  await expect(page.getByText("قصتك تتحرك")).toBeVisible();
  await page.getByRole("button", { name: "رجوع" }).click();
  await openLog(page);
  // Three orders leave two entries: the lost one and the failed one, but not the refused one. The
  // `^` keeps out the refund, whose name starts with another word.
  await expect(page.getByRole("button", { name: /^إنشاء فيديو/ })).toHaveCount(2);
  await expect(page.getByRole("button", { name: "استرجاع: إنشاء فيديو" })).toHaveCount(1);
});
