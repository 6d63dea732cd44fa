import { asRecord, isRecord } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import { isPersistentAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { readJson, writeJson } from "../../../../services/stored";
import type { DebtInput } from "../../../debts/model/entries";

/**
 * A debt is recorded when the outcome of its sale has come. Until the agent has seen that, it is stored what the
 * customer will owe, so that a closed app does not lose it.
 */
export interface CreditSale {
  /** As its paid attempt names it. */
  order: unknown;
  debt: DebtInput;
}

const storageKey = (scope: AccountScope) => `@sarvo_credit_sale_under_way_v1:${scope}`;

/** Accounts whose stored sale is of this run, in which the order's own sheet deals with it. */
const inThisRun = new Set<AccountScope>();

export async function keepCreditSale(scope: AccountScope, sale: CreditSale): Promise<void> {
  inThisRun.add(scope);
  // Where nothing can be stored, no order goes out either.
  if (isPersistentAccountScope(scope)) await writeJson(storageKey(scope), sale).catch(() => undefined);
}

export async function forgetCreditSale(scope: AccountScope): Promise<void> {
  await storage.removeItem(storageKey(scope)).catch(() => undefined);
}

/** The sale that an earlier run of the app left open; told once a run. */
export async function takeInterruptedSale(scope: AccountScope): Promise<CreditSale | null> {
  if (inThisRun.has(scope) || !isPersistentAccountScope(scope)) return null;
  inThisRun.add(scope);
  const { order, debt } = asRecord(await readJson(storageKey(scope)));
  return isRecord(debt) ? { order, debt } : null;
}
