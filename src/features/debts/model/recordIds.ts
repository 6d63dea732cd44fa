import { singleSpaced, text, unifySpelling } from "../../../lib/text";
import type { Values } from "../../../lib/values";
import { customerNameOf, getLegacyDebtAmount, isLedgerEntry, phoneOf, serviceOf } from "./legacyFields";

/** The fields of a record that payments don't change. Ids are made from this text, so it must stay the same. */
function contentsOf(record: Values): string {
  const { type, timestamp, createdAt, created_at, date } = record;
  const name = singleSpaced(unifySpelling(customerNameOf(record)));
  const sale = [type, name, phoneOf(record), serviceOf(record), getLegacyDebtAmount(record)];
  return [...sale, timestamp, createdAt, created_at, date].map(text).filter(Boolean).join("|");
}

/**
 * Gives each record a unique id. In older files some records have none, and different ones share one. The id is the same
 * at each reading, so merging a file twice adds nothing.
 */
export function withOwnIds(records: readonly Values[]): readonly Values[] {
  const ids = new Set(records.map(({ id }) => text(id)).filter(Boolean));
  if (ids.size === records.length) return records;

  const copies = new Map<string, number>();
  const given = new Map<string, string>();
  return records.map((record) => {
    const id = text(record.id);
    const contents = contentsOf(record);
    const known = id && given.get(`${id} ${contents}`);
    if (known) return { ...record, id: known };

    const wanted = id || contents;
    const place = `${isLedgerEntry(record) ? text(record.type) : ""} ${wanted}`;
    const copy = copies.get(place) ?? 0;
    copies.set(place, copy + 1);
    const ownId = copy ? `${wanted}|${copy}` : wanted;
    given.set(`${id} ${contents}`, ownId);
    return { ...record, id: ownId };
  });
}
