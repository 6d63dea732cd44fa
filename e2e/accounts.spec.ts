/*
 * Drives the account screens end to end: registration, refused and successful sign-ins, a new
 * display name and password, the approval of another device and the recovery of a forgotten
 * password. Tests declared with guestTest get a plain page and open the app or its sign-in
 * themselves, while those declared with test also receive an account and start directly at the
 * tabs. Calls of control act from outside the page between two of its steps, for example as the
 * administrator who approves a request, so their place in the sequence matters.
 */
import { test as guestTest } from "@playwright/test";
import { control, expect, openFromMenu, openSignIn, openTab, signIn, test, type Account } from "./support";

guestTest("a new agent registers, is approved and stays signed in after a reload", async ({ page }) => {
  // 71 and the last seven digits of the clock in ms make a nine-digit number, so that repeated
  // runs register different phones: 1700001234567 gives 711234567. The digits repeat after 10,000
  // seconds.
  const phone = `71${String(Date.now()).slice(-7)}`;
  await page.setViewportSize({ width: 360, height: 592 });
  await page.goto("/");
  const name = page.getByPlaceholder("الاسم الرباعي بالعربية");
  // Only three names, while the form asks for four, so the first attempt must be refused.
  await name.fill("صالح سعيد عوض");
  await page.getByPlaceholder("الاسم الظاهر").fill("مركز الساحل");
  await page.getByPlaceholder("رقم الهاتف").fill(phone);
  // Without exact, this would also match the confirmation field, whose placeholder contains the
  // same words, and Playwright refuses to fill an ambiguous match.
  await page.getByPlaceholder("كلمة المرور", { exact: true }).fill("sahel2027");
  await page.getByPlaceholder("تأكيد كلمة المرور").fill("sahel2027");
  await page.getByRole("button", { name: "إنشاء الحساب" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("أدخل الاسم الرباعي");
  await page.getByRole("button", { name: "حسنًا" }).click();
  // The button was pressed further down a form that is higher than this small screen. A ratio of 1
  // demands that the whole faulty field is back in view.
  await expect(name).toBeInViewport({ ratio: 1 });

  // The fourth name passes, so the refusal now has to be about the next gap, the region.
  await name.fill("صالح سعيد عوض بامخرمة");
  await page.getByRole("button", { name: "إنشاء الحساب" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("حدد منطقة الحساب.");
  await page.getByRole("button", { name: "حسنًا" }).click();

  await page.getByRole("button", { name: "المنطقة المالية" }).click();
  await page.getByRole("radio", { name: "الجنوب" }).click();
  await page.getByRole("button", { name: "إنشاء الحساب" }).click();
  await expect(page.getByText("طلب تسجيل الحساب")).toBeVisible();

  // The waiting request must outlive the page's memory. The approval comes only after this was
  // seen, and the page learns of it through the check button.
  await page.reload();
  await expect(page.getByText("بانتظار الإدارة")).toBeVisible();
  await control(page, "decide", { phone, decision: "approved" });
  await page.getByRole("button", { name: "فحص حالة التفعيل الآن" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("تمت الموافقة");
  await page.getByRole("button", { name: "حسنًا" }).click();

  // The approval leads to the sign-in with the registered phone already filled in.
  await expect(page.getByPlaceholder("رقم الهاتف")).toHaveValue(phone);
  await signIn(page, { phone, password: "sahel2027" });
  await page.getByRole("button", { name: "ليس الآن" }).click();
  await page.reload();
  await openTab(page, "الحساب");
  // The name can be in the page several times, also in hidden parts, so take the first visible
  // one.
  await expect(page.getByText("مركز الساحل").filter({ visible: true }).first()).toBeVisible();
});

guestTest("a refused sign-in keeps what was typed and says why", async ({ page }) => {
  const { phone, password } = await control<{ phone: string; password: string }>(page, "account");
  await openSignIn(page);
  await signIn(page, { phone, password: "wrong1234" });
  await expect(page.getByRole("alertdialog")).toContainText("كلمة المرور غير صحيحة");
  await page.getByRole("button", { name: "حسنًا" }).click();
  // A refusal must not clear the field, so that a typing error can be corrected.
  await expect(page.getByPlaceholder("كلمة المرور")).toHaveValue("wrong1234");

  // The password is right this time, so only the fault on the sign-in's path can make it fail. The
  // message must then blame the connection and not the password.
  await control(page, "fault", { path: "/api/auth/login", kind: "html", phone });
  await signIn(page, { phone, password });
  await expect(page.getByRole("alertdialog")).toContainText("تعذر الاتصال بالخدمة");
});

test("a new display name shows at once, and a new password ends the sign-in", async ({ page, account }) => {
  await openTab(page, "الحساب");
  await page.getByRole("button", { name: "تعديل", exact: true }).click();
  await page.getByLabel("تعديل الاسم الظاهر").fill("مكتب النور");
  // The expiry comes after the form was filled, so it is the save that must cope with it. Nothing
  // here signs in again, yet the new name has to appear.
  await control(page, "expire", { phone: account.phone });
  await page.getByRole("button", { name: "حفظ", exact: true }).click();
  await expect(page.getByText("مكتب النور").filter({ visible: true }).first()).toBeVisible();

  await openTab(page, "الإعدادات");
  await page.getByRole("button", { name: "تغيير كلمة المرور" }).click();
  await page.getByLabel("كلمة المرور الحالية", { exact: true }).fill(account.password);
  await page.getByLabel("كلمة المرور الجديدة", { exact: true }).fill("jadeeda77");
  await page.getByLabel("تأكيد كلمة المرور", { exact: true }).fill("jadeeda77");
  await control(page, "expire", { phone: account.phone });
  await page.getByRole("button", { name: "حفظ كلمة المرور" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("تم تغيير كلمة المرور");
  await page.getByRole("button", { name: "متابعة" }).click();

  // This needs the sign-in form on the screen, which shows that the change has ended the session,
  // and it succeeds only with the new password.
  await signIn(page, { phone: account.phone, password: "jadeeda77" });
  await expect(page.getByRole("tab", { name: "الحساب" })).toBeVisible();
});

test("another phone is approved from the devices list, which the next account doesn't see", async ({
  page,
  account,
}) => {
  await control(page, "device", { phone: account.phone, name: "Galaxy A15" });
  await openTab(page, "الحساب");
  await openTab(page, "الأجهزة");
  // Without exact, this name would also match the button that revokes an approval, as its text
  // contains the same word.
  await page.getByRole("button", { name: "اعتماد", exact: true }).click();
  await expect(page.getByRole("alertdialog")).toContainText("تم اعتماد الجهاز");
  await page.getByRole("button", { name: "حسنًا" }).click();
  await expect(page.getByRole("button", { name: "تسجيل خروج وإلغاء الاعتماد" })).toBeVisible();

  await openFromMenu(page, "خروج");
  // The second account signs in without a reload, so a device list left in memory from the first
  // account would still show up.
  await signIn(page, await control<Account>(page, "account"));
  await page.getByRole("button", { name: "ليس الآن" }).click();
  await openTab(page, "الحساب");
  await openTab(page, "الأجهزة");
  // Wait for the new list first. Before it has loaded, a count of zero would prove nothing.
  await expect(page.getByText("هذا الجهاز").first()).toBeVisible();
  await expect(page.getByText("Galaxy A15")).toHaveCount(0);
});

guestTest("a new phone and a forgotten password both wait for the administrator", async ({ page }) => {
  const { phone, password } = await control<{ phone: string; password: string }>(page, "account", {
    devicesWait: true,
  });
  // Used twice: first for the device's request, then for the new password's.
  const approve = () => control(page, "decide", { phone, decision: "approved" });

  await openSignIn(page);
  await signIn(page, { phone, password });
  await expect(page.getByText("طلب اعتماد الجهاز")).toBeVisible();
  await expect(page.getByText("هاتفك الأول")).toBeVisible();
  await approve();
  await page.getByRole("button", { name: "فحص حالة التفعيل الآن" }).click();
  await expect(page.getByRole("alertdialog")).toContainText("تمت الموافقة");
  await page.getByRole("button", { name: "حسنًا" }).click();

  await page.getByRole("button", { name: "نسيت كلمة المرور؟" }).click();
  await expect(page.getByText("8 أحرف على الأقل")).toBeVisible();
  // The spaces belong to the password. The sign-in below types them too, so it would fail if just
  // one of the two forms trimmed them.
  await page.getByPlaceholder("كلمة المرور الجديدة").fill(" jadeeda77 ");
  await page.getByPlaceholder("تأكيد كلمة المرور").fill(" jadeeda77 ");
  await page.getByRole("button", { name: "تغيير كلمة المرور" }).click();
  await expect(page.getByText("طلب استعادة كلمة المرور", { exact: true })).toBeVisible();
  // The hint about the first phone belongs to the device's request and must not remain on this
  // one.
  await expect(page.getByText("هاتفك الأول")).toBeHidden();
  await approve();

  // After the approval, the sign-in needs no other check, and the request isn't offered again after a sign-out.
  await page.getByRole("button", { name: "العودة لتسجيل الدخول" }).click();
  await signIn(page, { phone, password: " jadeeda77 " });
  await page.getByRole("button", { name: "ليس الآن" }).click();
  await page.getByLabel("فتح القائمة").filter({ visible: true }).click();
  await page.getByRole("button", { name: "خروج" }).click();
  // Once the sign-in form is visible, the missing button below is a real result and not just a
  // page that is still changing.
  await expect(page.getByPlaceholder("كلمة المرور")).toBeVisible();
  await expect(page.getByRole("button", { name: "متابعة الطلب السابق" })).toBeHidden();
});
