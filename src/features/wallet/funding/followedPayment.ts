import type { KeyValueStore } from "../../../platform/storageTypes";
import type { AccountScope } from "../../../services/session/accountScope";
import { keepUnreadable } from "../../../services/stored";
import { paymentStorageKey, pendingPayment, type PendingFundingRecord } from "./pendingRecord";
import type { FundingPayment } from "./serverRecords";

export interface FollowedPayment {
  record: PendingFundingRecord;
  /** The server's last reply about it. */
  payment: FundingPayment | null;
  /** When that reply came, in epoch milliseconds. */
  repliedAt: number;
}

/** The open payment of each account, shared by successive funding screens. */
const followed = new Map<string, FollowedPayment>();

export type PaymentStorage = Pick<KeyValueStore, "getItem" | "setItem" | "removeItem">;

/** The account's one open payment, in memory and in storage. */
export function followPayment(scope: AccountScope, storage: PaymentStorage) {
  const key = `live:${scope}`;
  const storageKey = paymentStorageKey(scope);

  return {
    current: () => followed.get(key) ?? null,

    /** Loads an earlier run's record. One that can't be read isn't needed, as the server lists the payment. */
    async restore(): Promise<void> {
      const record = pendingPayment(await storage.getItem(storageKey));
      if (record && !followed.has(key)) followed.set(key, { record, payment: null, repliedAt: 0 });
    },

    /** Stores the record before anything is sent that depends on it. */
    async save(record: PendingFundingRecord): Promise<void> {
      const current = followed.get(key);
      if (current && current.record.requestId !== record.requestId) {
        throw new Error("تعذّر بدء دفع آخر أثناء متابعة العملية الحالية.");
      }
      followed.set(key, { payment: null, repliedAt: 0, ...current, record });
      try {
        // A record that can't be read back would block all top-ups of the account.
        if (!pendingPayment(record)) throw new Error("PAYMENT_RECORD_INVALID");
        const replaced = current ? null : await storage.getItem(storageKey);
        if (replaced && !pendingPayment(replaced)) await keepUnreadable(storageKey, replaced, storage);
        await storage.setItem(storageKey, JSON.stringify(pendingPayment(record)));
      } catch {
        followed.delete(key);
        throw new Error("تعذّر حفظ مرجع الدفع بأمان. تحقّق من سجل الدفع قبل المتابعة.");
      }
    },

    note(payment: FundingPayment, repliedAt: number): void {
      const current = followed.get(key);
      if (current) followed.set(key, { ...current, payment, repliedAt });
    },

    async forget(): Promise<void> {
      // If the record can't be removed, its outcome is shown once more after a restart.
      await storage.removeItem(storageKey).catch(() => undefined);
      followed.delete(key);
    },
  };
}
