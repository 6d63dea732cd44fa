import type { KeyValueStore } from "../../../platform/storageTypes";
import type { AccountScope } from "../../../services/session/accountScope";
import { setAside } from "../setAside";
import { paymentStorageKey, pendingPayment, type PendingFundingRecord } from "./pendingRecord";
import type { FundingPayment } from "./serverRecords";

export interface FollowedPayment {
  record: PendingFundingRecord;
  /** As the server last told it. */
  payment: FundingPayment | null;
  /** When it did, in epoch milliseconds. */
  toldAt: number;
}

/** What each account waits on, shared by the funding screens that open one after another. */
const followed = new Map<string, FollowedPayment>();

export type PaymentStorage = Pick<KeyValueStore, "getItem" | "setItem" | "removeItem">;

/** The one payment that an account waits on, in memory and in storage. */
export function followPayment(scope: AccountScope, storage: PaymentStorage) {
  const key = `live:${scope}`;
  const storageKey = paymentStorageKey(scope);

  return {
    current: () => followed.get(key) ?? null,

    /** Takes up what an earlier run of the app left. What cannot be read is set aside: the server lists the payment. */
    async restore(): Promise<void> {
      const stored = await storage.getItem(storageKey);
      if (followed.has(key) || !stored) return;
      const record = pendingPayment(stored);
      if (record) followed.set(key, { record, payment: null, toldAt: 0 });
      else await setAside(storage, storageKey, stored);
    },

    /** Stores the record before anything is sent that depends on it. */
    async save(record: PendingFundingRecord): Promise<void> {
      const current = followed.get(key);
      if (current && current.record.requestId !== record.requestId) {
        throw new Error("تعذّر بدء دفع آخر أثناء متابعة العملية الحالية.");
      }
      followed.set(key, { payment: null, toldAt: 0, ...current, record });
      try {
        // What would not read back would lock the account out of topping up.
        if (!pendingPayment(record)) throw new Error("PAYMENT_RECORD_INVALID");
        await storage.setItem(storageKey, JSON.stringify(pendingPayment(record)));
      } catch {
        followed.delete(key);
        throw new Error("تعذّر حفظ مرجع الدفع بأمان. تحقّق من سجل الدفع قبل المتابعة.");
      }
    },

    note(payment: FundingPayment, toldAt: number): void {
      const current = followed.get(key);
      if (current) followed.set(key, { ...current, payment, toldAt });
    },

    async forget(): Promise<void> {
      // What cannot be removed is asked about once more, after a restart.
      await storage.removeItem(storageKey).catch(() => undefined);
      followed.delete(key);
    },
  };
}
