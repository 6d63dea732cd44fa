import { useEffect } from "react";
import { useApp } from "../../../frame/AppContext";
import { unbroken } from "../../../lib/display";
import { formatMoney } from "../../../lib/money";
import { oncePerObject } from "../../../lib/oncePerObject";
import { getAccountScope } from "../../../services/session/accountScope";
import { LOCAL_PHONE_LENGTH, normalizeTelecomPhone } from "../../../services/telecom/operators";
import { hapticWarning } from "../../../ui/haptics";
import type { DebtorSummary } from "../../debts/model/summaries";
import { useDebtors } from "../../debts/useDebtLedger";

/** The number belongs to a customer who owes the agent money. */
export interface DebtWarning {
  customerKey: string;
  name: string;
  /** Rials. */
  total: number;
  message: string;
}

/** Cached, as searching a large book would delay the last typed digit. */
const debtorsByPhone = oncePerObject(
  (customers: readonly DebtorSummary[]): ReadonlyMap<string, DebtorSummary> => {
    const owing = customers.filter(({ balance }) => balance > 0);
    // If several customers have the same number, the first one counts, so it is set last.
    return new Map(owing.reverse().flatMap((customer) => customer.phones.map((phone) => [phone, customer])));
  },
);

function warningOf({ customerKey, name, balance }: DebtorSummary): DebtWarning {
  const message = `تنبيه: العميل (${name}) عليه دين إجمالي: ${unbroken(`${formatMoney(balance)} ريال`)}`;
  return { customerKey, name, total: balance, message };
}

/** The phone vibrates each time that `fieldText`, the field's text as typed, becomes a debtor's number. */
export function useTelecomDebtWarning(fieldPhone: string, fieldText: string): DebtWarning | null {
  const { userInfo } = useApp();
  const phone = normalizeTelecomPhone(fieldPhone);
  const isEntered = phone.length === LOCAL_PHONE_LENGTH && normalizeTelecomPhone(fieldText) === phone;
  const customers = useDebtors(getAccountScope(userInfo), isEntered);
  const debtor = isEntered ? debtorsByPhone(customers).get(phone) : undefined;
  const isOwing = debtor !== undefined;

  useEffect(() => {
    if (isOwing) hapticWarning();
  }, [isOwing, phone, fieldText]);

  return debtor ? warningOf(debtor) : null;
}
