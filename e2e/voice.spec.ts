/*
 * Orders spoken adverts that are refused, that fail and whose reply gets lost, all in the same
 * open sheet. The lost one is ordered again with the same words, and the app must offer to
 * continue the first order. The finished advert is then played, and the server's own balance shows
 * what was paid in total.
 */
import { expect, openTab, readAloud, test } from "./support";

test("a spoken advert with a lost reply is paid once and can be played", async ({ page, account }) => {
  await openTab(page, "الخدمات");
  await page.getByRole("button", { name: /الإعلان الصوتي/ }).click();
  const sheet = page.getByTestId("ai-voice-studio");
  const order = async (script: string) => {
    await sheet.getByPlaceholder("اكتب نص الإعلان").fill(script);
    await sheet.getByRole("button", { name: "عرض السعر وإنشاء الإعلان" }).click();
    // Waits until the confirmation quotes this script, because the sheet is used for four orders
    // in a row.
    await expect(page.getByText(`«${script}»`)).toBeVisible();
    await page.getByRole("button", { name: "إنشاء", exact: true }).click();
  };

  await order("عروض العيد #refuse");
  await expect(sheet.getByText("رصيدك غير كافٍ.")).toBeVisible();
  await order("عروض العيد #fail");
  await expect(sheet.getByText(/أُعيد المبلغ/)).toBeVisible();

  await order("عروض العيد في محلنا #lost");
  await expect(sheet.getByText(/راجع سجل العمليات/)).toBeVisible();
  await order("عروض العيد في محلنا #lost");
  await page.getByRole("button", { name: "متابعة السابق" }).click();

  await expect(readAloud(page, "الإعلان جاهز")).toBeVisible();
  await sheet.getByRole("button", { name: /تشغيل/ }).click();
  await expect(sheet.getByRole("button", { name: /إيقاف/ })).toBeVisible();
  // Asks the server and not the screen, which could show an old balance. The state lists several
  // accounts, so this test's is found by its phone.
  const { balance } = (await (await page.request.get("/sandbox/state")).json()).accounts.find(
    ({ phone }: { phone: string }) => phone === account.phone,
  );
  // 249,800, the price of one advert at 200. Another payment, or a missing refund for the failed
  // advert, would leave 249,600.
  expect(balance).toBe(250_000 - 200);
});
