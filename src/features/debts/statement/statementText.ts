import { formatMoney } from "../../../lib/money";
import { text } from "../../../lib/text";
import type { UserInfo } from "../../../services/account/userInfo";
import { formatPhone } from "../model/customers";
import type { DebtorSummary } from "../model/summaries";
import { formatDate } from "./formatDate";

const rials = (amount: number) => `${formatMoney(amount)} ر.ي`;

/** What a customer owes, to be sent as a message. */
export function buildDebtStatementText(customer: DebtorSummary, agent: UserInfo | null): string {
  const { name, phones, totalDebt, totalPaid, balance, debtItems, payments } = customer;
  const debtLines = debtItems.map(({ serviceName, amount, phone, timestamp }, index) =>
    [`${index + 1}. ${serviceName || "دين"}`, rials(amount), formatPhone(phone), formatDate(timestamp)].join(
      " | ",
    ),
  );
  const paymentLines = payments.map(({ amount, timestamp, note }, index) =>
    [`${index + 1}. ${rials(amount)}`, formatDate(timestamp, true), note || "دفعة"].join(" | "),
  );
  return [
    "كشف دين - Sarvo",
    `الوكيل: ${text(agent?.name) || "---"}`,
    `العميل: ${name}`,
    `أرقام العميل: ${phones.map(formatPhone).join("، ") || "---"}`,
    `إجمالي الدين: ${rials(totalDebt)}`,
    `إجمالي المدفوع: ${rials(totalPaid)}`,
    `المتبقي: ${rials(balance)}`,
    "",
    "عمليات الدين:",
    ...debtLines,
    ...(paymentLines.length ? ["", "الدفعات:", ...paymentLines] : []),
    "",
    "تم إنشاء هذا الكشف من تطبيق سارفو للخدمات الرقمية.",
  ].join("\n");
}
