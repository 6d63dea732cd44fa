import type { Attempt } from "../../../../frame/payOnce";
import { pickOperationReference } from "../../../../services/operations/references";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { DebtInput } from "../../../debts/model/entries";
import { addDebtItem } from "../../../debts/store";
import { classifyReply, type TelecomOrderReply } from "../reply";
import { askAboutCreditSale, debtIdOf, keepCreditSale, settleCreditSale } from "./openCreditSales";

const NOTHING_SOLD = ["refused", "price-changed"];

/** One sale on credit, from the press until its debt stands in the book, nothing is owed, or the agent is asked. */
export function followCreditSale(
  scope: AccountScope,
  order: unknown,
  debtAfter: (reply: TelecomOrderReply) => DebtInput,
) {
  let attempt: Attempt | null = null;
  let isRecorded = false;
  const debtOf = (reply: TelecomOrderReply) => ({
    ...debtAfter(reply),
    id: attempt ? debtIdOf(attempt.id) : "",
  });

  return {
    /** Before the order goes out. */
    async keep(next: Attempt): Promise<void> {
      // Where the server asked whether the order is meant, it goes out anew.
      if (attempt && attempt.id !== next.id) await settleCreditSale(scope, attempt.id);
      attempt = next;
      await keepCreditSale(scope, { id: next.id, order, debt: debtOf({}) });
    },

    /** The order has succeeded. False when the book refuses the debt. */
    async record(reply: TelecomOrderReply): Promise<boolean> {
      isRecorded = await addDebtItem({ ...debtOf(reply), ownerKey: scope }).then(
        () => true,
        () => false,
      );
      return isRecorded;
    },

    /** The outcome was told; without a reply the order wasn't sent this time. */
    async end(reply: TelecomOrderReply | null): Promise<void> {
      if (!attempt) return;
      const { id, isResumed } = attempt;
      const mayBeOwed = reply ? !NOTHING_SOLD.includes(classifyReply(reply)) : isResumed;
      const end =
        mayBeOwed && !isRecorded
          ? askAboutCreditSale(scope, id, pickOperationReference(reply))
          : settleCreditSale(scope, id);
      await end.catch(() => undefined);
    },
  };
}

export type FollowedCreditSale = ReturnType<typeof followCreditSale>;
