import { daysBefore, type Moment } from "../../../lib/dates";
import { searchForm } from "../../../lib/searchForm";
import { text, toLatinDigits } from "../../../lib/text";
import { asList, asRecord, isRecord, type Values } from "../../../lib/values";
import type { ReplyEnvelope } from "../../../services/replies";
import { toDateOnly } from "../formats";
import { RECENT_PERIODS } from "../filters";

/** The body of the report's server call. Days are Yemen's calendar days as YYYY-MM-DD. */
export interface FinanceReportQuery {
  from: string;
  to: string;
  limit: number;
  offset: number;
  category?: string;
  kind?: string;
  status?: string;
  search?: string;
}

/** One operation as the server's report lists it. */
export type FinanceReportRow = Values;

export interface FinanceReport {
  items: FinanceReportRow[];
  /** `count`, `total_debit`, `total_credit` and `total_refund` over all pages. */
  summary: Values;
  range: { from: string; to: string };
}

export interface ReportChoices {
  period: string;
  customFrom: string;
  customTo: string;
  category: string;
  kind: string;
  status: string;
  search: string;
}

export const REPORT_PERIOD_FILTERS = [...RECENT_PERIODS, { key: "custom", label: "فترة مخصصة", days: 0 }];

export function initialReportChoices(today: Moment): ReportChoices {
  return {
    period: "30days",
    customFrom: toDateOnly(daysBefore(today, 29)),
    customTo: toDateOnly(today),
    category: "all",
    kind: "all",
    status: "all",
    search: "",
  };
}

function readPeriod(choices: ReportChoices, today: Moment): { from: string; to: string } | null {
  if (choices.period !== "custom") {
    const days = REPORT_PERIOD_FILTERS.find(({ key }) => key === choices.period)?.days ?? 30;
    return { from: toDateOnly(daysBefore(today, days - 1)), to: toDateOnly(today) };
  }
  const from = toLatinDigits(choices.customFrom).trim();
  const to = toLatinDigits(choices.customTo).trim();
  const areDays = [from, to].every((day) => /^\d{4}-\d{2}-\d{2}$/.test(day));
  return areDays && from <= to ? { from, to } : null;
}

/** Returns null if the custom period isn't valid. */
export function buildReportQuery(
  choices: ReportChoices,
  limit: number,
  today: Moment,
): FinanceReportQuery | null {
  const period = readPeriod(choices, today);
  if (!period) return null;
  const query: FinanceReportQuery = { ...period, limit, offset: 0 };
  if (choices.category !== "all") query.category = choices.category;
  if (choices.kind !== "all") query.kind = choices.kind;
  if (choices.status !== "all") query.status = choices.status;
  if (choices.search.trim()) query.search = searchedWords(choices.search);
  return query;
}

/** The server compares letter by letter, and stores numbers without spaces and country code. */
function searchedWords(search: string): string {
  const form = searchForm(search);
  return /^\d+$/.test(form) ? form : search.trim();
}

/** If the reply has no period, the requested one counts. */
export function readFinanceReport(reply: ReplyEnvelope, query: FinanceReportQuery): FinanceReport {
  const range = asRecord(reply.range);
  return {
    items: asList(reply.items).filter(isRecord),
    summary: asRecord(reply.summary),
    range: { from: text(range.from) || query.from, to: text(range.to) || query.to },
  };
}
