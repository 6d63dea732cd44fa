/*
 * Signs one account in on two browser contexts and checks that an order made on the first phone
 * reaches the second. The second phone looks at its empty library before the order, and has to
 * show the song when the library is opened again. It then enters the same lyrics and must be told
 * that improving them is paid for already. Neither page is reloaded, so the news has to arrive
 * while the app is running.
 */
import { expect, openSignIn, openTab, signIn, test, type Account } from "./support";
import type { Browser } from "@playwright/test";

/** The shop's other phone, with the same account. */
async function otherPhone(browser: Browser, account: Account) {
  // A new context has its own cookies and storage. A second page in the first context would share
  // them and wouldn't act as another phone.
  const page = await (await browser.newContext()).newPage();
  await openSignIn(page);
  await signIn(page, account);
  await page.getByRole("button", { name: "ليس الآن" }).click();
  return page;
}

test("both phones of a shop show the orders from the AI studios", async ({ page, browser, account }) => {
  const other = await otherPhone(browser, account);
  // "لاكن" and "ذالك" are common misspellings of "لكن" and "ذلك", which give the improvement
  // something to correct. Both phones use this constant, because the second one has to enter the
  // same text for the earlier payment to be recognised.
  const lyrics = "يا ليل لاكن\nذالك الحب طال";
  const openLibrary = () => other.getByRole("tab", { name: /^المكتبة/ }).click();

  for (const phone of [page, other]) {
    await phone.getByRole("button", { name: "أغاني بالذكاء الاصطناعي" }).click();
  }
  // Opening the library before the order makes the second phone load the empty list, so the later
  // check fails if it keeps showing that.
  await openLibrary();
  await expect(other.getByText("ستجد نتائجك هنا")).toBeVisible();

  await openTab(page, "تأليف ذكي");
  await page.getByLabel("عنوان الأغنية").fill("صباح عدن");
  await page.getByLabel("وصف النمط الموسيقي").fill("عود وإيقاع لحجي");
  await page.getByLabel("محرر كلمات الأغنية").fill(lyrics);
  await page.getByRole("button", { name: "تحسين الكلمات", exact: true }).click();
  await page.getByRole("button", { name: /^مراجعة تكلفة/ }).click();
  await page.getByRole("button", { name: "تأكيد وبدء التحسين" }).click();
  await page.getByRole("button", { name: "العودة إلى المساعد" }).click();
  await page.getByRole("button", { name: "تم", exact: true }).click();
  await page.getByRole("button", { name: "عرض السعر" }).click();
  await page.getByRole("button", { name: "تأكيد الإنشاء" }).click();
  await expect(page.getByRole("button", { name: "صباح عدن تأليف · جاري التوليد" })).toBeVisible();

  // Leaves the library first, so that the next step really opens it again.
  await openTab(other, "إنشاء");
  await openLibrary();
  await expect(other.getByRole("button", { name: "صباح عدن تأليف · جاري التوليد" })).toBeVisible();

  // The first phone has already paid for these lyrics.
  await openTab(other, "إنشاء");
  await openTab(other, "تأليف ذكي");
  await other.getByLabel("محرر كلمات الأغنية").fill(lyrics);
  await other.getByRole("button", { name: "تحسين الكلمات", exact: true }).click();
  await other.getByRole("button", { name: /^مراجعة تكلفة/ }).click();
  // This phone hasn't paid for anything itself, so the message has to rest on what the account did
  // on the other one.
  await expect(other.getByText(/تم دفع ثمن تحسين هذه الكلمات من قبل/)).toBeVisible();
});
