/*
 * Writes a customer's statement as lines of plain text: the heading, the totals, the debts and, if
 * there are any, the payments. Each debt or payment becomes one line with its parts joined by " |
 * ". Phones and dates go through `unbroken`, so that a long line wraps between the parts and not
 * inside them. The direction is marked last, on the whole joined text.
 */
import { unbroken } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import { text } from "../../../lib/text";
import { markDirection } from "../../../platform/textDirection";
import type { UserInfo } from "../../../services/account/userInfo";
import { formatPhone } from "../model/customers";
import type { DebtorSummary } from "../model/summaries";
import { formatDate } from "./formatDate";

const phoneText = (phone: string) => unbroken(formatPhone(phone));
/**
 * An omitted `value` reaches `formatDate` as `undefined` and so becomes the present time.
 */
const dateText = (value?: number, withTime = false) => unbroken(formatDate(value, withTime));

/** What a customer owes, to be sent as a message. */
export function buildDebtStatementText(customer: DebtorSummary, agent: UserInfo | null): string {
  const { name, phones, totalDebt, totalPaid, balance, excess, debtItems, payments } = customer;
  const debtLines = debtItems.map(({ serviceName, amount, phone, timestamp }, index) =>
    [
      `${index + 1}. ${serviceName || "دين"}`,
      rialsText(amount, 2),
      phoneText(phone),
      dateText(timestamp),
    ].join(" | "),
  );
  const paymentLines = payments.map(({ amount, timestamp, note }, index) =>
    [`${index + 1}. ${rialsText(amount, 2)}`, dateText(timestamp, true), note || "دفعة"].join(" | "),
  );
  // Empty strings become blank lines between the sections. The one before the payments belongs to
  // their condition, so a statement without payments doesn't end with a double gap.
  const lines = [
    "كشف دين - Sarvo",
    `الوكيل: ${text(agent?.name) || "---"}`,
    `العميل: ${name}`,
    `أرقام العميل: ${phones.map(phoneText).join("، ") || "---"}`,
    `إجمالي الدين: ${rialsText(totalDebt, 2)}`,
    `إجمالي المدفوع: ${rialsText(totalPaid, 2)}`,
    `المتبقي: ${rialsText(balance, 2)}`,
    ...(excess > 0 ? [`المدفوع زيادة: ${rialsText(excess, 2)}`] : []),
    "",
    "عمليات الدين:",
    ...debtLines,
    ...(paymentLines.length ? ["", "الدفعات:", ...paymentLines] : []),
    "",
    "تم إنشاء هذا الكشف من تطبيق سارفو للخدمات الرقمية.",
  ];
  return markDirection(lines.join("\n"), "rtl");
}
