import { text, visibleText } from "../../../../lib/text";
import { pickOperationReference } from "../../../../services/operations/references";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { DebtInput } from "../../../debts/model/entries";
import {
  askAboutCreditSale,
  closeCreditSale,
  debtIdOf,
  keepCreditSale,
  loadOpenCreditSales,
  recordCreditSale,
} from "../../../debts/openSales/openCreditSales";
import { loadDebtLedger } from "../../../debts/store";
import type { OrderDebt, SentOrder, TelecomOrder } from "../outcome";
import type { TelecomOrderRequest } from "../request";
import { debtOfOrder, recordedNow, type Debtor } from "./creditSale";

/** Call it before the order is sent. Rejects if the debt can't be stored. */
export const keepOrderDebt = (scope: AccountScope, { id, request }: TelecomOrder, debtor: Debtor) =>
  keepCreditSale(scope, { id, debt: debtOfOrder(request, debtor) });

/**
 * A resumed order keeps its own customer. If it was sold for cash, the customer in the form owes what the wallet pays, or
 * the debt in the form if the order in the form has the same price.
 */
export async function keepResumedDebt(
  scope: AccountScope,
  order: TelecomOrder,
  debtor: Debtor,
  inForm: TelecomOrderRequest,
) {
  const { payFromMobileBalance, expectedWalletAmount: price = 0 } = order.request;
  if (payFromMobileBalance || price <= 0) return;
  if ((await findOpenSale(scope, order.id)) || (await findRecordedDebt(scope, order.id))) return;
  const amount = inForm.expectedWalletAmount === price ? debtor.amount : price;
  await keepOrderDebt(scope, order, { ...debtor, amount });
}

const findOpenSale = async (scope: AccountScope, orderId: string) =>
  (await loadOpenCreditSales(scope)).find(({ id }) => id === orderId);

async function findRecordedDebt(scope: AccountScope, orderId: string): Promise<DebtInput | undefined> {
  const book = await loadDebtLedger(scope).catch(() => null);
  return book?.items.find(({ id }) => id === debtIdOf(orderId));
}

/**
 * Records the debt of a paid order, and asks the agent about one whose outcome is open. Null for an order that wasn't sold
 * on credit.
 */
export async function finishOrderDebt(
  scope: AccountScope,
  { kind, reply, order: { id }, isResumed }: SentOrder,
): Promise<OrderDebt | null> {
  const sale = await findOpenSale(scope, id);
  if (!sale) {
    const recorded = isResumed ? await findRecordedDebt(scope, id) : undefined;
    return recorded ? { ...debtorOf(recorded), state: "recorded" } : null;
  }
  const debtor = debtorOf(sale.debt);
  if (kind === "refused") return { ...debtor, state: "none" };

  // Other replies may name another operation, such as the one for which the server refuses a duplicate.
  const reference = kind === "open" ? "" : pickOperationReference(reply);
  if (kind === "done") {
    const debt = { ...sale.debt, ...recordedNow(), sourceId: reference || text(reply.id) };
    const isRecorded = await recordCreditSale(scope, { id, debt }).then(
      () => true,
      () => false,
    );
    if (isRecorded) return { ...debtor, state: "recorded" };
  }
  await askAboutCreditSale(scope, id, reference).catch(() => undefined);
  return { ...debtor, state: kind === "done" ? "unrecorded" : "open" };
}

/** If nobody has seen that the order was refused, it stays open, and so does its debt. */
export async function endRefusedSale(scope: AccountScope, orderId: string, isSeen: boolean): Promise<void> {
  const end = isSeen ? closeCreditSale(scope, orderId) : askAboutCreditSale(scope, orderId);
  await end.catch(() => undefined);
}

const debtorOf = ({ customerName, amount = 0 }: DebtInput): Debtor => ({
  customerName: visibleText(customerName),
  amount,
});
