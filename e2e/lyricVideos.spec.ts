/*
 * Takes one song through its lyric video, from the order to a finished file whose length and sound
 * are measured in the page. The renderer is switched between two kinds of failure and normal work,
 * so the first attempt stops before a price is shown and the second only after the order is
 * confirmed. The free retry then has to finish that same order. The count of log entries at the
 * end ties this together: the retry must not add one.
 */
import { join } from "node:path";
import { expect, openLog, orderSong, test } from "./support";

const PICTURE = join(__dirname, "../sandbox/media/poster.jpg");

test("a lyric video has the song's words and sound, and is made again for free after a failure", async ({
  page,
}) => {
  // Triples the test's timeout, as the wait for the finished video alone may take up to 90
  // seconds.
  test.slow();
  await page.clock.install();
  await orderSong(page, "صباح الخير يا عدن\nيا بحر يا موج يا سفن");
  await expect(page.getByRole("button", { name: "جاري التوليد" })).toBeVisible();
  for (let peek = 0; peek < 2; peek++) {
    // The wait starts before the clock jumps, because a reply that came first would be missed.
    // Awaiting it in each round keeps the second jump from overtaking the first peek.
    const answer = page.waitForResponse("**/music/cover/peek");
    await page.clock.fastForward("00:10");
    await answer;
  }

  const tools = page.getByRole("button", { name: "إجراءات صباح عدن", exact: true });
  // On so low a screen the song can lie outside the view, which gives the viewport check after
  // closing the dialog its meaning.
  await page.setViewportSize({ width: 360, height: 400 });
  await tools.click();
  await page.getByRole("button", { name: "فيديو كلمات" }).click();
  const renderer = (how: "" | "cannot-encode" | "fails") =>
    page.evaluate((lyricVideo) => window.sarvoSandbox?.change({ lyricVideo }), how);
  const pickPicture = async () => {
    const chooser = page.waitForEvent("filechooser");
    await page.getByRole("button", { name: "اختيار صورة من المعرض" }).click();
    await (await chooser).setFiles(PICTURE);
  };
  await renderer("cannot-encode");
  await pickPicture();
  await expect(page.getByText("جهازك لا يدعم ترميز هذه الصورة. لم يتم تنفيذ طلب مدفوع.")).toBeVisible();
  // This mode lets the picture through to the preview and the price, so the failure comes only
  // after the confirmation.
  await renderer("fails");
  await pickPicture();
  await expect(page.getByLabel("معاينة الفيديو الفعلية")).toBeVisible();
  await page.getByRole("button", { name: "عرض السعر" }).click();
  await page.getByRole("button", { name: "تأكيد الطلب" }).click();

  const dialog = page.getByRole("dialog", { name: "إنتاج فيديو الكلمات" });
  await expect(dialog.getByText("توقف ترميز الفيديو على هذا الهاتف.")).toBeVisible();
  await renderer("");
  await dialog.getByRole("button", { name: "إعادة إنتاج الفيديو دون شراء جديد" }).click();
  await expect(dialog.getByText(/أبقِ التطبيق مفتوحًا/)).toBeVisible();
  await expect(dialog.getByRole("button", { name: "حفظ" })).toBeVisible({ timeout: 90_000 });
  const found = await dialog.locator("video").evaluate(async (video: HTMLVideoElement) => {
    const content = await (await fetch(video.src)).arrayBuffer();
    // The context serves only as a decoder. Its length of one frame doesn't limit the result,
    // which is resampled to 48,000 Hz.
    const sound = await new OfflineAudioContext(1, 1, 48_000).decodeAudioData(content);
    // Samples swing around zero, so a trough of -0.3 counts as 0.3. Thirty seconds are about 1.44
    // million samples, too many to spread into a single `Math.max` call.
    const loudest = sound.getChannelData(0).reduce((most, value) => Math.max(most, Math.abs(value)), 0);
    return { seconds: video.duration, soundSeconds: sound.duration, isHeard: loudest > 0.05 };
  });
  // With a precision of 0, `closeTo` accepts a difference below 0.5: 29.6 seconds pass, 30.5
  // don't.
  expect(found).toEqual({
    seconds: expect.closeTo(30, 0),
    soundSeconds: expect.closeTo(30, 0),
    isHeard: true,
  });

  await dialog.getByRole("button", { name: "إغلاق" }).click();
  // The agent finds the song where he left it in a long library.
  await expect(tools).toBeInViewport();
  await page.getByRole("button", { name: "رجوع" }).click();
  await page.getByRole("button", { name: "رجوع" }).click();
  await openLog(page);
  // The song and the timing of its words.
  await expect(page.getByRole("button", { name: "استوديو الموسيقى" })).toHaveCount(2);
});
