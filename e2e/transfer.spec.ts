/*
 * Sends 1,500 riyals to a new customer while the replies of the service get lost, and checks that
 * the money moves once. The faults are set just before the confirmation, so that the app can't
 * learn the result and shows the transfer as being checked. The status then gets a good reply, and
 * a reload makes the app pick the transfer up again. At the end, both balances and the log are
 * compared.
 */
import { control, expect, openFromMenu, readAloud, test, type Account } from "./support";

test("a transfer with a lost reply is paid once", async ({ page, account }) => {
  const { phone } = account;
  // The recipient starts with nothing, so the balance at the end is exactly what this test has
  // sent.
  const recipient = await control<Account & { id: number }>(page, "account", { balance: 0 });
  await openFromMenu(page, "تحويل لعميل");
  await page.getByLabel("رقم حساب المستلم").fill(String(recipient.id));
  await page.getByLabel("مبلغ التحويل بالريال").fill("١٥٠٠");
  await page.getByRole("button", { name: "مراجعة التحويل" }).click();
  await expect(readAloud(page, "1,500")).toContainText(String(recipient.id));

  // Both paths have to fail: if the status still answered, the app could settle the transfer at
  // once and would never show it as pending.
  await control(page, "fault", { path: "/api/customer-transfers/execute", kind: "cut", phone });
  await control(page, "fault", { path: "/api/customer-transfers/status", kind: "drop", phone });
  await page.getByRole("button", { name: "تأكيد التحويل" }).click();
  await expect(page.getByRole("alert")).toContainText("تعذر الاتصال بالخدمة");
  await expect(page.getByRole("heading", { name: "التحويل قيد التحقق" })).toBeVisible();

  // The reply names no amount, so the 1,500 shown after the reload can't come from it.
  const reply = { success: true, state: "completed" };
  await control(page, "fault", { path: "/api/customer-transfers/status", kind: "reply", reply, phone });
  await page.reload();
  await openFromMenu(page, "تحويل لعميل");
  await expect(readAloud(page, "تم التحويل")).toContainText(/1,500.*ريال.*\S/);
  // 250,000 at the start less 1,500. A second payment would leave 247,000 here and give the
  // recipient 3,000.
  await expect(page.getByText("248,500").last()).toBeVisible();
  expect(await control(page, "settle", { phone: recipient.phone })).toMatchObject({ balance: 1500 });

  await page.getByRole("button", { name: "سجل العمليات" }).click();
  await expect(page.getByRole("button", { name: "تحويل رصيد" })).toHaveCount(1);
});
