import { useState } from "react";
import { amountFieldText } from "../../../../lib/typedAmount";
import type { AccountScope } from "../../../../services/session/accountScope";
import { useDebtors } from "../../../debts/useDebtLedger";
import type { OrderInHand } from "../orderInHand";
import type { TelecomOrderReply } from "../reply";
import {
  customerOfPhone,
  DEBT_AMOUNT_LIMITS,
  debtAtNewPrice,
  debtOfSale,
  previousBalance,
  readDebtAmount,
  suggestCustomerNames,
} from "./creditSale";
import { followCreditSale, type FollowedCreditSale } from "./followCreditSale";

/** The sale on credit of one order: to whom, for how much, and the debts book behind it. */
export function useCreditSale(scope: AccountScope, phone: string) {
  const customers = useDebtors(scope);
  const [isOnCredit, setOnCredit] = useState(false);
  const [typedName, setCustomerName] = useState<string | null>(null);
  const [debtAmount, setDebtAmount] = useState("");
  const customerName = typedName ?? customerOfPhone(customers, phone);

  const debtFor = (order: OrderInHand, reply: TelecomOrderReply) =>
    debtOfSale(order, { customerName, amount: readDebtAmount(debtAmount) }, reply);

  return {
    isOnCredit,
    customerName,
    debtAmount,
    suggestedNames: suggestCustomerNames(customers, customerName),
    previousBalance: previousBalance(customers, customerName),
    setCustomerName,
    setDebtAmount: (typed: string) => setDebtAmount(amountFieldText(typed, DEBT_AMOUNT_LIMITS)),

    /** The debt starts as what the order costs. */
    setOnCredit: (isOn: boolean, price: number) => {
      setOnCredit(isOn);
      setDebtAmount(isOn && price > 0 ? String(price) : "");
    },

    followPrice: (oldPrice: number, newPrice: number) => {
      if (isOnCredit) setDebtAmount(debtAtNewPrice(debtAmount, oldPrice, newPrice));
    },

    /** With the press that pays for the order, as its paid attempt names it; null when it is paid at once. */
    startSale: (order: OrderInHand, paidOrder: unknown): FollowedCreditSale | null =>
      isOnCredit ? followCreditSale(scope, paidOrder, (reply) => debtFor(order, reply)) : null,
  };
}

export type CreditSale = ReturnType<typeof useCreditSale>;
