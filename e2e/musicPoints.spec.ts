/*
 * Buys points for a customer and then a style written by the studio, and interrupts both. The
 * purchase loses its reply and the page is reloaded before it is resumed. The style has to survive
 * leaving the studio and a reload, until it is saved under a name. Each reload empties the page's
 * memory, so what is still there afterwards was kept outside it.
 */
import { control, expect, openLog, pressTwice, test, type Account } from "./support";

test("points are paid once, even if the reply is lost and the app closed, and styles are stored on the phone", async ({
  page,
}) => {
  // The signed-in account comes from the automatic fixture, so this is a second one that receives
  // the points. `Account` doesn't declare the `id`, hence the wider type.
  const customer = await control<Account & { id: number }>(page, "account");
  const openStudio = () => page.getByRole("button", { name: "أغاني بالذكاء الاصطناعي" }).click();
  await openStudio();

  await page.getByRole("button", { name: "شحن لعميل" }).click();
  await page.getByLabel("رقم حساب العميل").fill(String(customer.id));
  await page.getByRole("button", { name: /^باقة المنتج/ }).dblclick();
  // Unlike a double click, this leaves 400 ms between the presses, so the second one lands on
  // whatever the first has brought to that spot.
  await pressTwice(page, "تأكيد الشراء");
  await expect(page.getByText(/تعذّر تأكيد النتيجة/)).toBeVisible();
  await page.reload();
  await openStudio();
  // Neither customer nor package is entered again after the reload, yet the result must name the
  // same account and its 500 points.
  await pressTwice(page, "شراء نقاط");
  await expect(page.getByText("تم شحن 500 نقطة")).toBeVisible();
  await expect(page.getByText(`حساب ${customer.id}`)).toBeVisible();
  await page.getByRole("button", { name: "تم", exact: true }).click();

  await page.getByRole("tab", { name: "تأليف ذكي" }).click();
  await page.getByRole("tab", { name: "موجّه" }).click();
  await page.getByRole("button", { name: "ضبط الصوت والإيقاع" }).click();
  await page.getByRole("button", { name: "المغني" }).click();
  await page.getByRole("radio", { name: "امرأة" }).click();
  await page.getByRole("button", { name: "ضبط الصوت والإيقاع" }).click();
  await page.getByLabel("وصف التأليف الموسيقي").fill("عود هادئ #lost");
  await page.getByRole("button", { name: "عرض سعر التوجيه" }).click();
  await expect(page.getByText("المغني: امرأة")).toBeVisible();
  // The screen shrinks before the confirmation, so that the result comes into view only if the app
  // scrolls to it.
  await page.setViewportSize({ width: 360, height: 640 });
  await page.getByRole("button", { name: /^تأكيد الموجّه/ }).dblclick();
  // Otherwise the agent would pay again, as the style is below the form.
  await expect(page.getByText("النتيجة جاهزة للمراجعة.")).toBeInViewport();
  await page.getByRole("button", { name: "رجوع" }).click();
  await openStudio();
  await expect(page.getByText("النتيجة جاهزة للمراجعة.")).toBeInViewport();
  await page.reload();
  await openStudio();
  await expect(page.getByText("النتيجة جاهزة للمراجعة.")).toBeInViewport();
  await page.getByRole("button", { name: "حفظ باسم" }).click();
  await page.getByRole("textbox", { name: /اسم/ }).fill("عود المساء");
  await page.getByRole("button", { name: "حفظ", exact: true }).click();
  await expect(page.getByRole("dialog")).toBeHidden();
  await page.getByText("عود المساء").click();
  await page.getByRole("tab", { name: "موجّه" }).click();
  await expect(page.getByLabel("وصف التأليف الموسيقي")).toBeVisible();
  // Once saved, the result must not be offered for review again.
  await expect(page.getByText("النتيجة جاهزة للمراجعة.")).toBeHidden();
  await page.reload();
  await openStudio();
  await page.getByRole("tab", { name: "تأليف ذكي" }).click();
  await page.getByRole("tab", { name: "المحفوظات" }).click();
  await expect(page.getByText("عود المساء")).toBeVisible();

  await page.getByRole("button", { name: "رجوع" }).click();
  await openLog(page);
  // The purchase was pressed twice, lost its reply and was resumed, and still counts as one entry.
  await expect(page.getByRole("button", { name: "شراء نقاط الموسيقى" })).toHaveCount(1);
});
