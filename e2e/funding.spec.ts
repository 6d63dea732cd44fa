/*
 * Tops up the balance through a checkout in an iframe, including a lost reply, a closed app and
 * two phones that share one account. Each test begins with a new account whose payment history has
 * loaded empty. From there, start enters an amount and leads to the checkout or to the message
 * that replaces it.
 */
import { test, type Page } from "@playwright/test";
import { control, expect, openSignIn, signIn, type Account } from "./support";

/**
 * Set before each test and read by startPhone, so a second page started within a test signs in to
 * the same account.
 */
let account: Account;

async function openFunding(page: Page) {
  await page.getByLabel("فتح القائمة").click();
  await page.getByRole("button", { name: "شحن الرصيد" }).click();
}

async function startPhone(page: Page) {
  await openSignIn(page);
  await signIn(page, account);
  await page.getByRole("button", { name: "ليس الآن" }).click();
  await openFunding(page);
  // A history that loads later would show the other phone's payment instead of the form.
  await expect(page.getByText("لا توجد عمليات شحن بعد")).toBeVisible();
}

test.beforeEach(async ({ page }) => {
  account = await control<Account>(page, "account", { region: "north" });
  await startPhone(page);
});

async function start(page: Page, amount: string) {
  await page.getByLabel("مبلغ شحن الرصيد بالريال").fill(amount);
  await page.getByRole("button", { name: "المتابعة إلى الدفع" }).click();
}

test("a paid top-up is in the balance at once", async ({ page }) => {
  await start(page, "١٥٠٠");
  await page.frameLocator("iframe").getByRole("button", { name: "دفع", exact: true }).click();
  await expect(page.getByText("تم شحن رصيدك").first()).toBeVisible();
  // 250,000 and the paid 1,500 make 251,500, which must appear in both places that show the
  // balance.
  await expect(page.getByText("251,500")).toHaveCount(2);

  await page.getByRole("button", { name: "شحن جديد" }).click();
  await expect(page.getByLabel("مبلغ شحن الرصيد بالريال")).toHaveValue("");
});

test("a top-up continues after a lost reply, and after the app was closed during the checkout", async ({
  page,
}) => {
  await start(page, "3000");
  await expect(page.getByRole("alert")).toContainText("احتفظ بمرجع العملية");

  await page.reload();
  await openFunding(page);
  await page.getByRole("button", { name: "متابعة الدفع" }).click();
  const checkout = page.frameLocator("iframe");
  await expect(checkout.getByText("3,000")).toBeVisible();
  const address = await page.locator("iframe").getAttribute("src");
  // The payment's token is in the iframe's address. The page's own address serves as the base in
  // case that one is relative.
  const token = new URL(address ?? "", page.url()).searchParams.get("token");

  await page.reload();
  // Pays outside the page, after the reload has closed the checkout. The app can therefore learn
  // of the payment only by asking when the screen opens again.
  await page.request.post("/sandbox/checkout/pay", { data: JSON.stringify({ token }) });
  await openFunding(page);
  await expect(page.getByText("تم شحن رصيدك")).toHaveCount(2);
  await expect(page.getByText("253,000").first()).toBeVisible();
  await expect(page.getByText("بانتظار تأكيد الدفع")).toHaveCount(0);
});

test("a top-up that the shop's other phone has paid isn't shown as this phone's", async ({
  page,
  browser,
}) => {
  // A new context has its own storage and so acts as a second phone.
  const other = await (await browser.newContext()).newPage();
  await startPhone(other);
  await start(page, "1500");
  const payButton = page.frameLocator("iframe").getByRole("button", { name: "دفع", exact: true });
  // The first phone's payment must exist before the other phone starts, or it would be unclear
  // which one began it.
  await expect(payButton).toBeVisible();
  await start(other, "1500");
  await expect(other.getByText("بدأ على جهاز آخر")).toBeVisible();

  await payButton.click();
  await expect(page.getByText("تم شحن رصيدك").first()).toBeVisible();
  await expect(page.getByText("بدأ على جهاز آخر")).toHaveCount(0);
  await other.getByRole("button", { name: "تحديث الحالة" }).click();
  await expect(other.getByText("تم شحن رصيدك").first()).toBeVisible();
  // Even when paid, the other phone keeps the note about the payment's origin, which names the
  // button for a new top-up.
  await expect(other.getByText("بدأ على جهاز آخر")).toContainText("«شحن جديد»");
});
