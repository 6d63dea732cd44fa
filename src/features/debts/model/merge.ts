import { normalizeCustomerName } from "./customers";
import { DEBT_CUSTOMER_STATUS, type DebtCustomerProfile } from "./entries";
import { composeLedger, normalizeDebtLedger, type DebtLedger } from "./ledger";
import { mergeEntries } from "./mergeEntries";

const { ACTIVE } = DEBT_CUSTOMER_STATUS;

/** Adds the entries and customers of the other book. */
export function mergeLedgers(value: unknown, other: DebtLedger): DebtLedger {
  const ledger = normalizeDebtLedger(value);
  const customers = withoutOutdatedArchiving(ledger, other);
  return composeLedger({
    ...ledger,
    ...mergeEntries(ledger, other),
    customers: [...customers, ...withTypedNames(customers, withoutOutdatedArchiving(other, ledger))],
    updatedAt: new Date().toISOString(),
  });
}

const byKey = (customers: readonly DebtCustomerProfile[]) =>
  new Map(customers.map((customer) => [customer.customerKey, customer]));

/** If the other book adds debts of an archived customer, the customer becomes active again, as after a new debt. */
function withoutOutdatedArchiving({ customers, items }: DebtLedger, other: DebtLedger) {
  const known = new Set(items.map(({ id }) => id));
  const owing = new Set(other.items.filter(({ id }) => !known.has(id)).map(({ customerKey }) => customerKey));
  const elsewhere = byKey(other.customers);
  return customers.map((customer) => {
    const { customerKey } = customer;
    const isActive = owing.has(customerKey) && elsewhere.get(customerKey)?.status === ACTIVE;
    return isActive ? { ...customer, status: ACTIVE } : customer;
  });
}

/** Restores the typed names, as backups of earlier versions only have them in their unified spelling. */
function withTypedNames(known: readonly DebtCustomerProfile[], others: readonly DebtCustomerProfile[]) {
  const typed = byKey(known);
  return others.map((customer) => {
    const { customerKey, name } = customer;
    return name === normalizeCustomerName(name)
      ? { ...customer, name: typed.get(customerKey)?.name ?? name }
      : customer;
  });
}
