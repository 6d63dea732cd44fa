/*
 * Checks both forms of the statement and their dates against one small ledger, built with the real
 * model functions and summarised as in the app.
 */
import { plain } from "../../../lib/testing/plain";
import { addDebtItemToLedger, addPaymentToLedger } from "../model/changes";
import { normalizeDebtLedger } from "../model/ledger";
import { aggregateLedgerCustomers } from "../model/summaries";
import { formatDate } from "./formatDate";
import { buildDebtStatementHtml } from "./statementHtml";
import { buildDebtStatementText } from "./statementText";

/**
 * Half past eight in the evening in Yemen, which is 17:30 UTC. The fixed offset makes the test
 * independent of the machine's time zone.
 */
const timestamp = Date.parse("2026-12-25T20:30+03:00");
/**
 * The signs in the name would break the page if they weren't escaped, while the text statement
 * must keep them as they are.
 */
const sale = { customerName: "سالم <&>", amount: 1500, phone: "771234567", serviceName: "باقة", timestamp };
const owing = addDebtItemToLedger(normalizeDebtLedger({}), sale);
/**
 * Leaves 1,500 − 500.5 = 999.5 to pay. `owing` is used again below as the ledger without payments,
 * so adding one must not alter it.
 */
const paying = addPaymentToLedger(owing, { customerName: sale.customerName, amount: 500.5, timestamp });
const customerOf = (ledger: object) => aggregateLedgerCustomers(ledger)[0]!;

test("the text statement lists the totals, the debts and the payments", () => {
  const statement = buildDebtStatementText(customerOf(paying), { name: "محل النور" });
  expect(plain(statement).split("\n")).toEqual([
    "كشف دين - Sarvo",
    "الوكيل: محل النور",
    "العميل: سالم <&>",
    "أرقام العميل: 771 234 567",
    "إجمالي الدين: 1,500 ر.ي",
    "إجمالي المدفوع: 500.5 ر.ي",
    "المتبقي: 999.5 ر.ي",
    "",
    "عمليات الدين:",
    `1. باقة | 1,500 ر.ي | 771 234 567 | ${plain(formatDate(timestamp))}`,
    "",
    "الدفعات:",
    `1. 500.5 ر.ي | ${plain(formatDate(timestamp, true))} | دفعة`,
    "",
    "تم إنشاء هذا الكشف من تطبيق سارفو للخدمات الرقمية.",
  ]);
  expect(buildDebtStatementText(customerOf(owing), null)).not.toContain("الدفعات");
  // A line that is too long breaks between the parts, never inside a number or date.
  const [payment] = statement.split("\n").filter((line) => line.includes("| دفعة"));
  // Split at ordinary spaces, the line gives six pieces: "1.", the amount with its currency, a
  // bar, the date with its time, a bar and the note. More pieces would mean that an amount or date
  // can be torn apart.
  expect(payment?.split(" ")).toHaveLength(6);
});

test("on the printed page, a name is always text, never markup", () => {
  const page = buildDebtStatementHtml(customerOf(paying), null);
  expect(page).toContain("سالم &lt;&amp;&gt;");
  expect(page.match(/<table>/g)).toHaveLength(2);
  expect(buildDebtStatementHtml(customerOf(owing), null).match(/<table>/g)).toHaveLength(1);
});

test("dates are those of Yemen, and written as there", () => {
  expect(plain(formatDate(timestamp))).toBe("٢٥/١٢/٢٠٢٦");
  // A timestamp given as text is still read as a number, while a word that is no date gives
  // dashes.
  expect(formatDate(String(timestamp), true)).toContain("٨:٣٠");
  expect(formatDate("أمس")).toBe("---");
});
