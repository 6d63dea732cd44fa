import { useState } from "react";
import { amountFieldText } from "../../../../lib/typedAmount";
import type { AccountScope } from "../../../../services/session/accountScope";
import { useDebtors } from "../../../debts/useDebtLedger";
import {
  customerOfPhone,
  DEBT_AMOUNT_LIMITS,
  debtAtNewPrice,
  previousBalance,
  readDebtAmount,
  suggestCustomerNames,
} from "./creditSale";

/** The form of a sale on credit: the customer, the debt, and what the debts book knows about the customer. */
export function useCreditSale(scope: AccountScope, phone: string) {
  const customers = useDebtors(scope);
  const [isOnCredit, setOnCredit] = useState(false);
  const [typedName, setCustomerName] = useState<string | null>(null);
  const [debtAmount, setDebtAmount] = useState("");
  const customerName = typedName ?? customerOfPhone(customers, phone);

  return {
    isOnCredit,
    customerName,
    /** True while the name is the one that the debts book has for the number. */
    isNameFromBook: typedName === null,
    debtAmount,
    suggestedNames: suggestCustomerNames(customers, customerName),
    previousBalance: previousBalance(customers, customerName),
    setCustomerName,
    setDebtAmount: (typed: string) => setDebtAmount(amountFieldText(typed, DEBT_AMOUNT_LIMITS)),

    /** The debt starts as the order's price. */
    setOnCredit: (isOn: boolean, price: number) => {
      setOnCredit(isOn);
      setDebtAmount(isOn && price > 0 ? String(price) : "");
    },

    followPrice: (oldPrice: number, newPrice: number) => {
      if (isOnCredit) setDebtAmount(debtAtNewPrice(debtAmount, oldPrice, newPrice));
    },

    /** Null if the order is paid at once. */
    debtor: isOnCredit ? { customerName, amount: readDebtAmount(debtAmount) } : null,
  };
}

export type CreditSale = ReturnType<typeof useCreditSale>;
