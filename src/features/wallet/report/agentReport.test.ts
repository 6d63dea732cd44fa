/*
 * Checks the printed report cell by cell, with one complete row and one that lacks most of its
 * fields, and with markup placed in the title and the period.
 */
import { plain } from "../../../lib/testing/plain";
import { buildReportHtml } from "./agentReport";

const row = {
  ts: "2025-03-04 18:05:00",
  category: "telecom",
  target: "771234567",
  title: "باقة <4G>",
  amount_yer: 1500,
};

it("prints the report's rows with the same clock time as the log", () => {
  const html = buildReportHtml({
    items: [
      { ...row, kind: "debit", status: "review", public_reference: "8123456789" },
      { ts: "أمس", asset_code: "MPT", asset_units: 40, kind: "credit" },
    ],
    summary: { count: 0, total_debit: 1500 },
    range: { from: "2025-03-01", to: `"><script>` },
    filters: { category: "كل التصنيفات", kind: "كل العمليات", status: "كل الحالات", search: "" },
    userInfo: null,
  });
  // Tags become single bars, so the expected strings read as cells and don't depend on the markup
  // between them.
  const cells = plain(html)
    .replace(/<[^>]*>/g, "|")
    .replace(/\|+/g, "|");
  expect(cells).toContain(
    "|1|04/03/2025, 21:05|باقة &lt;4G&gt;|اتصالات|خصم من الرصيد|review|-1,500|0|771234567|8123456789|",
  );
  // An unreadable time is printed as it came, and the missing category and status take the labels
  // of the chosen filters.
  expect(cells).toContain("|2|أمس|كل التصنيفات|إضافة إلى الرصيد|كل الحالات|+40 نقطة|0|");
  // The summary says 0, but the two rows given are counted.
  expect(cells).toContain("|عدد الحركات|2|");
  expect(html).not.toContain("<script>");
  expect(html).not.toContain("بحث:");
});
