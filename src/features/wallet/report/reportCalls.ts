import { toNumber } from "../../../lib/numbers";
import { API } from "../../../services/api";
import { isDone, replyText } from "../../../services/replies";
import { readFinanceReport, type FinanceReport, type FinanceReportQuery } from "./financeReport";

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

/** The report with the rows of all its pages. */
export async function fetchWholeReport(query: FinanceReportQuery): Promise<FinanceReport> {
  const first = await fetchReport(query);
  const items = [...first.items];
  const total = toNumber(first.summary.count) || items.length;

  for (let offset = items.length; offset < total; offset += EXPORT_PAGE_SIZE) {
    const page = await fetchReport({ ...query, offset }, "تعذر استكمال التقرير.");
    items.push(...page.items);
    if (page.items.length < EXPORT_PAGE_SIZE) break;
  }
  return { ...first, items };
}
