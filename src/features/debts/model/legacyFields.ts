/*
 * Reads single values out of debt records whose fields went by several names.
 * `hasLegacyDebtSignal` decides whether a record is a debt at all, `getLegacyDebtAmount` works out
 * the original sum, and the small readers below pick the time, name, phone and service. They all
 * go through candidates in a fixed order, so moving a field changes which value wins. The readers
 * keep no state, and `recordIds.ts` builds ids from several of their results.
 */
import { firstText, text } from "../../../lib/text";
import { asList, asRecord, firstPresent, type Values } from "../../../lib/values";
import { DEBT_ENTRY_TYPES, readMoney } from "./entries";
import { firstMoment } from "./entryTime";

/** Reads the records of earlier versions, whose fields had several names over time. */

const DEBT_FIELDS = [
  "originalDebtAmount",
  "saleAmount",
  "debtAmount",
  "remainingAmount",
  "paidAmount",
] as const;

export const isLedgerEntry = ({ type }: Values) =>
  Object.values<string>(DEBT_ENTRY_TYPES).includes(text(type));

/** The lists also hold sales that were paid at once. */
export function hasLegacyDebtSignal(record: Values): boolean {
  const paymentType = firstText(record.paymentType, record.payment_type);
  return (
    isLedgerEntry(record) ||
    paymentType === "آجل" ||
    paymentType.toLowerCase() === "debt" ||
    record.isDebt === true ||
    record.debt === true ||
    record.source === "telecom_debt" ||
    DEBT_FIELDS.some((field) => field in record) ||
    Array.isArray(record.payments)
  );
}

/**
 * A 0 in the first field found also counts: `originalDebtAmount: 0` with `saleAmount: 500` gives
 * 0, and the record is then no debt.
 */
export function getLegacyDebtAmount(record: Values): number {
  const owed = firstPresent(
    record.originalDebtAmount,
    record.saleAmount,
    record.sellingPrice,
    record.customerAmount,
    record.debtAmount,
  );
  if (owed !== undefined) return readMoney(owed);

  // Without an original amount, the debt is what remains plus what was paid. Listed payments
  // replace `paidAmount`: 100 remaining, `paidAmount` 70 and one listed payment of 50 give 150.
  const remaining = readMoney(firstPresent(record.remainingAmount, record.balanceAmount, record.amount));
  const payments = asList(record.payments);
  const paid = payments.length
    ? payments.reduce<number>((sum, payment) => sum + readMoney(asRecord(payment).amount), 0)
    : readMoney(record.paidAmount);
  return readMoney(remaining + paid);
}

/** Epoch ms; 0 if the record has no time. */
export function resolveTimestamp(record: Values): number {
  const { timestamp, createdAt, created_at, date, paidAt, updatedAt, updated_at } = record;
  // The payment and update times come last, as they can change with each payment.
  return firstMoment(timestamp, createdAt, created_at, date, paidAt, updatedAt, updated_at);
}

export const customerNameOf = ({ name, customerName }: Values) => firstText(name, customerName);
export const phoneOf = ({ phone, number, target_num, targetNum }: Values) =>
  firstText(phone, number, target_num, targetNum);
export const serviceOf = ({ serviceName, pkgName, service_name }: Values) =>
  firstText(serviceName, pkgName, service_name);
