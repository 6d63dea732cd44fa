import { roundMoney } from "../../../lib/money";
import { oncePerObject } from "../../../lib/oncePerObject";
import { searchForm } from "../../../lib/searchForm";
import { findWords, searchableText } from "../../../lib/wordSearch";
import { DEBT_CUSTOMER_STATUS } from "../model/entries";
import type { DebtorSummary } from "../model/summaries";

export type BookFilter = "open" | "paid" | "all" | "archived";

export const BOOK_FILTERS: readonly { value: BookFilter; label: string }[] = [
  { value: "open", label: "المستحقة" },
  { value: "paid", label: "المسددة" },
  { value: "all", label: "الكل" },
  { value: "archived", label: "المؤرشفة" },
];

const isArchived = ({ status }: DebtorSummary) => status === DEBT_CUSTOMER_STATUS.ARCHIVED;

/** If the debts were deleted, only the name is left, which belongs to no list and no total. */
const hasEntries = ({ debtItems, payments }: DebtorSummary) => debtItems.length + payments.length > 0;

/** Everything about a customer that the search finds. */
const searchTextOf = oncePerObject((customer: DebtorSummary): string => {
  const { name, phones, debtItems, totalDebt, totalPaid, balance } = customer;
  const services = new Set(debtItems.map(({ serviceName, pkgName }) => serviceName || pkgName));
  return searchableText(
    searchForm([name, ...phones, ...services, totalDebt, totalPaid, balance].join(" | ")),
  );
});

/** Includes customers who have overpaid: their next debts are deducted from the excess, so the book must show it. */
const isOpen = ({ balance, excess }: DebtorSummary) => balance > 0 || excess > 0;

const CHOOSES: Record<BookFilter, (customer: DebtorSummary) => boolean> = {
  open: (customer) => !isArchived(customer) && isOpen(customer),
  paid: (customer) => !isArchived(customer) && !isOpen(customer),
  all: (customer) => !isArchived(customer),
  archived: isArchived,
};

/** Keeps the order of the summaries: customers who owe something first, then by latest activity. */
export function visibleCustomers(
  customers: readonly DebtorSummary[],
  filter: BookFilter,
  search: string,
): DebtorSummary[] {
  const chosen = customers.filter((customer) => hasEntries(customer) && CHOOSES[filter](customer));
  const query = searchForm(search);
  const isFound = findWords(query);
  return query ? chosen.filter((customer) => isFound(searchTextOf(customer))) : chosen;
}

/** The lists, except the one of all customers, in which a search finds somebody. */
export const filtersWithResults = (customers: readonly DebtorSummary[], search: string) =>
  BOOK_FILTERS.filter(
    ({ value }) =>
      searchForm(search) !== "" && value !== "all" && visibleCustomers(customers, value, search).length > 0,
  );

export interface BookTotals {
  totalDebt: number;
  totalPaid: number;
  balance: number;
  /** How many customers owe something. */
  debtors: number;
}

export const bookTotals = oncePerObject((customers: readonly DebtorSummary[]): BookTotals => {
  const active = visibleCustomers(customers, "all", "");
  const sum = (of: "totalDebt" | "totalPaid" | "balance") =>
    active.reduce((total, customer) => roundMoney(total + customer[of]), 0);
  return {
    totalDebt: sum("totalDebt"),
    totalPaid: sum("totalPaid"),
    balance: sum("balance"),
    debtors: active.filter(({ balance }) => balance > 0).length,
  };
});
