/*
 * Describes a transfer to another customer's wallet as a `Service`, from the form through the
 * review to the confirming press and its outcome.
 */
import { button, openFromMenu, press } from "../phone";
import type { Service } from "./service";

/** The server has given up this transfer before it arrives. */
const NEVER_EXECUTED = "410";

export const transfer: Service = {
  name: "wallet transfer",
  path: "/api/customer-transfers/execute",
  showsOutcomeLater: true,
  // Customer 12 sends to account 5012, but about one in ten sends to `NEVER_EXECUTED`.
  order: (random, customer) => ({
    recipient: random.chance(0.1) ? NEVER_EXECUTED : String(5000 + customer),
    amount: String(random.whole(2, 40) * 50),
  }),
  hasLastingForm: true,
  open: (page) => openFromMenu(page, "تحويل لعميل"),
  async fill(page, { fields: { recipient = "", amount = "" } }) {
    // The page opens with the form or with a button for a new transfer. Waiting for either comes
    // first, since `isVisible` would answer before the page is ready.
    const startNew = button(page, "تحويل جديد");
    const field = page.getByLabel("رقم حساب المستلم");
    await startNew.or(field).waitFor();
    if (await startNew.isVisible()) await startNew.click();
    await field.fill(recipient);
    await page.getByLabel("مبلغ التحويل بالريال").fill(amount);
    await press(page, "مراجعة التحويل");
  },
  payButton: (page) => button(page, "تأكيد التحويل"),
  outcomes: (page) => [
    [page.getByText("تم التحويل", { exact: true }), "done"],
    [page.getByText(/لم يُنفّذ التحويل/), "refused"],
    [page.getByText(/لم تتأكد النتيجة|تعذّر تأكيد نتيجة/), "open"],
  ],
};
