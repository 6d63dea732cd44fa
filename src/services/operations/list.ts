import { asList, isRecord } from "../../lib/values";
import { normalizeServerOperation, normalizeStatus, operationIdentity, type OperationRecord } from "./record";

/** The operations of one account that the phone holds. */
export interface OperationsSnapshot {
  /** Newest first, without a gap between the newest known operation and the oldest one held. */
  items: readonly OperationRecord[];
  /** The stored copy has been read. */
  loaded: boolean;
  /** The newest page has come from the server in this run, and no operation is known to have been made since. */
  initialized: boolean;
  /** Epoch ms at which that page was requested; 0 before the first request of a run. */
  refreshedAt: number;
  hasMore: boolean;
  totalCount: number;
  /** The result of `getOperationsMutationVersion` when that page was requested. */
  mutationVersion: number;
}

export const emptySnapshot: OperationsSnapshot = {
  items: [],
  loaded: false,
  initialized: false,
  refreshedAt: 0,
  hasMore: false,
  totalCount: 0,
  mutationVersion: 0,
};

/** Sorts the operations, newest first, and keeps the first record of each. */
export function newestFirst(records: readonly OperationRecord[]): OperationRecord[] {
  const seen = new Set<string>();
  const unique = records.filter((record) => {
    const identity = operationIdentity(record);
    return !seen.has(identity) && seen.add(identity);
  });
  return unique.sort((a, b) => b.timestamp - a.timestamp);
}

/** The same for rows from the server or from storage. Anything that isn't a record is dropped. */
export function dedupe(rows: unknown): OperationRecord[] {
  return newestFirst(asList(rows).filter(isRecord).map(normalizeServerOperation));
}

export function sharesOperation(a: readonly OperationRecord[], b: readonly OperationRecord[]): boolean {
  const identities = new Set(a.map(operationIdentity));
  return b.some((record) => identities.has(operationIdentity(record)));
}

export function mergeFreshPage(
  fresh: readonly OperationRecord[],
  held: readonly OperationRecord[],
): OperationRecord[] {
  const twins = new Map(held.map((record) => [operationIdentity(record), record]));
  const merged = fresh.map((record) => mergeTwin(record, twins.get(operationIdentity(record))));
  return newestFirst([...merged, ...held]);
}

function mergeTwin(fresh: OperationRecord, held: OperationRecord | undefined): OperationRecord {
  if (!held) return fresh;
  const route = fresh.route || held.route;
  const merged: OperationRecord = { ...fresh, route, routeKnown: route !== "" };

  // The report lags behind the provider, so its "pending" doesn't replace an outcome that the provider has confirmed.
  const checkedStatus = normalizeStatus(held.remoteStatus || held.status);
  const hasOutcome = held.statusSource === "provider" && held.checkedAt > 0 && checkedStatus !== "pending";
  if (!hasOutcome || fresh.status !== "pending") return merged;
  return {
    ...merged,
    status: checkedStatus,
    remoteStatus: checkedStatus,
    statusText: held.statusText,
    checkedAt: held.checkedAt,
    statusSource: "provider",
  };
}
