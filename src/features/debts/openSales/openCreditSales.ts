import { serialByKey } from "../../../lib/serialQueue";
import { createStore } from "../../../lib/store";
import { text } from "../../../lib/text";
import { asRecord, isRecord } from "../../../lib/values";
import { storage } from "../../../platform/storage";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { readList, writeJson } from "../../../services/stored";
import type { DebtInput } from "../model/entries";
import { addDebtItem, loadDebtLedger } from "../store";

/**
 * The sales on credit whose debt isn't in the debts book yet. Each is stored before its order is sent, so that neither a
 * closed app nor a lost reply loses what the customer owes. An open order is deleted after a day, its debt is not.
 */
export interface OpenCreditSale {
  /** The order's idempotency key. */
  id: string;
  debt: DebtInput;
  /** The order is being sent, so the agent isn't asked about it yet. */
  isUnderWay: boolean;
}

type Sale = Omit<OpenCreditSale, "isUnderWay">;
type Sales = readonly OpenCreditSale[];

export const openCreditSales = createStore<Record<AccountScope, Sales>>({});

const NOT_STORED =
  "تعذر حفظ دين العميل على الهاتف، فلم يُرسل الطلب ولم يُخصم شيء. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها ثم أعد المحاولة.";

const storageKey = (scope: AccountScope) => `@sarvo_credit_sale_under_way_v1:${scope}`;

/** The same at every try, so that the debt of one sale is recorded once. */
export const debtIdOf = (orderId: string) => `debt-item-${orderId}`;

async function readStored(scope: AccountScope): Promise<Sales> {
  if (!isPersistentAccountScope(scope)) return [];
  // Sales without an id would all be closed with the first of them.
  const stored = await readList(storageKey(scope), ({ id, debt }) => text(id) !== "" && isRecord(debt));
  const sales = stored.map((sale) => ({
    // Also fields of a later version, whose update was rolled back.
    ...sale,
    id: text(sale.id),
    debt: asRecord(sale.debt),
    isUnderWay: false,
  }));
  if (!sales.length) return sales;
  // The app may have been closed after the debt was recorded, and before its sale was closed.
  const book = await loadDebtLedger(scope).catch(() => null);
  const recorded = new Set(book?.items.map(({ id }) => id));
  const open = sales.filter(({ id }) => !recorded.has(debtIdOf(id)));
  // Otherwise the agent would be asked about it again once its debt is deleted from the book.
  if (open.length < sales.length) await store(scope, open).catch(() => undefined);
  return open;
}

async function readSales(scope: AccountScope): Promise<Sales> {
  const known = openCreditSales.snapshot()[scope];
  if (known) return known;
  const sales = await readStored(scope);
  openCreditSales.update({ [scope]: sales });
  return sales;
}

async function store(scope: AccountScope, sales: Sales): Promise<void> {
  if (!isPersistentAccountScope(scope)) return;
  await (sales.length ? writeJson(storageKey(scope), sales) : storage.removeItem(storageKey(scope)));
}

const inTurn = <T>(scope: AccountScope, task: () => Promise<T>) => serialByKey(storageKey(scope), task);

export const loadOpenCreditSales = (scope: AccountScope) => inTurn(scope, () => readSales(scope));

/** Call it before the order is sent. Rejects if the sale can't be stored, as the debt could get lost. */
export const keepCreditSale = (scope: AccountScope, sale: Sale) =>
  inTurn(scope, async () => {
    const others = (await readSales(scope)).filter(({ id }) => id !== sale.id);
    const sales = [...others, { ...sale, isUnderWay: true }];
    await store(scope, sales).catch(() => {
      throw new Error(NOT_STORED);
    });
    openCreditSales.update({ [scope]: sales });
  });

/** Lets the app ask the agent about the sale. `reference`: the one of its order in the operations log, if it has one. */
export const askAboutCreditSale = (scope: AccountScope, askedId: string, reference = "") =>
  inTurn(scope, async () => {
    const ask = (sale: OpenCreditSale) => {
      const debt = reference ? { ...sale.debt, sourceId: reference } : sale.debt;
      return { ...sale, debt, isUnderWay: false };
    };
    const sales = (await readSales(scope)).map((sale) => (sale.id === askedId ? ask(sale) : sale));
    openCreditSales.update({ [scope]: sales });
    if (reference) await store(scope, sales);
  });

/** Rejects if the debts book refuses the debt. */
export async function recordCreditSale(scope: AccountScope, { id, debt }: Sale): Promise<void> {
  await addDebtItem({ ...debt, id: debtIdOf(id), ownerKey: scope });
  await closeCreditSale(scope, id);
}

/** Call it once the debt is in the book, or if nothing is owed. */
export const closeCreditSale = (scope: AccountScope, closedId: string) =>
  inTurn(scope, async () => {
    const known = await readSales(scope);
    const sales = known.filter(({ id }) => id !== closedId);
    if (sales.length === known.length) return;
    openCreditSales.update({ [scope]: sales });
    // At worst the agent is asked once more after a restart; the debt is still recorded only once.
    await store(scope, sales).catch(() => undefined);
  });
