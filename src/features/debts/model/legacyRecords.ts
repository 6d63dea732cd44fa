/*
 * Splits each older record into a customer, a debt and its payments. `migrateLegacyRecords` drops
 * what isn't a debt, gives the rest unique ids and joins the parts of all records.
 * `migrateLegacyRecordToLedgerParts` handles one record: typed ledger entries go to the readers of
 * `entries.ts`, all others to `migrateSale`. The ids of debts and payments derive from the
 * record's id, and `mergeEntries.ts` relies on that to recognise them in another file.
 */
import { firstText, text } from "../../../lib/text";
import { asList, asRecord, isRecord, type Values } from "../../../lib/values";
import { getCustomerKey } from "./customers";
import {
  createCustomerProfile,
  createDebtItem,
  createPayment,
  DEBT_ENTRY_TYPES,
  markUndated,
  readCustomers,
  readDebtItems,
  readMoney,
  readPayments,
  type DebtCustomerProfile,
  type DebtItem,
  type DebtPayment,
} from "./entries";
import { firstMoment } from "./entryTime";
import {
  customerNameOf,
  getLegacyDebtAmount,
  hasLegacyDebtSignal,
  phoneOf,
  resolveTimestamp,
  serviceOf,
} from "./legacyFields";
import { withOwnIds } from "./recordIds";

/** Earlier versions stored one record per sale on credit, which contains the debt and its payments. */

export interface LedgerParts {
  customers: DebtCustomerProfile[];
  items: DebtItem[];
  payments: DebtPayment[];
}

/**
 * `mergeEntries.ts` tells migrated debts by this source, and only looks for their counterparts
 * under other ids.
 */
export const LEGACY_SOURCE = "legacy_migration";

const NOTHING: LedgerParts = { customers: [], items: [], payments: [] };

/**
 * Entries bring their customer along, so that none is left without a profile. Payments may have no
 * phone.
 */
const profileOf = (entry: DebtItem | DebtPayment) =>
  createCustomerProfile({ name: entry.name, phone: "phone" in entry ? entry.phone : "" });

export function migrateLegacyRecordToLedgerParts(value: unknown): LedgerParts {
  const record = asRecord(value);
  if (!hasLegacyDebtSignal(record)) return NOTHING;
  switch (record.type) {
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

function migrateSale(record: Values): LedgerParts {
  const customerName = customerNameOf(record);
  const amount = getLegacyDebtAmount(record);
  // A debt needs a customer to belong to and an amount above 0. Otherwise its payments are
  // dropped, too.
  if (!getCustomerKey(customerName) || amount <= 0) return NOTHING;

  const id = text(record.id);
  const timestamp = resolveTimestamp(record);
  const createdAt = firstText(record.createdAt, record.created_at, record.date);
  const origin = { customerName, source: LEGACY_SOURCE };
  const item = createDebtItem({
    ...origin,
    phone: phoneOf(record),
    amount,
    serviceName: serviceOf(record),
    pkgName: firstText(record.pkgName, serviceOf(record)),
    network: record.network,
    operationKind: firstText(record.operationKind, record.kind),
    operationLabel: record.operationLabel,
    sourceId: id,
    note: firstText(record.note, record.notes),
    createdAt,
    timestamp,
  });
  // Without a time of its own, the sale has that of its last payment, which changes with the next one.
  if (!firstMoment(record.timestamp, createdAt)) markUndated(item);
  // `place` is the position in the full list, counted before empty payments are dropped. Payments
  // of 50, 0 and 20 on record 17 become `payment-17-0` and `payment-17-2`, and keep these ids at
  // each reading.
  const payments = paymentsOf(record).flatMap((payment, place) => {
    if (readMoney(payment.amount) <= 0) return [];
    // A payment without a time gets that of the sale.
    const paidAt = firstText(payment.paidAt, payment.date, payment.createdAt, createdAt);
    return createPayment({
      ...origin,
      id: id && `payment-${id}-${place}`,
      amount: payment.amount,
      note: payment.note,
      method: payment.method,
      createdAt: paidAt,
      timestamp: firstMoment(payment.timestamp, paidAt, timestamp),
    });
  });
  return { customers: [profileOf(item)], items: [item], payments };
}

/** Each payment that was listed, else their sum as one. */
function paymentsOf(record: Values): Values[] {
  const listed = asList(record.payments).map(asRecord);
  // The sum is only used without a list, as it would count the listed payments twice.
  if (listed.length) return listed;
  const paidAt = firstText(record.paidAt, record.updatedAt);
  return [{ amount: record.paidAmount, note: "دفعة مسجلة سابقًا", paidAt }];
}

export function migrateLegacyRecords(records: readonly unknown[]): LedgerParts {
  // Filtering comes before the ids, so a sale that was paid at once can't take an id or a copy
  // number from a debt. `withOwnIds` needs all debts together to see which share an id.
  const debts = records.filter(isRecord).filter(hasLegacyDebtSignal);
  const parts = withOwnIds(debts).map(migrateLegacyRecordToLedgerParts);
  return {
    customers: parts.flatMap(({ customers }) => customers),
    items: parts.flatMap(({ items }) => items),
    payments: parts.flatMap(({ payments }) => payments),
  };
}
