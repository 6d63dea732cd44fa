import { asList, isRecord } from "../../lib/values";
import { normalizeServerOperation, normalizeStatus, operationIdentity, type OperationRecord } from "./record";

/** The operations of one account as far as they are held on the phone. */
export interface OperationsSnapshot {
  /** Newest first and without a hole: from the newest known operation down to the oldest one held. */
  items: readonly OperationRecord[];
  /** The stored copy has been read. */
  loaded: boolean;
  /** The newest page has come from the server in this run, and no operation is known to have been made since. */
  initialized: boolean;
  /** Epoch ms at which that page was asked for; 0 in a run that has not asked. */
  refreshedAt: number;
  hasMore: boolean;
  totalCount: number;
  /** How many operations had changed money in this run when the newest page was asked for. */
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

/** Each operation once, the first record of it winning, newest first. */
export function newestFirst(records: readonly OperationRecord[]): OperationRecord[] {
  const seen = new Set<string>();
  const unique = records.filter((record) => {
    const identity = operationIdentity(record);
    return !seen.has(identity) && seen.add(identity);
  });
  return unique.sort((a, b) => b.timestamp - a.timestamp);
}

/** The same for rows that the server sent or the phone stored. What is no record is no operation. */
export function dedupe(rows: unknown): OperationRecord[] {
  return newestFirst(asList(rows).filter(isRecord).map(normalizeServerOperation));
}

export function sharesOperation(a: readonly OperationRecord[], b: readonly OperationRecord[]): boolean {
  const identities = new Set(a.map(operationIdentity));
  return b.some((record) => identities.has(operationIdentity(record)));
}

/** Lays the newest operations over the held ones. */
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

  // The report lags behind the provider: its "pending" does not take back an outcome that was checked there.
  const checkedStatus = normalizeStatus(held.remoteStatus || held.status);
  const wasSettled = held.statusSource === "provider" && held.checkedAt > 0 && checkedStatus !== "pending";
  if (!wasSettled || fresh.status !== "pending") return merged;
  return {
    ...merged,
    status: checkedStatus,
    remoteStatus: checkedStatus,
    statusText: held.statusText,
    checkedAt: held.checkedAt,
    statusSource: "provider",
  };
}
