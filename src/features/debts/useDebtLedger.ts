import { useEffect, useSyncExternalStore } from "react";
import type { AccountScope } from "../../services/session/accountScope";
import type { DebtLedger } from "./model/ledger";
import { aggregateLedgerCustomers, type DebtorSummary } from "./model/summaries";
import { heldDebtLedger, loadDebtLedger, subscribeDebtLedger } from "./store";

/** The account's current book, updated after each change of any screen. Null until it was read. */
export function useDebtLedger(owner: AccountScope): DebtLedger | null {
  const ledger = useSyncExternalStore(subscribeDebtLedger, heldDebtLedger);
  return ledger?.ownerKey === owner ? ledger : null;
}

const NOBODY: readonly DebtorSummary[] = [];

/** The book's customers. Empty until the book was read, if it can't be read, or if `isNeeded` is false. */
export function useDebtors(owner: AccountScope, isNeeded = true): readonly DebtorSummary[] {
  const ledger = useDebtLedger(owner);
  useEffect(() => {
    if (isNeeded) loadDebtLedger(owner).catch(() => undefined);
  }, [owner, isNeeded]);
  return ledger && isNeeded ? aggregateLedgerCustomers(ledger) : NOBODY;
}
