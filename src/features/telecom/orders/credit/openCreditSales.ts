import { serialByKey } from "../../../../lib/serialQueue";
import { createStore } from "../../../../lib/store";
import { text } from "../../../../lib/text";
import { asList, asRecord, isRecord, parseJson } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import { isPersistentAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { writeJson } from "../../../../services/stored";
import type { DebtInput } from "../../../debts/model/entries";
import { loadDebtLedger } from "../../../debts/store";

/**
 * The sales on credit whose debt doesn't stand in the book yet. Each is stored before its order goes out, so that neither
 * a closed app nor a lost reply loses what the customer owes.
 */
export interface OpenCreditSale {
  /** Of the order's paid attempt. */
  id: string;
  /** As its paid attempt names it. */
  order: unknown;
  debt: DebtInput;
  /** Its outcome is about to be told, so nobody is asked about it. */
  isUnderWay: boolean;
}

type Sales = readonly OpenCreditSale[];

export const openCreditSales = createStore<Record<AccountScope, Sales>>({});

const NOT_STORED = "تعذر حفظ دين العميل على الهاتف، فلم يُرسل الطلب. أفرغ بعض مساحة التخزين ثم أعد المحاولة.";

const storageKey = (scope: AccountScope) => `@sarvo_credit_sale_under_way_v1:${scope}`;

/** The same at every try, so that the debt of one sale is recorded once. */
export const debtIdOf = (attemptId: string) => `debt-item-${attemptId}`;

async function readStored(scope: AccountScope): Promise<Sales> {
  if (!isPersistentAccountScope(scope)) return [];
  const stored = asList(parseJson((await storage.getItem(storageKey(scope))) ?? "null"));
  const sales = stored
    .map(asRecord)
    .flatMap(({ id, order, debt }) =>
      isRecord(debt) ? { id: text(id), order, debt, isUnderWay: false } : [],
    );
  if (!sales.length) return sales;
  // The app may have been closed after the debt was recorded, and before its sale was settled.
  const book = await loadDebtLedger(scope).catch(() => null);
  const recorded = new Set(book?.items.map(({ id }) => id));
  const open = sales.filter(({ id }) => !recorded.has(debtIdOf(id)));
  // Asked about again once its debt was deleted, it would come back to the book.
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

/** Before the order goes out. Rejects where the storage refuses: the debt could get lost. */
export const keepCreditSale = (scope: AccountScope, sale: Omit<OpenCreditSale, "isUnderWay">) =>
  inTurn(scope, async () => {
    const others = (await readSales(scope)).filter(({ id }) => id !== sale.id);
    const sales = [...others, { ...sale, isUnderWay: true }];
    await store(scope, sales).catch(() => {
      throw new Error(NOT_STORED);
    });
    openCreditSales.update({ [scope]: sales });
  });

/** What became of the sale stayed open: the agent is asked. `reference` names its entry in the log, if the server did. */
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

/** The debt stands in the book, or nothing is owed. */
export const settleCreditSale = (scope: AccountScope, settledId: string) =>
  inTurn(scope, async () => {
    const sales = (await readSales(scope)).filter(({ id }) => id !== settledId);
    openCreditSales.update({ [scope]: sales });
    // Asked about once more after a restart, it is still recorded only once.
    await store(scope, sales).catch(() => undefined);
  });
