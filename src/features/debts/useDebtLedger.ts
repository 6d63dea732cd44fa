import { useEffect, useSyncExternalStore } from "react";
import type { AccountScope } from "../../services/session/accountScope";
import type { DebtLedger } from "./model/ledger";
import { aggregateLedgerCustomers, type DebtorSummary } from "./model/summaries";
import { heldDebtLedger, loadDebtLedger, subscribeDebtLedger } from "./store";

/** The account's book as it stands at every moment, whoever changes it; null until it was read. */
export function useDebtLedger(owner: AccountScope): DebtLedger | null {
  const ledger = useSyncExternalStore(subscribeDebtLedger, heldDebtLedger);
  return ledger?.ownerKey === owner ? ledger : null;
}

const NOBODY: readonly DebtorSummary[] = [];

/** The same by customer, for those who work without the book when it cannot be read, and need it only now and then. */
export function useDebtors(owner: AccountScope, isNeeded = true): readonly DebtorSummary[] {
  const ledger = useDebtLedger(owner);
  useEffect(() => {
    if (isNeeded) loadDebtLedger(owner).catch(() => undefined);
  }, [owner, isNeeded]);
  return ledger && isNeeded ? aggregateLedgerCustomers(ledger) : NOBODY;
}
