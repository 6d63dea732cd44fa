import { daysBefore } from "../../../lib/dates";
import { oncePerObject } from "../../../lib/oncePerObject";
import type { OperationRecord } from "../../../services/operations/ledger";
import { normalizeReportCategory, RECENT_PERIODS, STATUS_FILTERS, type FilterTable } from "../filters";

/** 0 days set no limit. */
export const OPERATION_RANGE_FILTERS = [...RECENT_PERIODS, { key: "all", label: "الكل", days: 0 }];

export const OPERATION_STATUS_FILTERS: FilterTable = [...STATUS_FILTERS, { key: "review", label: "مراجعة" }];

export interface OperationFilters {
  range: string;
  status: string;
  category: string;
  search: string;
}

export const INITIAL_FILTERS: OperationFilters = {
  range: "today",
  status: "all",
  category: "all",
  search: "",
};

/** The operations that pass every filter, in their order. */
export function filterOperations(
  operations: readonly OperationRecord[],
  { range, status, category, search }: OperationFilters,
  today = new Date(),
): OperationRecord[] {
  const days = OPERATION_RANGE_FILTERS.find(({ key }) => key === range)?.days ?? 0;
  const earliest = days ? daysBefore(today, days - 1).getTime() : -Infinity;
  const query = search.trim().toLowerCase();
  return operations.filter(
    (operation) =>
      operation.timestamp >= earliest &&
      (status === "all" || operation.status === status) &&
      (category === "all" || normalizeReportCategory(operation.category) === category) &&
      (!query || searchedText(operation).includes(query)),
  );
}

/** Made once for each operation, so that typing stays quick with thousands of them. */
const searchedText = oncePerObject(({ title, phone, operationRef, target, type }: OperationRecord) =>
  [title, phone, operationRef, target, type].join(" ").toLowerCase(),
);
