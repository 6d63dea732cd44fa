import { useEffect, useState } from "react";
import { useApp } from "../../../../frame/AppContext";
import { newestInLog } from "../../../../frame/newestInLog";
import { bidiLtr } from "../../../../lib/display";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import { forgetPaidAttempt } from "../../../../services/paidAttempts";
import { getAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { SVButton, SVNotice } from "../../../../ui";
import type { DebtInput } from "../../../debts/model/entries";
import { addDebtItem } from "../../../debts/store";
import { formatMoney } from "../money";
import { readInterruptedSale, settleInterruptedSale, type CreditSaleUnderWay } from "./creditSaleUnderWay";

/** Asks about the sale on credit during which the app was closed, until the agent says what became of it. */
export function InterruptedSaleNotice() {
  const { isDarkMode, userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  const [sale, setSale] = useState<CreditSaleUnderWay | null>(null);
  const [inLog, setInLog] = useState("");

  useEffect(() => {
    let isCurrent = true;
    void readInterruptedSale(scope).then(async (interrupted) => {
      if (isCurrent) setSale(interrupted);
      const found = interrupted && (await newestInLog(scope, text(interrupted.debt.phone)));
      if (isCurrent) setInLog(found ?? "");
    });
    return () => {
      isCurrent = false;
    };
  }, [scope]);

  if (!sale) return null;
  const settle = (task: () => Promise<void>) => {
    setSale(null);
    void task();
  };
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
        onPress={() => settle(() => recordDebt(scope, sale))}
      />
      <SVButton
        isDarkMode={isDarkMode}
        compact
        variant="secondary"
        title="لا يلزم"
        onPress={() => settle(() => settleInterruptedSale(scope))}
      />
    </SVNotice>
  );
}

function describe({ serviceName, phone, customerName, amount }: DebtInput): string {
  return `${text(serviceName)} للرقم ${bidiLtr(phone)}، على ${text(customerName)} ${formatMoney(amount)} ر.ي`;
}

async function recordDebt(scope: AccountScope, { order, debt }: CreditSaleUnderWay): Promise<void> {
  try {
    await addDebtItem({ ownerKey: scope, ...debt });
  } catch {
    showAlert("لم يُسجَّل الدين", "أضفه من دفتر الديون.");
    return;
  }
  await settleInterruptedSale(scope);
  // The agent knows how the order ended, so the next like one is a new one.
  await forgetPaidAttempt(scope, order);
}
