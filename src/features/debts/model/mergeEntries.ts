import { isUndated, type DebtItem, type DebtPayment } from "./entries";
import type { DebtLedger } from "./ledger";
import { LEGACY_SOURCE } from "./legacyRecords";

const isMigrated = ({ source }: DebtItem) => source === LEGACY_SOURCE;
const recordOf = ({ id }: DebtItem) => id.replace(/^debt-item-/, "");

const saleOf = (item: DebtItem) =>
  [item.customerKey, item.amount, isUndated(item) ? "" : item.timestamp].join("|");

function isAnotherSale(known: DebtItem, item: DebtItem | undefined): boolean {
  if (!item) return true;
  const isChanged = known.amount !== item.amount && known.timestamp !== item.timestamp && !isUndated(item);
  return known.customerKey !== item.customerKey || isChanged;
}

/**
 * Every older file numbers its records for itself, so that an id may belong to another debt here. Gives each such record
 * the id that its debt has here, else a free one.
 */
function recordsUnderOtherIds(ledger: DebtLedger, other: DebtLedger): ReadonlyMap<string, string> {
  const byId = new Map(ledger.items.map((item) => [item.id, item]));
  const theirs = new Map(other.items.map((item) => [item.id, item]));
  // Like sales are two where the other book names both.
  const wanted = ledger.items.filter((item) => isMigrated(item) && isAnotherSale(item, theirs.get(item.id)));
  const bySale = new Map(wanted.map((item) => [saleOf(item), item]));
  const records = new Map<string, string>();
  for (const item of other.items.filter(isMigrated)) {
    const known = byId.get(item.id);
    if (!known || !isAnotherSale(known, item)) continue;
    const sale = saleOf(item);
    const here = bySale.get(sale);
    records.set(recordOf(item), here ? recordOf(here) : `${recordOf(item)}|${sale}`);
  }
  return records;
}

/** The known entries and the others under their ids here. One without a time keeps the one that it has here. */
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

/** An entry that both books hold is taken from the other. */
export function mergeEntries(ledger: DebtLedger, other: DebtLedger): Pick<DebtLedger, "items" | "payments"> {
  const records = recordsUnderOtherIds(ledger, other);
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
