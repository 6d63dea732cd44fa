import type { Attempt } from "../../../../frame/payOnce";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { DebtInput } from "../../../debts/model/entries";
import { addDebtItem } from "../../../debts/store";
import type { TelecomOrderReply } from "../reply";
import { askAboutCreditSale, debtIdOf, keepCreditSale, settleCreditSale } from "./openCreditSales";

/** One sale on credit, from the press until its debt stands in the book, nothing is owed, or the agent is asked. */
export function startSaleOnCredit(
  scope: AccountScope,
  order: unknown,
  debtAfter: (reply: TelecomOrderReply) => DebtInput,
) {
  let attemptId = "";
  let isOwed = false;
  const debtOf = (reply: TelecomOrderReply) => ({
    ...debtAfter(reply),
    id: attemptId && debtIdOf(attemptId),
  });

  return {
    /** Before the order goes out. */
    async keep({ id }: Attempt): Promise<void> {
      // Where the server asked whether the order is meant, it goes out anew.
      if (attemptId && attemptId !== id) await settleCreditSale(scope, attemptId);
      attemptId = id;
      await keepCreditSale(scope, { id, order, debt: debtOf({}) });
    },

    /** The order has succeeded. False when the book refuses the debt. */
    async record(reply: TelecomOrderReply): Promise<boolean> {
      isOwed = await addDebtItem({ ...debtOf(reply), ownerKey: scope }).then(
        () => false,
        () => true,
      );
      return !isOwed;
    },

    /** The outcome was told; it is open where nobody knows yet whether the order succeeds. */
    async end(isOpen: boolean): Promise<void> {
      if (!attemptId) return;
      const end = isOpen || isOwed ? askAboutCreditSale : settleCreditSale;
      await end(scope, attemptId).catch(() => undefined);
    },
  };
}

export type SaleOnCredit = ReturnType<typeof startSaleOnCredit>;
