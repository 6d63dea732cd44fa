import { unbroken } from "../../../lib/display";
import { formatMoney } from "../../../lib/money";
import { text } from "../../../lib/text";
import { markDirection } from "../../../platform/textDirection";
import type { UserInfo } from "../../../services/account/userInfo";
import { formatPhone } from "../model/customers";
import type { DebtorSummary } from "../model/summaries";
import { formatDate } from "./formatDate";

const rials = (amount: number) => unbroken(`${formatMoney(amount)} ر.ي`);
const phoneText = (phone: string) => unbroken(formatPhone(phone));
const dateText = (value?: number, withTime = false) => unbroken(formatDate(value, withTime));

/** What a customer owes, to be sent as a message. */
export function buildDebtStatementText(customer: DebtorSummary, agent: UserInfo | null): string {
  const { name, phones, totalDebt, totalPaid, balance, debtItems, payments } = customer;
  const debtLines = debtItems.map(({ serviceName, amount, phone, timestamp }, index) =>
    [`${index + 1}. ${serviceName || "دين"}`, rials(amount), phoneText(phone), dateText(timestamp)].join(
      " | ",
    ),
  );
  const paymentLines = payments.map(({ amount, timestamp, note }, index) =>
    [`${index + 1}. ${rials(amount)}`, dateText(timestamp, true), note || "دفعة"].join(" | "),
  );
  const lines = [
    "كشف دين - Sarvo",
    `الوكيل: ${text(agent?.name) || "---"}`,
    `العميل: ${name}`,
    `أرقام العميل: ${phones.map(phoneText).join("، ") || "---"}`,
    `إجمالي الدين: ${rials(totalDebt)}`,
    `إجمالي المدفوع: ${rials(totalPaid)}`,
    `المتبقي: ${rials(balance)}`,
    "",
    "عمليات الدين:",
    ...debtLines,
    ...(paymentLines.length ? ["", "الدفعات:", ...paymentLines] : []),
    "",
    "تم إنشاء هذا الكشف من تطبيق سارفو للخدمات الرقمية.",
  ];
  return markDirection(lines.join("\n"), "rtl");
}
