/*
 * Turns one customer's debt summary into a complete right-to-left HTML page with its styles
 * inside. The rows are first built as arrays of finished HTML cells; `table`, `total` and `detail`
 * then wrap what they get without escaping it. Names, notes and other written text must therefore
 * pass through `escapeHtml` or `words` before they reach these helpers. Nothing is stored or
 * changed, and apart from its arguments the page depends only on the clock, which gives the issue
 * date.
 */
import { escapeHtml, NUMBER_STYLE, numberSpan } from "../../../lib/html";
import { rialsText } from "../../../lib/money";
import { text } from "../../../lib/text";
import type { UserInfo } from "../../../services/account/userInfo";
import { formatPhone } from "../model/customers";
import type { DebtorSummary } from "../model/summaries";
import { formatDate } from "./formatDate";

/** A cell whose text may wrap. The other cells stay on one line. */
const words = (written: string) => `<div class="words">${escapeHtml(written)}</div>`;

/** What a customer owes, as a page to print. */
export function buildDebtStatementHtml(customer: DebtorSummary, agent: UserInfo | null): string {
  const { name, phones, totalDebt, totalPaid, balance, excess, debtItems, payments } = customer;
  // An empty service name falls through to the package name and then to "دين", because `||` skips
  // empty text too. The order of the cells must match the titles given to `table` below: service,
  // number, amount, date.
  const debtRows = debtItems.map(({ serviceName, pkgName, phone, amount, timestamp }) => [
    words(serviceName || pkgName || "دين"),
    numberSpan(formatPhone(phone)),
    rialsText(amount, 2),
    escapeHtml(formatDate(timestamp)),
  ]);
  // Payments show the time as well as the day, and their cells follow the titles of the second
  // table: amount, date, note.
  const paymentRows = payments.map(({ amount, timestamp, note }) => [
    rialsText(amount, 2),
    escapeHtml(formatDate(timestamp, true)),
    words(note || "دفعة"),
  ]);
  // The third total depends on `excess`: at 200 the box shows the overpaid 200 in the colour of
  // payments, at 0 it shows the balance in the colour of debts, so the two never stand together.
  // The payments table disappears with its heading when there are no payments, while the debts
  // table stays, if need be with only its head. Passing `undefined` to `formatDate` selects its
  // default, the present time.
  return `<!doctype html>
<html lang="ar" dir="rtl">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>كشف دين</title>
<style>${STYLE}</style>
</head>
<body>
<main>
<header>
  <div class="badge">SV</div>
  <h1>كشف دين</h1>
  <p>Sarvo Services</p>
</header>
<section class="totals">
${total("إجمالي الدين", rialsText(totalDebt, 2))}
${total("إجمالي المدفوع", rialsText(totalPaid, 2), "paid")}
${excess > 0 ? total("المدفوع زيادة", rialsText(excess, 2), "paid") : total("المتبقي", rialsText(balance, 2), "owed")}
</section>
${detail("الوكيل", escapeHtml(text(agent?.name) || "---"))}
${detail("العميل", escapeHtml(name))}
${detail("أرقام العميل", phones.map((phone) => numberSpan(formatPhone(phone))).join("، ") || "---")}
${detail("تاريخ الإصدار", escapeHtml(formatDate(undefined, true)))}
<h2>عمليات الدين</h2>
${table(["الخدمة", "الرقم", "المبلغ", "التاريخ"], debtRows)}
${paymentRows.length ? `<h2>الدفعات</h2>\n${table(["المبلغ", "التاريخ", "البيان"], paymentRows)}` : ""}
<footer>هذا الكشف مخصص للعميل ولا يتضمن تكلفة الخدمة أو أرباح التاجر.</footer>
</main>
</body>
</html>`;
}

/**
 * `kind` is a class name from `STYLE`: "paid" or "owed" colours the amount, and the empty default
 * leaves it in the page's own colour.
 */
const total = (label: string, amount: string, kind = "") =>
  `<div class="total ${kind}"><span>${label}</span><b>${amount}</b></div>`;

/**
 * `value` is inserted as HTML because the phone numbers arrive as spans, so a caller with ordinary
 * text has to escape it first.
 */
const detail = (label: string, value: string) =>
  `<div class="detail"><span>${label}</span><b>${value}</b></div>`;

/** Rows are numbered; every cell is HTML. */
function table(columns: string[], rows: string[][]): string {
  // The "#" column is added here and in the rows below, so callers leave it out of both. A row
  // needs one cell for each title, or its values end up under the wrong ones.
  const head = ["#", ...columns].map((name) => `<th>${name}</th>`).join("");
  const body = rows.map((cells, index) => {
    // Index 0 is numbered 1, and each table starts again from 1.
    const numbered = [String(index + 1), ...cells].map((cell) => `<td>${cell}</td>`);
    return `<tr>${numbered.join("")}</tr>`;
  });
  return `<table><thead><tr>${head}</tr></thead><tbody>${body.join("\n")}</tbody></table>`;
}

/**
 * May stand below the functions that use it, as it is read only when a page is built, after the
 * module has loaded. `table-header-group` lets the titles repeat on each printed page,
 * `break-inside: avoid` keeps a row from being split between two pages, and `.words` lifts the
 * `nowrap` that its cell would otherwise pass on.
 */
const STYLE = `
* { box-sizing: border-box; }
body {
  margin: 0; padding: 24px; direction: rtl; background: #f1f3f8; color: #0e1422;
  font: 14px/1.6 system-ui, "Noto Sans Arabic", sans-serif;
  -webkit-print-color-adjust: exact; print-color-adjust: exact;
}
${NUMBER_STYLE}
main { max-width: 760px; margin: 0 auto; padding: 24px; border-radius: 20px; background: #fff; }
header { padding-bottom: 16px; border-bottom: 1px solid #e3e7f0; text-align: center; }
header h1 { margin: 8px 0 0; font-size: 24px; }
header p { margin: 0; color: #59647a; }
.badge { width: 52px; height: 52px; margin: 0 auto; border-radius: 14px; background: #2563eb; color: #fff; font-size: 20px; font-weight: 900; line-height: 52px; }
.totals { display: flex; flex-wrap: wrap; gap: 10px; margin: 16px 0; }
.total { flex: 1 0 150px; padding: 10px 12px; border: 1px solid #e3e7f0; border-radius: 12px; }
.total > span { color: #59647a; font-size: 12px; }
.total b { display: block; font-size: 17px; }
.paid b { color: #066c4d; }
.owed b { color: #b73249; }
.detail { display: flex; justify-content: space-between; gap: 16px; padding: 8px 0; border-bottom: 1px solid #eef1f7; }
.detail > span { color: #59647a; white-space: nowrap; }
.detail b { text-align: left; overflow-wrap: anywhere; }
h2 { margin: 20px 0 8px; font-size: 16px; }
table { width: 100%; border-collapse: collapse; font-size: 12px; }
thead { display: table-header-group; }
tr { break-inside: avoid; }
th, td { padding: 7px 8px; border: 1px solid #e3e7f0; text-align: right; white-space: nowrap; }
th { background: #eef1f7; }
.num { white-space: nowrap; }
.words { white-space: normal; overflow-wrap: anywhere; }
footer { margin-top: 20px; padding: 12px; border-radius: 12px; background: #eef1f7; color: #59647a; text-align: center; }
`;
