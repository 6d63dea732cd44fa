import { groupBy } from "../../../lib/groupBy";
import { isUndated, type DebtItem, type DebtPayment } from "./entries";
import type { DebtLedger } from "./ledger";
import { LEGACY_SOURCE } from "./legacyRecords";

const isMigrated = ({ source }: DebtItem) => source === LEGACY_SOURCE;
const recordOf = ({ id }: DebtItem) => id.replace(/^debt-item-/, "");
/** The id as written in its file, without the suffix that tells apart records with the same id. */
const writtenId = (item: DebtItem) => recordOf(item).split("|", 1)[0] ?? "";

/** Doesn't compare the amounts, as one of them may have been corrected. */
const isOneDebt = (known: DebtItem, item: DebtItem) =>
  known.customerKey === item.customerKey && (known.date === item.date || isUndated(item));

const isUnchanged = (known: DebtItem, item: DebtItem) =>
  isOneDebt(known, item) &&
  known.amount === item.amount &&
  known.serviceName === item.serviceName &&
  known.phone === item.phone;

/**
 * Returns for each record of the other book the id that the same debt has here, else a free one. Each older file numbers
 * its records on its own, so an id may belong to another debt here, and records that share one come in any order.
 */
function recordsUnderOwnIds(ledger: DebtLedger, other: DebtLedger): ReadonlyMap<string, string> {
  const byId = groupBy(ledger.items, ({ id }) => id);
  const byWrittenId = groupBy(ledger.items, writtenId);
  const theirs = other.items.filter(isMigrated);
  const records = new Map<DebtItem, string>();
  const found = new Set<DebtItem>();

  function find(isSame: typeof isOneDebt, among: (item: DebtItem) => readonly DebtItem[] | undefined): void {
    for (const item of theirs.filter((record) => !records.has(record))) {
      const here = among(item)?.find((known) => !found.has(known) && isSame(known, item));
      if (!here) continue;
      found.add(here);
      records.set(item, recordOf(here));
    }
  }
  find(isUnchanged, ({ id }) => byId.get(id));
  find(isUnchanged, (item) => byWrittenId.get(writtenId(item)));
  find(isOneDebt, ({ id }) => byId.get(id));

  const freeRecord = ({ customerKey, amount, date }: DebtItem) => [customerKey, amount, date].join("|");
  return new Map(
    theirs.map((item) => {
      const record = recordOf(item);
      const isTaken = byId.has(item.id);
      return [record, records.get(item) ?? (isTaken ? `${record}|${freeRecord(item)}` : record)];
    }),
  );
}

/** The known entries and the others with their ids here. An undated entry keeps the time that it has here. */
function join<T extends DebtItem | DebtPayment>(
  known: readonly T[],
  others: readonly T[],
  ownId: (entry: T) => string,
): T[] {
  const byId = new Map(known.map((entry) => [entry.id, entry]));
  const added = others.map((entry) => {
    const id = ownId(entry);
    const { date, createdAt, timestamp } = (isUndated(entry) && byId.get(id)) || entry;
    return { ...entry, id, date, createdAt, timestamp };
  });
  return [...known, ...added];
}

/** If both books have an entry, the other one's version wins. */
export function mergeEntries(ledger: DebtLedger, other: DebtLedger): Pick<DebtLedger, "items" | "payments"> {
  const records = recordsUnderOwnIds(ledger, other);
  const itemId = (item: DebtItem) => {
    const record = records.get(recordOf(item));
    return record ? `debt-item-${record}` : item.id;
  };
  const paymentId = ({ id }: DebtPayment) => {
    const [, theirs = "", place] = /^payment-(.*)-(\d+)$/.exec(id) ?? [];
    const record = records.get(theirs);
    return record ? `payment-${record}-${place}` : id;
  };
  return {
    items: join(ledger.items, other.items, itemId),
    payments: join(ledger.payments, other.payments, paymentId),
  };
}
