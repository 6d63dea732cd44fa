import { roundMoney } from "../../../../lib/money";
import { oncePerObject } from "../../../../lib/oncePerObject";
import { readAmount } from "../../../../lib/typedAmount";
import { findWords, searchableText } from "../../../../lib/wordSearch";
import { correctedNow } from "../../../../services/serverClock";
import { getCustomerKey } from "../../../debts/model/customers";
import type { DebtInput } from "../../../debts/model/entries";
import type { DebtorSummary } from "../../../debts/model/summaries";
import type { TelecomOrderRequest } from "../request";

const NAMES_LIMIT = 6;
const searchedName = oncePerObject(({ customerKey }: DebtorSummary) => searchableText(customerKey));

export const DEBT_AMOUNT_LIMITS = { wholeDigits: 9, decimals: 3 };

/** The customer of a sale on credit, and how much of it he owes, in rials. */
export interface Debtor {
  customerName: string;
  amount: number;
}

export function readDebtAmount(amount: string): number {
  return roundMoney(readAmount(amount));
}

/** If the debt was the old price, returns the new one. An amount that the agent has typed stays. */
export function debtAtNewPrice(debtAmount: string, oldPrice: number, newPrice: number): string {
  const debt = readAmount(debtAmount);
  return debt === 0 || roundMoney(debt) === roundMoney(oldPrice) ? String(newPrice) : debtAmount;
}

/** The name of the customer with this number in the debts book; empty if there is none. */
export function customerOfPhone(customers: readonly DebtorSummary[], phone: string): string {
  return customers.find(({ phones }) => phones.includes(phone))?.name ?? "";
}

export function suggestCustomerNames(customers: readonly DebtorSummary[], typed: string): string[] {
  const part = getCustomerKey(typed);
  if (!part) return [];
  const isFound = findWords(part);
  const named = customers.filter(
    (customer) => isFound(searchedName(customer)) && customer.name !== typed.trim(),
  );
  const asTyped = named.filter(({ customerKey }) => customerKey.includes(part));
  return [...new Set([...asTyped, ...named])].slice(0, NAMES_LIMIT).map(({ name }) => name);
}

/** What the customer owes already. */
export function previousBalance(customers: readonly DebtorSummary[], name: string): number {
  const key = getCustomerKey(name);
  return key ? roundMoney(customers.find(({ customerKey }) => customerKey === key)?.balance) : 0;
}

function operationLabel({ offerId, actionType }: TelecomOrderRequest): string {
  if (!offerId) return "شحن / سداد رصيد";
  return actionType === "renew" ? "تجديد باقة" : "تفعيل باقة";
}

/** What the customer owes once the order has succeeded. */
export function debtOfOrder(request: TelecomOrderRequest, { customerName, amount }: Debtor): DebtInput {
  const { phone, network, serviceName, offerId } = request;
  return {
    customerName: customerName.trim(),
    phone,
    amount,
    serviceName,
    pkgName: serviceName,
    network: network ?? "",
    operationKind: offerId ? "package" : "recharge",
    operationLabel: operationLabel(request),
    source: "telecom_confirm_modal",
    note: "",
    ...recordedNow(),
  };
}

export function recordedNow() {
  const now = correctedNow();
  return { createdAt: now.toISOString(), timestamp: now.getTime() };
}
