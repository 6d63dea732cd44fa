/*
 * Follows three paid orders through the song studio: a song made from an uploaded recording, its
 * conversion to WAV and a newly composed song. The orders meet a refusal, lost replies and double
 * clicks on the way. `order` fills in the lyrics and confirms for both ways of making a song,
 * while the page's fake clock skips the time of generation. The log is counted last, since an
 * extra charge at any step would show there as an extra entry.
 */
import { expect, openLog, openTab, readAloud, test } from "./support";

/** Twelve silent seconds. */
function recording(): Buffer {
  const rate = 8000;
  // At 8,000 one-byte samples a second, twelve seconds take 96,000 bytes, which the studio later
  // shows as 0:12. Eight-bit WAV samples are unsigned, so silence is 128; 0 would be the lowest
  // extreme.
  const sound = Buffer.alloc(12 * rate, 128);
  const head = Buffer.alloc(44);
  head.write("RIFF");
  // The RIFF size leaves out its own first 8 bytes: 44 - 8 + 96,000 = 96,036.
  head.writeUInt32LE(36 + sound.length, 4);
  head.write("WAVEfmt ", 8);
  head.writeUInt32LE(16, 16);
  head.writeUInt16LE(1, 20);
  head.writeUInt16LE(1, 22);
  head.writeUInt32LE(rate, 24);
  // Bytes per second equal the sample rate only because there is one channel of one byte. More
  // channels or bits would change this field and the block size below it.
  head.writeUInt32LE(rate, 28);
  head.writeUInt16LE(1, 32);
  head.writeUInt16LE(8, 34);
  head.write("data", 36);
  head.writeUInt32LE(sound.length, 40);
  return Buffer.concat([head, sound]);
}

test("songs are paid once at the confirmed price, even after a lost reply", async ({ page }) => {
  await page.clock.install();
  const openStudio = () => page.getByRole("button", { name: "أغاني بالذكاء الاصطناعي" }).click();
  const order = async (lyrics: string) => {
    await page.getByLabel("محرر كلمات الأغنية").fill(lyrics);
    await page.getByRole("button", { name: "عرض السعر" }).click();
    // The second click must not become a second order, which the count at the end would reveal.
    await page.getByRole("button", { name: "تأكيد الإنشاء" }).dblclick();
  };
  await openStudio();

  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "من الجهاز" }).click();
  await (await chooser).setFiles({ name: "سهرة.wav", mimeType: "audio/wav", buffer: recording() });
  await expect(page.getByText("من جهازك · 0:12")).toBeVisible();

  await order("يا ليل يا عين #refuse");
  await expect(page.getByText("رصيدك غير كافٍ.")).toBeVisible();
  await order("يا ليل يا عين #lost");
  await expect(page.getByText(/لم تتأكد نتيجة الطلب/)).toBeVisible();
  // The lost order is still open, so even different lyrics bring up the question about the
  // previous one. Continuing it must not start another order.
  await order("يا ليل يا عيون");
  await page.getByRole("button", { name: "متابعة السابق" }).click();
  await expect(page.getByText("جاري التوليد")).toBeVisible();

  // The order goes on while the studio is closed, and is followed again as soon as the library is opened.
  await page.getByRole("button", { name: "رجوع" }).click();
  await page.getByRole("button", { name: "رجوع" }).click();
  await openStudio();
  await page.getByRole("tab", { name: /^المكتبة/ }).click();
  await page.getByRole("button", { name: "جاري التوليد" }).click();
  // The string means minutes and seconds: the page's clock jumps 61 seconds without the test
  // waiting for them.
  await page.clock.fastForward("01:01");
  await page.getByRole("button", { name: "فحص الحالة" }).click();
  await expect(readAloud(page, "جاهز")).toBeVisible();
  await page.getByRole("button", { name: "تشغيل الصوت" }).first().click();
  await expect(page.getByRole("button", { name: "إيقاف الصوت مؤقتًا" })).toBeVisible();
  const saved = page.waitForEvent("download");
  await page.getByRole("button", { name: "حفظ" }).first().click();
  expect((await saved).suggestedFilename()).toMatch(/^Sarvo.*\.(wav|mp3)$/);
  await page.getByRole("button", { name: "حسنًا" }).click();

  await page
    .getByRole("button", { name: /^إجراءات/ })
    .first()
    .click();
  await page.getByRole("button", { name: "تحويل WAV" }).click();
  await page.getByRole("button", { name: "عرض السعر" }).click();
  await page.getByRole("button", { name: "تأكيد الطلب" }).dblclick();
  await expect(page.getByText(/لم تتأكد نتيجة الطلب/)).toBeVisible();
  // The dialog is still open after the unconfirmed result, so the same button sends the conversion
  // again.
  await page.getByRole("button", { name: "تأكيد الطلب" }).click();
  await expect(page.getByRole("dialog")).toBeHidden();

  await openTab(page, "إنشاء");
  await openTab(page, "تأليف ذكي");
  await page.getByLabel("عنوان الأغنية").fill("صباح عدن");
  await page.getByLabel("وصف النمط الموسيقي").fill("عود وإيقاع لحجي");
  await order("صباح الخير يا عدن");
  await expect(page.getByText("جاري التوليد").first()).toBeVisible();
  // Each round moves the clock on by 10 seconds and then looks for at most one second. With a
  // longer look, a song that isn't ready yet would hold up the next jump.
  await expect(async () => {
    await page.clock.fastForward("00:10");
    const song = page.getByRole("button", { name: /^صباح عدن تأليف · جاهز/ });
    await expect(song).toBeVisible({ timeout: 1000 });
  }).toPass();

  await page.getByRole("button", { name: "رجوع" }).click();
  await page.getByRole("button", { name: "رجوع" }).click();
  await openLog(page);
  // The continued song, the conversion and the composed song make three. Neither the refused order
  // nor the repeated confirmations may add to them.
  await expect(page.getByRole("button", { name: "استوديو الموسيقى" })).toHaveCount(3);
});
