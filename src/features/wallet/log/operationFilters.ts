/*
 * Decides which operations the log shows. The chips give exact matches and an earliest time, the
 * search text is compared in a normalised form, and an operation must pass all of them. The
 * current time comes from the server's clock unless a caller passes its own.
 */
import { daysBefore, type Moment } from "../../../lib/dates";
import { oncePerObject } from "../../../lib/oncePerObject";
import { searchForm } from "../../../lib/searchForm";
import { findWords, searchableText } from "../../../lib/wordSearch";
import type { OperationRecord } from "../../../services/operations/ledger";
import { serverNow } from "../../../services/serverClock";
import { normalizeReportCategory, RECENT_PERIODS, STATUS_FILTERS, type FilterTable } from "../filters";

/** 0 days means no limit. */
export const OPERATION_RANGE_FILTERS = [...RECENT_PERIODS, { key: "all", label: "الكل", days: 0 }];

export const OPERATION_STATUS_FILTERS: FilterTable = [...STATUS_FILTERS, { key: "review", label: "مراجعة" }];

export interface OperationFilters {
  range: string;
  status: string;
  category: string;
  search: string;
}

/**
 * Has no search field, so spreading it over the filters opens all the chips but keeps the typed
 * text.
 */
export const EVERY_OPERATION = { range: "all", status: "all", category: "all" };

export const INITIAL_FILTERS: OperationFilters = { ...EVERY_OPERATION, range: "today", search: "" };

/** Whether the chips leave any operation out. */
export const isNarrowed = ({ range, status, category }: OperationFilters): boolean =>
  [range, status, category].some((chosen) => chosen !== "all");

/** Epoch ms at which the period begins. */
export function rangeStart(range: string, today: Moment = serverNow()): number {
  // An unknown key counts as 0 days, which means no limit.
  const days = OPERATION_RANGE_FILTERS.find(({ key }) => key === range)?.days ?? 0;
  // Today is one of the days, hence the minus one: 7 days on 10 March go back 6, to 4 March. With
  // no limit, -Infinity lets any timestamp pass.
  return days ? daysBefore(today, days - 1).getTime() : -Infinity;
}

/** The operations that pass every filter, in their order. */
export function filterOperations(
  operations: readonly OperationRecord[],
  { range, status, category, search }: OperationFilters,
  today: Moment = serverNow(),
): OperationRecord[] {
  const earliest = rangeStart(range, today);
  const query = searchForm(search);
  const isFound = findWords(query);
  // The cheap comparisons come first, so search text is built only for operations that pass the
  // chips, and not at all for an empty query.
  return operations.filter(
    (operation) =>
      operation.timestamp >= earliest &&
      (status === "all" || operation.status === status) &&
      (category === "all" || normalizeReportCategory(operation.category) === category) &&
      (!query || isFound(searchedText(operation))),
  );
}

/** Cached per operation, so that typing stays quick with thousands of them. */
const searchedText = oncePerObject(({ title, phone, operationRef, target, type }: OperationRecord) =>
  searchableText(searchForm([title, phone, operationRef, target, type].join(" | "))),
);
