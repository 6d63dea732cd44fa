/*
 * Describes three ways to sell phone credit as `Service` objects: a recharge and a package, which
 * share a confirmation sheet, and a quick sale in a dialog of its own. The first two spread
 * `sheet` for their common parts and add their own form. `lineDigits` brings a phone number into
 * one plain form, so that orders for the same line can be recognised however the number was typed.
 * `rewrite` relies on it too.
 */
import type { Page } from "@playwright/test";
import { button, openTab, press } from "../phone";
import type { Random } from "../random";
import type { Sale, Service, Verdict } from "./service";

/** Some of the endings that the sandbox treats in a special way: pending, a new price, cut, refused and "again?". */
const ENDINGS = ["02", "05", "08", "09", "88"];
/**
 * The position of each digit is its value, so the string serves both directions: index 7 gives
 * "٧", and `indexOf` of "٧" gives 7.
 */
const ARABIC_DIGITS = "٠١٢٣٤٥٦٧٨٩";
const RECHARGE = "/api/telecom/recharge";

/**
 * Makes nine digits: 77, the customer in five places and an ending of two. Customer 42 with ending
 * 05 gets 770004205. The ordinary endings start at 12 and go no higher than 19, so they never meet
 * one of `ENDINGS` by chance. A customer number above 99999 would make the line longer.
 */
function lineOf(random: Random, customer: number): string {
  const ending = random.chance(0.25) ? random.pick(ENDINGS) : String(random.whole(12, 19));
  return `77${String(customer).padStart(5, "0")}${ending}`;
}

/**
 * Amounts are multiples of 50, from 100 to at most 2000. An empty route means that the switch for
 * the north stays off.
 */
const recharge = (random: Random, customer: number) => ({
  phone: lineOf(random, customer),
  amount: String(random.whole(2, 40) * 50),
  route: random.chance(0.2) ? "north" : "",
});

/** As copied from a chat, for another amount. */
const rewrite = (fields: Record<string, string>) => ({
  ...fields,
  phone: `+967 ${lineDigits(fields).replace(/\d/g, (digit) => ARABIC_DIGITS[Number(digit)]!)}`,
  ...(fields.amount && { amount: String(Number(fields.amount) + 50) }),
});

/**
 * Turns "+967 ٧٧٠٠٠٤٢٠٥" into "770004205": first the Arabic digits become Latin ones, then the
 * country code and all other characters go. The order matters, as `\D` would remove Arabic digits.
 * The code is cut only with its plus sign and at the very start.
 */
const lineDigits = ({ phone = "" }: Record<string, string>) =>
  phone.replace(/[٠-٩]/g, (digit) => String(ARABIC_DIGITS.indexOf(digit))).replace(/^\+967|\D/g, "");

/**
 * The last two entries look at the same element. The one with the exact text must come first, or
 * the general one would call each pending order "open".
 */
const sheetOutcomes: Service["outcomes"] = (page) => {
  const pending = page.getByTestId("order-pending");
  return [
    [page.getByTestId("order-success"), "done"],
    [page.getByTestId("order-failed"), "refused"],
    [pending.getByText("العملية قيد التحقق", { exact: true }), "pending"],
    [pending, "open"],
  ] satisfies [unknown, Verdict][];
};

/** The sheet stays open if its order may not have been carried out. */
async function leaveSheet(page: Page) {
  // `isVisible` doesn't wait, so nothing is lost when no sheet is left from the customer before.
  const cancel = page.getByRole("dialog", { name: "تأكيد العملية" }).getByRole("button", { name: "إلغاء" });
  if (await cancel.isVisible()) await cancel.click();
}

/**
 * Without a debtor the sale is paid at once and the switch isn't touched.
 */
async function fillSheet(page: Page, { debtor }: Sale) {
  if (!debtor) return;
  await page.getByRole("switch", { name: "تسجيل آجل" }).click();
  await page.getByPlaceholder("اسم العميل").fill(debtor);
}

/**
 * With the phone number as the subject, an open order also asks about a later one for the same
 * line with another amount.
 */
const sheet = {
  subject: lineDigits,
  canOweDebts: true,
  hasLastingForm: true,
  payButton: (page: Page) => button(page, "تنفيذ"),
  outcomes: sheetOutcomes,
  alerts: { "تم تحديث المبلغ": "unsent" },
} as const;

export const rechargeSheet: Service = {
  ...sheet,
  name: "recharge",
  path: RECHARGE,
  order: recharge,
  rewrite,
  async open(page) {
    await openTab(page, "الشحن");
    await openTab(page, "السداد");
  },
  async fill(page, sale) {
    const { phone = "", amount = "", route } = sale.fields;
    await leaveSheet(page);
    await page.getByLabel(/^رقم الهاتف/).fill(phone);
    await page.getByLabel("مبلغ السداد").fill(amount);
    const north = page.getByRole("switch", { name: "عبر الشمال" });
    // The form stays between customers, and so may the position of this switch. It is pressed only
    // if it differs from what this sale wants, which also turns it off for an empty route.
    if ((await north.isChecked()) !== (route === "north")) await north.click();
    await press(page, "متابعة");
    await fillSheet(page, sale);
  },
};

export const packageSheet: Service = {
  ...sheet,
  name: "package",
  path: "/api/telecom/package",
  // `place` says which renewal button to press, counted from 0.
  order: (random, customer) => ({
    phone: lineOf(random, customer),
    place: String(random.whole(0, 1)),
    paidBy: random.chance(0.15) ? "line" : "",
  }),
  // The shared `rewrite` changes only the phone here, as a package has no amount. The place is
  // taken out first and then swapped: "0" becomes "1", anything else "0".
  rewrite: ({ place, ...fields }) => ({ ...rewrite(fields), place: place === "0" ? "1" : "0" }),
  async open(page) {
    await openTab(page, "الشحن");
    await openTab(page, "الباقات");
  },
  async fill(page, sale) {
    const { phone = "", place, paidBy } = sale.fields;
    await leaveSheet(page);
    await page.getByLabel(/^رقم الهاتف/).fill(phone);
    await page
      .getByRole("button", { name: /^تجديد/ })
      .nth(Number(place))
      .click();
    // A package paid from the line's own balance never reaches `fillSheet`, so no debtor is
    // entered for it.
    if (paidBy === "line") await page.getByRole("switch", { name: "من رصيد الشريحة" }).click();
    else await fillSheet(page, sale);
  },
};

export const quickSale: Service = {
  name: "quick sale",
  path: RECHARGE,
  // The route is emptied because the quick dialog is filled in with a phone and an amount only.
  order: (random, customer) => ({ ...recharge(random, customer), route: "" }),
  rewrite,
  subject: lineDigits,
  hasLastingForm: true,
  open: (page) => press(page, "سريع"),
  // There is no price to ask for in between: after these two fields, `payButton` is the next
  // press.
  async fill(page, { fields: { phone = "", amount = "" } }) {
    const quick = page.getByRole("dialog", { name: "السداد السريع" });
    await quick.getByLabel(/^رقم الهاتف/).fill(phone);
    await quick.getByLabel("المبلغ", { exact: true }).fill(amount);
  },
  payButton: (page) =>
    page.getByRole("dialog", { name: "السداد السريع" }).getByRole("button", { name: /^تنفيذ/ }),
  // Error and pending each appear twice, the entry with a certain text before the general one. In
  // the other order, a changed price would count as "refused".
  outcomes: (page) => [
    [page.getByTestId("quick-success"), "done"],
    [page.getByTestId("quick-error").getByText(/راجع المبلغ ثم نفذ/), "unsent"],
    [page.getByTestId("quick-error"), "refused"],
    [page.getByTestId("quick-pending").getByText(/سجل العمليات/), "open"],
    [page.getByTestId("quick-pending"), "pending"],
  ],
};
