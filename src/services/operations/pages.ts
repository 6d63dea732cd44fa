import { daysBefore, yemenDay } from "../../lib/dates";
import { roundMoney } from "../../lib/money";
import { readNumber, toNumber } from "../../lib/numbers";
import { asList, asRecord } from "../../lib/values";
import { API } from "../api";
import { isDone, replyText } from "../replies";
import { serverNow } from "../serverClock";
import { dedupe, newestFirst, sharesOperation } from "./list";
import { operationIdentity, type OperationRecord, type OperationStatus } from "./record";

export const PAGE_SIZE = 20;
const WINDOW_DAYS = 369;
/** The page size for a search and after a long absence. */
export const LONG_PAGE_SIZE = 100;
const MAX_LONG_PAGES = 5;

export interface LedgerPage {
  items: OperationRecord[];
  total: number;
  hasMore: boolean;
}

interface ReportFilter {
  search?: string;
  status?: OperationStatus;
}

export async function fetchLedgerPage(
  offset: number,
  limit = PAGE_SIZE,
  filter: ReportFilter = {},
): Promise<LedgerPage> {
  const today = serverNow();
  const to = yemenDay(today);
  const reply = await API.financeReport({
    from: yemenDay(daysBefore(today, WINDOW_DAYS)),
    to,
    limit,
    offset,
    ...filter,
  });
  if (!isDone(reply)) throw new Error(replyText(reply, "تعذر جلب العمليات من الخادم."));
  // The first reply may show that the phone's date is behind. Then the newest operations are missing.
  if (yemenDay(serverNow()) > to) return fetchLedgerPage(offset, limit, filter);

  const items = dedupe(reply.items);
  const end = offset + asList(reply.items).length;
  const count = readNumber(asRecord(reply.summary).count ?? end);
  return { items, total: Number.isFinite(count) ? count : end, hasMore: end < count };
}

export interface NewestOperations extends LedgerPage {
  /** True if there is no gap between these and the held operations. Otherwise the held ones can't stay in the list. */
  reachesHeld: boolean;
}

/**
 * Returns the first page and, after a long absence, the pages between it and the held operations. The newest
 * operations should be shown soon, so it gives up on a gap of many pages.
 */
export async function fetchNewestOperations(
  heldNow: () => readonly OperationRecord[],
): Promise<NewestOperations> {
  // Pending operations further down may have ended since.
  const hasOpen = heldNow()
    .slice(PAGE_SIZE, LONG_PAGE_SIZE)
    .some(({ status }) => status === "pending");
  let newest = await fetchLedgerPage(0, hasOpen ? LONG_PAGE_SIZE : PAGE_SIZE);
  const reachesHeld = () => !newest.hasMore || !heldNow().length || sharesOperation(newest.items, heldNow());

  for (let pages = 0; pages < MAX_LONG_PAGES && !reachesHeld(); pages += 1) {
    const next = await fetchLedgerPage(newest.items.length, LONG_PAGE_SIZE).catch(() => null);
    if (!next) break;
    newest = { ...next, items: newestFirst([...newest.items, ...next.items]) };
  }
  return { ...newest, reachesHeld: reachesHeld() };
}

interface FoundOperation {
  /** As the server lists it now. */
  operation: OperationRecord;
  /** Refunds with the same reference have brought back its whole price. Some servers leave its status unchanged. */
  isRefunded: boolean;
}

/** The operation, however many came after it; null if it isn't listed. */
export async function fetchOperation(reference: string): Promise<FoundOperation | null> {
  const { items } = await fetchLedgerPage(0, LONG_PAGE_SIZE, { search: reference });
  const listed = items.filter(({ ref, operationRef }) => [ref, operationRef].includes(reference));
  // A refund may be listed under the reference of its order, which is older.
  const operation = listed.at(-1);
  if (!operation) return null;
  const refunds = listed.filter(
    ({ kind, status }) => kind === "refund" && ["success", "refunded"].includes(status),
  );
  const refunded = roundMoney(refunds.reduce((sum, { amount }) => sum + amount, 0));
  return { operation, isRefunded: refunded > 0 && refunded >= operation.amount };
}

/** Returns those of the pending operations that the server no longer lists as pending. */
export async function findEnded(pending: readonly OperationRecord[]): Promise<OperationRecord[]> {
  if (!pending.length) return [];
  const { items } = await fetchLedgerPage(0, LONG_PAGE_SIZE, { status: "pending" });
  return pending.filter((operation) => !sharesOperation([operation], items));
}

/** The day under which the report lists the operation. */
export function operationDay({ timestamp }: OperationRecord): string {
  const moment = new Date(toNumber(timestamp) || NaN);
  return yemenDay(Number.isNaN(moment.getTime()) ? serverNow() : moment);
}

/** The operation as the report of its day lists it now; undefined if it is no longer listed. */
export async function refreshLedgerOperation(
  operation: OperationRecord,
): Promise<OperationRecord | undefined> {
  const day = operationDay(operation);
  const search = operation.ref || operation.target || operation.title;
  const query = { from: day, to: day, limit: LONG_PAGE_SIZE, offset: 0 };
  const reply = await API.financeReport(search ? { ...query, search } : query);
  if (!isDone(reply)) throw new Error(replyText(reply, "تعذر تحديث العملية."));

  const identity = operationIdentity(operation);
  return dedupe(reply.items).find(
    (row) => operationIdentity(row) === identity || (operation.ref !== "" && row.ref === operation.ref),
  );
}
