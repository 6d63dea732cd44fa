import { useEffect, useState } from "react";
import { oncePerObject } from "../../../lib/oncePerObject";
import { LOCAL_PHONE_LENGTH, normalizeTelecomPhone } from "../../../services/telecom/operators";
import { hapticWarning } from "../../../ui/haptics";
import { aggregateLedgerCustomers, type DebtLedger, type DebtorSummary } from "../../debts/ledger";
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

/** The last digit typed shall not wait for the whole book to be summed up. */
const debtorsByPhone = oncePerObject((ledger: DebtLedger): ReadonlyMap<string, DebtorSummary> => {
  const owing = aggregateLedgerCustomers(ledger).filter(({ balance }) => balance > 0);
  // Of several customers with a number the first one counts, so it is set last.
  return new Map(owing.reverse().flatMap((customer) => customer.phones.map((phone) => [phone, customer])));
});

const loadDebtors = async () => debtorsByPhone(await loadDebtLedger());

async function findDebtWarning(phone: string): Promise<DebtWarning | null> {
  const debtor = (await loadDebtors()).get(phone);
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
    void loadDebtors().catch(() => undefined);
  }, []);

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
