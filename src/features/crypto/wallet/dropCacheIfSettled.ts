import { text } from "../../../lib/text";
import { dropFromCache, MONEY_ENTRIES } from "./cache";
import type { CryptoOperation } from "./records";
import { isFinalStatus } from "./statuses";

const openOperations = new Set<string>();

/** Drops the cached balances if an operation that was open has ended, because that has moved money. */
export async function dropCacheIfSettled(operations: readonly CryptoOperation[]): Promise<void> {
  const isSettled = operations
    .filter(({ status }) => isFinalStatus(status))
    .map(({ id }) => openOperations.delete(text(id)))
    .includes(true);
  for (const { id, status } of operations) if (!isFinalStatus(status)) openOperations.add(text(id));
  if (isSettled) await dropFromCache(...MONEY_ENTRIES);
}
