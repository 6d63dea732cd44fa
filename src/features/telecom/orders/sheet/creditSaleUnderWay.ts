import { asRecord, isRecord } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import { isPersistentAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { readJson, writeJson } from "../../../../services/stored";
import type { DebtInput } from "../../../debts/model/entries";

/**
 * A debt is recorded when the outcome of its sale has come. Until the agent has seen that, it is stored what the
 * customer will owe, so that a closed app does not lose it.
 */
export interface CreditSaleUnderWay {
  /** As its paid attempt names it. */
  order: unknown;
  debt: DebtInput;
}

const storageKey = (scope: AccountScope) => `@sarvo_credit_sale_under_way_v1:${scope}`;

const interruptedSales = new Map<AccountScope, Promise<CreditSaleUnderWay | null>>();

/** The sale during which an earlier run of the app ended; null once the agent has settled it. */
export function readInterruptedSale(scope: AccountScope): Promise<CreditSaleUnderWay | null> {
  const known = interruptedSales.get(scope) ?? readStored(scope);
  interruptedSales.set(scope, known);
  return known;
}

async function readStored(scope: AccountScope): Promise<CreditSaleUnderWay | null> {
  if (!isPersistentAccountScope(scope)) return null;
  const { order, debt } = asRecord(await readJson(storageKey(scope)));
  return isRecord(debt) ? { order, debt } : null;
}

export async function settleInterruptedSale(scope: AccountScope): Promise<void> {
  interruptedSales.set(scope, Promise.resolve(null));
  await forgetCreditSale(scope);
}

export async function keepCreditSale(scope: AccountScope, sale: CreditSaleUnderWay): Promise<void> {
  // What an earlier run left there is read before this takes its place.
  await readInterruptedSale(scope);
  // Where nothing can be stored, no order goes out either.
  if (isPersistentAccountScope(scope)) await writeJson(storageKey(scope), sale).catch(() => undefined);
}

export async function forgetCreditSale(scope: AccountScope): Promise<void> {
  const interrupted = await readInterruptedSale(scope);
  const stored = interrupted
    ? writeJson(storageKey(scope), interrupted)
    : storage.removeItem(storageKey(scope));
  await stored.catch(() => undefined);
}
