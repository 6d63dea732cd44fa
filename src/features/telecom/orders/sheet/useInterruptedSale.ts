import { useEffect } from "react";
import { newestInLog } from "../../../../frame/newestInLog";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import { forgetPaidAttempt } from "../../../../services/paidAttempts";
import type { AccountScope } from "../../../../services/session/accountScope";
import { captureOwner } from "../../../../services/session/owner";
import { addDebtItem } from "../../../debts/store";
import { markedPhone } from "../../numbers/phoneDisplay";
import { formatMoney } from "../money";
import { forgetCreditSale, takeInterruptedSale, type CreditSale } from "./creditSaleUnderWay";

/** Asks about the sale on credit during which the app was closed: whether its debt is to be recorded. */
export function useInterruptedSale(scope: AccountScope): void {
  useEffect(() => {
    void askAboutInterruptedSale(scope);
  }, [scope]);
}

async function askAboutInterruptedSale(scope: AccountScope): Promise<void> {
  const owner = captureOwner();
  const sale = await takeInterruptedSale(scope);
  if (!sale) return;
  const { customerName, serviceName, phone, amount } = sale.debt;
  const inLog = await newestInLog(scope, text(phone));
  // Without the log nobody can tell; the next run asks again.
  if (!inLog || !owner.isCurrent()) return;
  const sold = `${text(serviceName)} للرقم ${markedPhone(text(phone))}، على ${text(customerName)} ${formatMoney(amount)} ر.ي`;
  const question = `أُغلق التطبيق قبل ظهور نتيجة بيع آجل: ${sold}.\n\n${inLog}\n\nإذا كانت هي العملية نفسها فسجّل الدين.`;
  showAlert("بيع آجل لم يُسجَّل دينه", question, [
    { text: "لا يلزم", style: "cancel", onPress: () => void forgetCreditSale(scope) },
    { text: "تسجيل الدين", onPress: () => void record(scope, sale) },
  ]);
}

/** The agent has seen in the log that the order went through, so the next like one is a new one. */
async function record(scope: AccountScope, { order, debt }: CreditSale): Promise<void> {
  try {
    await addDebtItem({ ownerKey: scope, ...debt });
  } catch {
    showAlert("لم يُسجَّل الدين", "أضفه من دفتر الديون.");
    return;
  }
  await forgetCreditSale(scope);
  await forgetPaidAttempt(scope, order);
}
