/*
 * Builds the printable HTML page of a finance report: a header with the user and period, the
 * chosen filters, four totals and a table with one line per operation. `buildReportHtml` fills the
 * template with finished pieces, taking the totals from `metric` and the table lines from
 * `reportRow`. The styles are written into the page itself, so the result is one string that can
 * be handed on for printing. Nothing here asks the server: the caller brings the rows, the totals
 * and the filter labels.
 */
import { formatServerTime } from "../../../lib/dates";
import { escapeHtml, NUMBER_STYLE, numberSpan } from "../../../lib/html";
import { rialsText } from "../../../lib/money";
import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import type { UserInfo } from "../../../services/account/userInfo";
import { publicOperationReference } from "../../../services/operations/references";
import {
  CATEGORY_FILTERS,
  KIND_FILTERS,
  labelFor,
  normalizeReportCategory,
  STATUS_FILTERS,
} from "../filters";
import { formatMoney, signedAmount } from "../formats";
import type { FinanceReport, FinanceReportRow } from "./financeReport";

export interface AgentMovementsReport extends Pick<FinanceReport, "items" | "summary" | "range"> {
  /** The labels of the chosen filters. */
  filters: { category: string; kind: string; status: string; search: string };
  userInfo: UserInfo | null;
}

/**
 * The headings pair with the cells of `reportRow` by position alone. A column that is added or
 * moved must change in both places, and in the `td:nth-child` rule of `STYLE`, which lets the
 * description (3) and the target (9) wrap.
 */
const COLUMNS = [
  "#",
  "التاريخ",
  "الوصف",
  "التصنيف",
  "التأثير",
  "الحالة",
  "المبلغ",
  "الرصيد بعد",
  "الهدف",
  "مرجع العملية",
];

export function buildReportHtml({ items, summary, range, filters, userInfo }: AgentMovementsReport): string {
  // The summary counts all pages, so it goes before the number of rows at hand. Without a count,
  // or with 0, the rows are counted: 120 rows and no count give 120.
  const count = toNumber(summary.count) || items.length;
  // The search is typed by the user, so it is escaped before it enters the markup. An empty search
  // leaves out its separator and caption too.
  const searched = filters.search ? ` | بحث: <b>${escapeHtml(filters.search)}</b>` : "";
  return `<!doctype html>
<html lang="ar" dir="rtl">
<head>
<meta charset="utf-8">
<title>تقرير حركات الوكيل</title>
<style>${STYLE}</style>
</head>
<body>
<main>
<header>
  <h1>تقرير حركات الوكيل</h1>
  <p>${escapeHtml(text(userInfo?.name) || "Sarvo")} - ${numberSpan(userInfo?.phone)} - من ${numberSpan(range.from)} إلى ${numberSpan(range.to)}</p>
</header>
<p class="filters">التصنيف: <b>${escapeHtml(filters.category)}</b> | التأثير: <b>${escapeHtml(filters.kind)}</b> | الحالة: <b>${escapeHtml(filters.status)}</b>${searched}</p>
<section class="metrics">
${metric("عدد الحركات", numberSpan(count))}
${metric("إجمالي الخصم", rialsText(summary.total_debit, 3))}
${metric("إجمالي الإضافة", rialsText(summary.total_credit, 3))}
${metric("إجمالي الاسترجاع", rialsText(summary.total_refund, 3))}
</section>
<table>
<thead><tr>${COLUMNS.map((name) => `<th>${name}</th>`).join("")}</tr></thead>
<tbody>
${items.map(reportRow).join("\n")}
</tbody>
</table>
<footer>تم إنشاء التقرير من تطبيق Sarvo حسب الفترة والفلاتر المحددة.</footer>
</main>
</body>
</html>`;
}

/**
 * Both arguments enter the markup as they are, so the caller must pass finished HTML.
 */
function metric(caption: string, value: string): string {
  return `<div class="metric"><span>${caption}</span><b>${value}</b></div>`;
}

/**
 * `index` counts from 0 and the first column from 1. A row without a kind or status is looked up
 * under the key "all".
 */
function reportRow(row: FinanceReportRow, index: number): string {
  const cells = [
    numberSpan(index + 1),
    numberSpan(formatServerTime(row.ts)),
    escapeHtml(row.title),
    escapeHtml(labelFor(CATEGORY_FILTERS, normalizeReportCategory(row.category))),
    escapeHtml(labelFor(KIND_FILTERS, text(row.kind) || "all")),
    escapeHtml(labelFor(STATUS_FILTERS, text(row.status) || "all")),
    numberSpan(signedAmount(row)),
    numberSpan(formatMoney(row.balance_after)),
    numberSpan(row.target),
    numberSpan(publicOperationReference(row)),
  ];
  return `<tr>${cells.map((cell) => `<td>${cell}</td>`).join("")}</tr>`;
}

/**
 * The page is laid out for landscape A4, as the export asks for. `table-header-group` repeats the
 * headings on each printed page, `break-inside: avoid` keeps a row from being split between two
 * pages, and `print-color-adjust: exact` keeps the coloured backgrounds in print.
 */
const STYLE = `
@page { size: A4 landscape; margin: 12mm; }
* { box-sizing: border-box; }
body {
  margin: 0; direction: rtl; color: #0e1422; font: 12px/1.5 system-ui, "Noto Sans Arabic", sans-serif;
  -webkit-print-color-adjust: exact; print-color-adjust: exact;
}
${NUMBER_STYLE}
main { max-width: 1120px; margin: 0 auto; }
header { padding: 16px 20px; border-radius: 14px; background: #5848e5; color: #fff; }
header h1 { margin: 0; font-size: 22px; }
header p { margin: 4px 0 0; }
.filters { margin: 12px 0; }
.metrics { display: grid; grid-template-columns: repeat(4, 1fr); gap: 10px; margin-bottom: 14px; }
.metric { padding: 10px 14px; border: 1px solid #d5dae6; border-radius: 12px; }
.metric > span { color: #59647a; }
.metric > b { display: block; font-size: 16px; }
table { width: 100%; border-collapse: collapse; }
thead { display: table-header-group; }
tr { break-inside: avoid; }
th { padding: 7px 6px; background: #e8ebf3; text-align: right; white-space: nowrap; }
td { padding: 6px; border-bottom: 1px solid #e3e7f0; text-align: right; vertical-align: top; white-space: nowrap; }
td:nth-child(3), td:nth-child(9) { white-space: normal; overflow-wrap: anywhere; }
footer { margin-top: 14px; color: #59647a; text-align: center; }
`;
