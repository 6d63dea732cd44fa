/*
 * Reads the account's interrupted sale into a shared store on mount and shows the notice as long
 * as the store holds one. Either button settles the sale, which sets the store's entry to null and
 * so takes the notice away. The confirming button first records the debt and finally forgets the
 * paid attempt.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { useApp } from "../../../../frame/AppContext";
import { newestInLog } from "../../../../frame/newestInLog";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import { bidiLtr } from "../../../../lib/display";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import { forgetPaidAttempt } from "../../../../services/paidAttempts";
import { getAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { SVButton, SVNotice } from "../../../../ui";
import type { DebtInput } from "../../../debts/model/entries";
import { addDebtItem } from "../../../debts/store";
import { formatMoney } from "../money";
import {
  interruptedSales,
  readInterruptedSale,
  settleInterruptedSale,
  type CreditSaleUnderWay,
} from "./creditSaleUnderWay";

/** Asks about the sale on credit during which the app was closed, until the agent says what became of it. */
export function InterruptedSaleNotice() {
  const { isDarkMode, userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  // Undefined means not read yet and null means nothing to ask; both show nothing.
  const sale = useSyncExternalStore(interruptedSales.subscribe, () => interruptedSales.snapshot()[scope]);
  // Empty until the lookup ends; the filter below then leaves it out, so the text has no trailing
  // line break.
  const [inLog, setInLog] = useState("");
  // Both buttons share this one lock, so a sale can't be dismissed while its debt is being
  // recorded.
  const [isBusy, runAlone] = useOneAtATime();

  useEffect(() => void readInterruptedSale(scope), [scope]);
  useEffect(() => {
    if (!sale) return undefined;
    // Cleared on cleanup, so a slow lookup for an earlier account or sale can't overwrite the
    // newer text.
    let isCurrent = true;
    void newestInLog(scope, text(sale.debt.phone)).then((found) => {
      if (isCurrent) setInLog(found);
    });
    return () => {
      isCurrent = false;
    };
  }, [scope, sale]);

  // Stands after the hooks, which React needs called in the same order on every render.
  if (!sale) return null;
  return (
    <SVNotice
      isDarkMode={isDarkMode}
      tone="warning"
      title="بيع آجل لم يُسجَّل دينه"
      text={[`أُغلق التطبيق قبل ظهور نتيجته: ${describe(sale.debt)}.`, inLog].filter(Boolean).join("\n")}
      testID="interrupted-sale"
    >
      <SVButton
        isDarkMode={isDarkMode}
        compact
        title="نُفذ، سجّل الدين"
        disabled={isBusy}
        onPress={() => void runAlone(() => recordDebt(scope, sale))}
      />
      <SVButton
        isDarkMode={isDarkMode}
        compact
        variant="secondary"
        title="لا يلزم"
        disabled={isBusy}
        onPress={() => void runAlone(() => settleInterruptedSale(scope))}
      />
    </SVNotice>
  );
}

/**
 * The number is isolated as left-to-right text within the Arabic sentence. An amount of 1020 owed
 * by سالم ends it as "على سالم 1,020 ر.ي".
 */
function describe({ serviceName, phone, customerName, amount }: DebtInput): string {
  return `${text(serviceName)} للرقم ${bidiLtr(phone)}، على ${text(customerName)} ${formatMoney(amount)} ر.ي`;
}

async function recordDebt(scope: AccountScope, { order, debt }: CreditSaleUnderWay): Promise<void> {
  // A failure becomes an alert that sends the agent to the debt book, and the steps below run
  // either way.
  await addDebtItem({ ownerKey: scope, ...debt }).catch(() =>
    showAlert("لم يُسجَّل الدين", "أضفه من دفتر الديون."),
  );
  // Comes after the recording because it erases the stored copy; in the other order, an app closed
  // in between would lose the debt.
  await settleInterruptedSale(scope);
  // The agent knows how the order ended, so the next like one is a new one.
  await forgetPaidAttempt(scope, order);
}
