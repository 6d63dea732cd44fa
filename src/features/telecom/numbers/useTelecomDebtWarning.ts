import { useEffect, useState } from "react";
import { LOCAL_PHONE_LENGTH, normalizeTelecomPhone } from "../../../services/telecom/operators";
import { hapticWarning } from "../../../ui/haptics";
import { aggregateLedgerCustomers } from "../../debts/ledger";
import { loadDebtLedger } from "../../debts/store";
import { formatMoney } from "../orders/money";

/** The number belongs to a customer who owes the agent money. */
export interface DebtWarning {
  customerKey: string;
  name: string;
  /** Rials. */
  total: number;
  message: string;
}

async function findDebtWarning(phone: string): Promise<DebtWarning | null> {
  const customers = aggregateLedgerCustomers(await loadDebtLedger());
  const debtor = customers.find(({ phones, balance }) => balance > 0 && phones.includes(phone));
  if (!debtor) return null;
  const { customerKey, name, balance } = debtor;
  const message = `تنبيه: العميل (${name}) عليه دين إجمالي: ${formatMoney(balance)} ريال`;
  return { customerKey, name, total: balance, message };
}

/** `fieldText` is the field as it is typed; the debt is looked up anew whenever it changes. */
export function useTelecomDebtWarning(fieldPhone: string, fieldText: string): DebtWarning | null {
  const [found, setFound] = useState<{ phone: string; warning: DebtWarning | null }>({
    phone: "",
    warning: null,
  });
  const phone = normalizeTelecomPhone(fieldPhone);

  useEffect(() => {
    if (phone.length !== LOCAL_PHONE_LENGTH || normalizeTelecomPhone(fieldText) !== phone) return undefined;
    let isCurrent = true;
    void findDebtWarning(phone)
      .catch(() => null)
      .then((warning) => {
        if (!isCurrent) return;
        setFound({ phone, warning });
        if (warning) hapticWarning();
      });
    return () => {
      isCurrent = false;
    };
  }, [phone, fieldText]);

  return found.phone === phone ? found.warning : null;
}
