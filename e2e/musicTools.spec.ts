/*
 * Orders one song and applies three paid tools to it, one after the other. Each round uses the
 * same helpers: `open` finds the tool, `order` confirms the price with a double click, and
 * `untilReady` skips the waiting time. A round must be finished before the next begins, as
 * `untilReady` looks for a single song in progress.
 */
import { control, expect, openLog, orderSong, test } from "./support";

test("extending, replacing and splitting a song are paid once each", async ({ page, account }) => {
  // The orders of this test don't fit on the screen, as with the long list of a real shop.
  await page.setViewportSize({ width: 360, height: 400 });
  await page.clock.install();
  await orderSong(page, "صباح الخير يا عدن");

  const song = page.getByRole("button", { name: /^صباح عدن تأليف · جاهز/ });
  const untilReady = async () => {
    // Otherwise the agent would order again.
    await expect(page.getByRole("button", { name: "جاري التوليد" })).toBeInViewport();
    for (let peek = 0; peek < 2; peek++) {
      const answer = page.waitForResponse("**/music/cover/peek");
      await page.clock.fastForward("00:10");
      await answer;
    }
    await expect(page.getByRole("button", { name: "جاري التوليد" })).toBeHidden();
  };
  await untilReady();

  const open = async (tool: string, track = "صباح عدن") => {
    // A click on a song that is already expanded would fold it and hide its tracks.
    if ((await song.getAttribute("aria-expanded")) !== "true") await song.click();
    // The second track's name begins with the first one's. Without `exact`, the first name would
    // match both buttons and Playwright would refuse the click.
    await page.getByRole("button", { name: `إجراءات ${track}`, exact: true }).click();
    await page.getByRole("button", { name: tool }).click();
  };
  const order = async () => {
    await page.getByRole("button", { name: "عرض السعر" }).click();
    await page.getByRole("button", { name: "تأكيد الطلب" }).dblclick();
  };

  await open("تمديد الأغنية");
  // Arabic digits with the Arabic decimal separator, for 12.5.
  await page.getByLabel("ابدأ التمديد من الثانية").fill("١٢٫٥");
  await page.getByLabel("النمط الموسيقي").fill("عود");
  // Set after the song was ordered, so that it is the extension whose reply gets lost.
  await control(page, "fault", { path: "/api/music/cover/create", kind: "cut", phone: account.phone });
  await order();
  await expect(page.getByText(/لم تتأكد نتيجة الطلب/)).toBeVisible();
  await page.getByRole("button", { name: "تأكيد الطلب" }).click();
  await untilReady();

  await open("تعديل مقطع");
  await page.getByLabel("وصف الجزء الجديد").fill("ناي هادئ");
  await order();
  await untilReady();

  await open("فصل الصوت", "صباح عدن (نسخة ثانية)");
  await order();
  await untilReady();

  await page.getByRole("button", { name: "رجوع" }).click();
  await page.getByRole("button", { name: "رجوع" }).click();
  await openLog(page);
  // The song, the extension, the new part and the split make four; the extension was confirmed
  // again after its lost reply but counts once.
  await expect(page.getByRole("button", { name: "استوديو الموسيقى" })).toHaveCount(4);
});
