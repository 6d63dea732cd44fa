import { createStore } from "../../../../lib/store";
import { asRecord, isRecord } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import { stableStringify } from "../../../../services/requests/canonicalJson";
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

/** The sale of each account during which an earlier run of the app ended; null once it is settled. */
export const interruptedSales = createStore<Record<AccountScope, CreditSaleUnderWay | null>>({});

export async function readInterruptedSale(scope: AccountScope): Promise<CreditSaleUnderWay | null> {
  const held = () => interruptedSales.snapshot()[scope];
  if (held() === undefined) {
    const stored = await readStored(scope);
    if (held() === undefined) interruptedSales.update({ [scope]: stored });
  }
  return held() ?? null;
}

async function readStored(scope: AccountScope): Promise<CreditSaleUnderWay | null> {
  if (!isPersistentAccountScope(scope)) return null;
  const { order, debt } = asRecord(await readJson(storageKey(scope)));
  return isRecord(debt) ? { order, debt } : null;
}

export async function settleInterruptedSale(scope: AccountScope): Promise<void> {
  interruptedSales.update({ [scope]: null });
  await forgetCreditSale(scope);
}

/** The debt of the order is in the book, so nobody may be asked to record it again. */
export async function settleRecordedSale(scope: AccountScope, order: unknown): Promise<void> {
  const interrupted = await readInterruptedSale(scope);
  const isInterrupted = interrupted && stableStringify(interrupted.order) === stableStringify(order);
  await (isInterrupted ? settleInterruptedSale : forgetCreditSale)(scope);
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
