import { useState } from "react";
import { amountFieldText } from "../../../../lib/typedAmount";
import type { AccountScope } from "../../../../services/session/accountScope";
import { addDebtItem } from "../../../debts/store";
import { useDebtors } from "../../../debts/useDebtLedger";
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
import { forgetCreditSale, keepCreditSale, settleRecordedSale } from "./creditSaleUnderWay";
import type { OrderInHand } from "./orderInHand";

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

    /** Before the order goes out: what will be owed for it. */
    keepDebt: async (order: OrderInHand, paidOrder: unknown): Promise<void> => {
      if (isOnCredit) await keepCreditSale(scope, { order: paidOrder, debt: debtFor(order, {}) });
    },

    /** Rejects when the debts book does. */
    saveDebt: async (order: OrderInHand, paidOrder: unknown, reply: TelecomOrderReply): Promise<void> => {
      await addDebtItem({ ownerKey: scope, ...debtFor(order, reply) });
      // An order that an earlier run of the app left open has its debt now, too.
      await (reply.resumedAttempt ? settleRecordedSale(scope, paidOrder) : forgetCreditSale(scope));
    },

    /** The agent has read how the order ended, and what became of the debt. */
    settleDebt: async (): Promise<void> => {
      if (isOnCredit) await forgetCreditSale(scope);
    },
  };
}

export type CreditSale = ReturnType<typeof useCreditSale>;
