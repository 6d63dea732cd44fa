import { roundMoney } from "../../../lib/money";
import { toNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { asList, asRecord, firstPresent, isRecord, type Values } from "../../../lib/values";
import { normalizeCustomerName } from "./customers";
import {
  createCustomerProfile,
  createDebtItem,
  createPayment,
  DEBT_ENTRY_TYPES,
  readCustomers,
  readDebtItems,
  readPayments,
  type DebtCustomerProfile,
  type DebtItem,
  type DebtPayment,
} from "./entries";
import { parseDateValue } from "./entryTime";

/** Earlier versions kept one record a sale on credit, with what was owed and paid inside it. */

export interface LedgerParts {
  customers: DebtCustomerProfile[];
  items: DebtItem[];
  payments: DebtPayment[];
}

const NOTHING: LedgerParts = { customers: [], items: [], payments: [] };

const DEBT_FIELDS = [
  "originalDebtAmount",
  "saleAmount",
  "debtAmount",
  "remainingAmount",
  "paidAmount",
] as const;

/** The lists also hold sales that were paid at once. */
export function hasLegacyDebtSignal(record: Values): boolean {
  const paymentType = firstText(record.paymentType, record.payment_type);
  return (
    Object.values<string>(DEBT_ENTRY_TYPES).includes(text(record.type)) ||
    paymentType === "آجل" ||
    paymentType.toLowerCase() === "debt" ||
    record.isDebt === true ||
    record.debt === true ||
    record.source === "telecom_debt" ||
    DEBT_FIELDS.some((field) => field in record) ||
    Array.isArray(record.payments)
  );
}

export function getLegacyDebtAmount(record: Values): number {
  const owed = firstPresent(
    record.originalDebtAmount,
    record.saleAmount,
    record.sellingPrice,
    record.customerAmount,
    record.debtAmount,
  );
  if (owed !== undefined) return roundMoney(owed);

  const remaining = toNumber(firstPresent(record.remainingAmount, record.balanceAmount, record.amount));
  const payments = asList(record.payments);
  const paid = payments.length
    ? payments.reduce<number>((sum, payment) => sum + roundMoney(asRecord(payment).amount), 0)
    : toNumber(record.paidAmount);
  return roundMoney(remaining + paid);
}

/** The furthest moment that a date can hold. */
const LAST_MOMENT = 8.64e15;

export function resolveTimestamp(record: Values): number {
  const { timestamp, createdAt, created_at, date, paidAt, updatedAt, updated_at } = record;
  const written = [createdAt, created_at, date, paidAt, updatedAt, updated_at].map(parseDateValue);
  const moments = [toNumber(timestamp), ...written];
  return moments.find((moment) => moment && Math.abs(moment) <= LAST_MOMENT) || Date.now();
}

const customerNameOf = (record: Values) => normalizeCustomerName(firstText(record.name, record.customerName));
const phoneOf = ({ phone, number, target_num, targetNum }: Values) =>
  firstText(phone, number, target_num, targetNum);
const serviceOf = ({ serviceName, pkgName, service_name }: Values) =>
  firstText(serviceName, pkgName, service_name);

/**
 * The same for the same record each time, so that merging an older file twice adds nothing. Without an id it is made of
 * what stays while the customer pays; `copy` tells apart several records that are alike in all of that.
 */
function recordId(record: Values, copy: number): string {
  const { id, type, timestamp, createdAt, created_at, date } = record;
  const lasting = [
    type,
    customerNameOf(record),
    phoneOf(record),
    serviceOf(record),
    getLegacyDebtAmount(record),
  ];
  const contents = [...lasting, timestamp, createdAt, created_at, date, copy || ""];
  return text(id) || contents.map(text).filter(Boolean).join("|");
}

const profileOf = (entry: DebtItem | DebtPayment) =>
  createCustomerProfile({ name: entry.name, phone: "phone" in entry ? entry.phone : "" });

export function migrateLegacyRecordToLedgerParts(value: unknown, copy = 0): LedgerParts {
  if (!isRecord(value) || !hasLegacyDebtSignal(value)) return NOTHING;
  const record = { ...value, id: recordId(value, copy) };
  switch (value.type) {
    case DEBT_ENTRY_TYPES.CUSTOMER:
      return { ...NOTHING, customers: readCustomers([record]) };
    case DEBT_ENTRY_TYPES.DEBT_ITEM: {
      const items = readDebtItems([record]);
      return { ...NOTHING, items, customers: items.map(profileOf) };
    }
    case DEBT_ENTRY_TYPES.PAYMENT: {
      const payments = readPayments([record]);
      return { ...NOTHING, payments, customers: payments.map(profileOf) };
    }
    default:
      return migrateSale(record);
  }
}

function migrateSale(record: Values & { id: string }): LedgerParts {
  const customerName = customerNameOf(record);
  const amount = getLegacyDebtAmount(record);
  if (!customerName || amount <= 0) return NOTHING;

  const timestamp = resolveTimestamp(record);
  const createdAt =
    firstText(record.createdAt, record.created_at, record.date) || new Date(timestamp).toISOString();
  const origin = { customerName, source: "legacy_migration" };
  const item = createDebtItem({
    ...origin,
    phone: phoneOf(record),
    amount,
    serviceName: serviceOf(record),
    pkgName: firstText(record.pkgName, serviceOf(record)),
    network: record.network,
    operationKind: firstText(record.operationKind, record.kind),
    operationLabel: record.operationLabel,
    sourceId: record.id,
    note: firstText(record.note, record.notes),
    createdAt,
    timestamp,
  });
  const payments = paymentsOf(record).flatMap((payment, place) => {
    if (roundMoney(payment.amount) <= 0) return [];
    const paidAt = firstText(payment.paidAt, payment.date, payment.createdAt, createdAt);
    return createPayment({
      ...origin,
      id: `payment-${record.id}-${place}`,
      amount: payment.amount,
      note: payment.note,
      method: payment.method,
      createdAt: paidAt,
      timestamp: toNumber(payment.timestamp) || parseDateValue(paidAt) || timestamp,
    });
  });
  return { customers: [profileOf(item)], items: [item], payments };
}

/** Each payment that was listed, else their sum as one. */
function paymentsOf(record: Values): Values[] {
  const listed = asList(record.payments).map(asRecord);
  if (listed.length) return listed;
  const paidAt = firstText(record.paidAt, record.updatedAt);
  return [{ amount: record.paidAmount, note: "دفعة مسجلة سابقًا", paidAt }];
}

export function migrateLegacyRecords(records: readonly unknown[]): LedgerParts {
  const copies = new Map<string, number>();
  const parts = records.map((record) => {
    const id = recordId(asRecord(record), 0);
    const copy = copies.get(id) ?? 0;
    copies.set(id, copy + 1);
    return migrateLegacyRecordToLedgerParts(record, copy);
  });
  return {
    customers: parts.flatMap(({ customers }) => customers),
    items: parts.flatMap(({ items }) => items),
    payments: parts.flatMap(({ payments }) => payments),
  };
}
