import { useEffect } from "react";
import { showAlert } from "../../platform/alert";
import type { AccountScope } from "../../services/session/accountScope";
import { hasUnassignedLegacyDebt } from "./store";

/** The accounts that have seen the notice since the app started. */
const notified = new Set<AccountScope>();

/** Debts of older versions belong to no account. A notice mentions them once, and the agent decides what to import. */
export function useOlderDebtsNotice(owner: AccountScope): void {
  useEffect(() => {
    let isCurrent = true;
    const showNotice = (hasOlderDebts: boolean) => {
      if (!hasOlderDebts || !isCurrent || notified.has(owner)) return;
      notified.add(owner);
      showAlert(
        "سجل مديونية سابق محفوظ",
        "يوجد سجل سابق لم تُثبت ملكيته لهذا الحساب. بقي محفوظًا ولن ينتقل تلقائيًا. يمكنك استيراد نسخة احتياطية تختارها بعد التأكد من أنها تخصك.",
      );
    };
    if (!notified.has(owner)) hasUnassignedLegacyDebt(owner).then(showNotice, () => undefined);
    return () => {
      isCurrent = false;
    };
  }, [owner]);
}
