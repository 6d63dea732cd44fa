/*
 * Ties one screen to the debt store for the account in `userInfo`. The book comes from the store's
 * shared state through `useDebtLedger`, so a read or change made by another screen shows here too,
 * while local state holds only the progress and failure of this screen's reads. Changes go to the
 * store with the account added, and their failures reach the caller through the returned promise.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { publicMediaError } from "../../files/publicMediaError";
import { useLatestOnly } from "../../frame/useLatestOnly";
import { showAlert } from "../../platform/alert";
import type { UserInfo } from "../../services/account/userInfo";
import { getAccountScope, type AccountScope } from "../../services/session/accountScope";
import type { DebtInput, PaymentInput } from "./model/entries";
import {
  addDebtItem,
  addPayment,
  archiveCustomer,
  deleteCustomerLedgerDebtsKeepProfile,
  findPaymentsInBackup,
  importAndMergeDebtBackup,
  importAndReplaceDebtBackup,
  loadDebtLedger,
  restoreCustomer,
} from "./store";
import { useDebtLedger } from "./useDebtLedger";
import { useOlderDebtsNotice } from "./useOlderDebtsNotice";

/** The signed-in account's book and its changes, for one screen. `ledger` updates after each change. */
export function useDebtAccountLedger(userInfo: UserInfo | null) {
  const owner = getAccountScope(userInfo);
  const ledger = useDebtLedger(owner);
  const startReading = useLatestOnly();
  const [reading, setReading] = useState<{ of: AccountScope; isRunning: boolean; problem: string }>();
  // A result counts only for the account it was read for. After a switch of accounts the old entry
  // no longer matches, so the screen counts as loading, without a problem, until the new account's
  // read ends.
  const { isRunning, problem } = reading?.of === owner ? reading : { isRunning: true, problem: "" };

  function read(): void {
    const isLatest = startReading();
    const finish = (found: string) => {
      if (!isLatest()) return;
      setReading({ of: owner, isRunning: false, problem: found });
      if (found && ledger) showAlert("تعذر تحميل الدفتر", found);
    };
    // The loaded book is ignored here because the store has already passed it to its subscribers.
    loadDebtLedger(owner).then(
      () => finish(""),
      (error: unknown) => finish(publicMediaError(error, "تعذر تحميل سجل المديونية.")),
    );
  }

  // The effect event sees the latest `ledger` without making it a dependency, so a changed book
  // doesn't start another read.
  const readFirst = useEffectEvent(read);
  useEffect(() => readFirst(), [owner]);
  useOlderDebtsNotice(owner);

  return {
    /** Null while it is loading, and when it could not be read. */
    ledger,
    isRefreshing: isRunning,
    /** Why there is no book to show. */
    problem,
    onRefresh: () => {
      // `read` doesn't mark its own start, so a repeated read has to set this first.
      setReading({ of: owner, isRunning: true, problem: "" });
      read();
    },
    // `ownerKey` follows the spread, so a field of that name in `debt` can't replace the account.
    addDebtItem: (debt: DebtInput) => addDebtItem({ ...debt, ownerKey: owner }),
    addPayment: (payment: PaymentInput) => addPayment({ ...payment, ownerKey: owner }),
    archiveCustomer: (customerKey: string) => archiveCustomer(customerKey, owner),
    restoreCustomer: (customerKey: string) => restoreCustomer(customerKey, owner),
    deleteCustomerLedgerDebtsKeepProfile: (customerKey: string) =>
      deleteCustomerLedgerDebtsKeepProfile(customerKey, owner),
    findPaymentsInBackup: (fileUri: string) => findPaymentsInBackup(fileUri, owner),
    importAndMergeDebtBackup: (fileUri: string, copies?: readonly string[]) =>
      importAndMergeDebtBackup(fileUri, owner, copies),
    importAndReplaceDebtBackup: (fileUri: string) => importAndReplaceDebtBackup(fileUri, owner),
  };
}

export type DebtAccountLedger = ReturnType<typeof useDebtAccountLedger>;
