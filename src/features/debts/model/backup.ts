import { isRecord, parseJson, type Values } from "../../../lib/values";
import { DEBT_MESSAGES, type DebtCustomerProfile, type DebtItem, type DebtPayment } from "./entries";
import { DEBT_LEDGER_VERSION, normalizeDebtLedger, type DebtLedger } from "./ledger";

const BACKUP_TYPE = "debt_ledger_backup";

/** The file that an agent keeps or takes to another phone. It doesn't name the book's owner. */
export interface DebtLedgerBackup {
  app: "Sarvo";
  type: typeof BACKUP_TYPE;
  schemaVersion: typeof DEBT_LEDGER_VERSION;
  exportedAt: string;
  meta: Values;
  customers: Omit<DebtCustomerProfile, "id">[];
  items: Omit<DebtItem, "name">[];
  payments: Omit<DebtPayment, "name">[];
}

export function buildDebtBackupPayload(value: unknown, meta: Values = {}): DebtLedgerBackup {
  const { customers, items, payments } = normalizeDebtLedger(value);
  return {
    app: "Sarvo",
    type: BACKUP_TYPE,
    schemaVersion: DEBT_LEDGER_VERSION,
    exportedAt: new Date().toISOString(),
    meta: { source: "local-device", ...meta },
    customers: customers.map(({ id: _id, ...customer }) => customer),
    items: items.map(({ name: _name, ...item }) => item),
    payments: payments.map(({ name: _name, ...payment }) => payment),
  };
}

/** The book inside a backup, a stored book or a list of older records; fails when there is none. */
export function parseDebtBackupPayloadStrict(content: unknown): DebtLedger {
  const value = typeof content === "string" ? parseJson(content) : content;
  if (typeof value !== "object" || value === null) throw new Error(DEBT_MESSAGES.INVALID_BACKUP);

  const isBackup = isRecord(value) && value.type === BACKUP_TYPE;
  const { customers = [], items, payments } = isBackup ? value : {};
  const ledger = normalizeDebtLedger(isBackup ? { customers, items, payments } : value);
  if (!ledger.customers.length) throw new Error(DEBT_MESSAGES.EMPTY_BACKUP);
  return ledger;
}
