import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { API } from "../../../services/api";
import { isDone, replyText } from "../../../services/replies";
import {
  readFinanceReport,
  type FinanceReport,
  type FinanceReportQuery,
  type FinanceReportRow,
} from "./financeReport";

export const EXPORT_PAGE_SIZE = 300;

/** Rejects with the text for the user when the report is refused. */
export async function fetchReport(
  query: FinanceReportQuery,
  failure = "تعذر تجهيز التقرير.",
): Promise<FinanceReport> {
  const reply = await API.financeReport(query);
  if (!isDone(reply)) throw new Error(replyText(reply, failure));
  return readFinanceReport(reply, query);
}

const rowId = ({ uid, id }: FinanceReportRow) => text(uid || id);

/** The report with the rows of all its pages. */
export async function fetchWholeReport(query: FinanceReportQuery): Promise<FinanceReport> {
  const first = await fetchReport(query);
  const items = [...first.items];
  const listed = new Set(items.map(rowId));
  const total = toNumber(first.summary.count) || items.length;

  for (let offset = items.length; items.length < total; offset += EXPORT_PAGE_SIZE) {
    const page = await fetchReport({ ...query, offset }, "تعذر استكمال التقرير.");
    // Operations made since the first page move the others down the list, so some come again on the next page.
    const added = page.items.filter((row) => !rowId(row) || !listed.has(rowId(row)));
    items.push(...added);
    added.forEach((row) => listed.add(rowId(row)));
    if (page.items.length < EXPORT_PAGE_SIZE || !added.length) break;
  }
  return { ...first, items };
}
