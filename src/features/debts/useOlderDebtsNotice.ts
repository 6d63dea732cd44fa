import { useEffect } from "react";
import { showAlert } from "../../platform/alert";
import type { AccountScope } from "../../services/session/accountScope";
import { hasUnassignedLegacyDebt } from "./store";

/** The accounts that have seen the notice since the app started. */
const told = new Set<AccountScope>();

/** Debts of older versions belong to no account. A notice mentions them once, and the agent decides what to import. */
export function useOlderDebtsNotice(owner: AccountScope): void {
  useEffect(() => {
    let isCurrent = true;
    const tell = (hasOlderDebts: boolean) => {
      if (!hasOlderDebts || !isCurrent || told.has(owner)) return;
      told.add(owner);
      showAlert(
        "سجل مديونية سابق محفوظ",
        "يوجد سجل سابق لم تُثبت ملكيته لهذا الحساب. بقي محفوظًا ولن ينتقل تلقائيًا. يمكنك استيراد نسخة احتياطية تختارها بعد التأكد من أنها تخصك.",
      );
    };
    if (!told.has(owner)) hasUnassignedLegacyDebt(owner).then(tell, () => undefined);
    return () => {
      isCurrent = false;
    };
  }, [owner]);
}
