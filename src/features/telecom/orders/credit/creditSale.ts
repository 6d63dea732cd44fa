import { text } from "../../../../lib/text";
import { readAmount } from "../../../../lib/typedAmount";
import { pickOperationReference } from "../../../../services/operations/references";
import { presentMoment } from "../../../../services/serverClock";
import { getCustomerKey } from "../../../debts/model/customers";
import type { DebtInput } from "../../../debts/model/entries";
import type { DebtorSummary } from "../../../debts/model/summaries";
import { roundMoney } from "../money";
import type { OrderInHand } from "../orderInHand";
import type { TelecomOrderReply } from "../reply";

const NAMES_LIMIT = 6;

export const DEBT_AMOUNT_LIMITS = { wholeDigits: 9, decimals: 3 };

export function readDebtAmount(amount: string): number {
  return roundMoney(readAmount(amount));
}

/** A debt that was the old price follows the new one; an amount of the agent's own stays. */
export function debtAtNewPrice(debtAmount: string, oldPrice: number, newPrice: number): string {
  const debt = readAmount(debtAmount);
  return debt === 0 || Math.abs(debt - oldPrice) < 0.005 ? String(newPrice) : debtAmount;
}

/** The customer to whom the number is known to belong. */
export function customerOfPhone(customers: readonly DebtorSummary[], phone: string): string {
  return customers.find(({ phones }) => phones.includes(phone))?.name ?? "";
}

export function suggestCustomerNames(customers: readonly DebtorSummary[], typed: string): string[] {
  const part = getCustomerKey(typed);
  if (!part) return [];
  const named = customers.filter(
    ({ customerKey, name }) => customerKey.includes(part) && name !== typed.trim(),
  );
  return named.slice(0, NAMES_LIMIT).map(({ name }) => name);
}

/** What the customer owes already. */
export function previousBalance(customers: readonly DebtorSummary[], name: string): number {
  const key = getCustomerKey(name);
  return key ? roundMoney(customers.find(({ customerKey }) => customerKey === key)?.balance) : 0;
}

function operationLabel({ isRecharge, actionType }: OrderInHand["draft"]): string {
  if (isRecharge) return "شحن / سداد رصيد";
  return actionType === "renew" ? "تجديد باقة" : "تفعيل باقة";
}

/** The debt of an order that was sold on credit and has succeeded. */
export function debtOfSale(
  order: OrderInHand,
  sale: { customerName: string; amount: number },
  reply: TelecomOrderReply,
): DebtInput {
  const { draft, phone, network } = order;
  const now = presentMoment();
  return {
    customerName: sale.customerName.trim(),
    phone,
    amount: sale.amount,
    serviceName: draft.name,
    pkgName: draft.name,
    network: network ?? "",
    operationKind: draft.isRecharge ? "recharge" : "package",
    operationLabel: operationLabel(draft),
    source: "telecom_confirm_modal",
    sourceId: pickOperationReference(reply) || text(reply.id),
    note: "",
    createdAt: now.toISOString(),
    timestamp: now.getTime(),
  };
}
