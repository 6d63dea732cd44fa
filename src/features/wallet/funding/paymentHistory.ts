import { isFresh } from "../../../lib/dates";
import type { ScopedMirvaloApi } from "./mirvaloGateway";
import {
  automaticPaymentCheckAllowed,
  isCredited,
  isOpenPayment,
  isPaymentFinal,
  isTestPayment,
  retryDelayMs,
  uniquePayments,
  verifiedPayment,
} from "./paymentRules";
import { isRequestId } from "./pendingRecord";
import { readHistoryPage, type FundingPayment } from "./serverRecords";

interface HistoryOptions {
  api: ScopedMirvaloApi;
  now: () => number;
  /** Rejects if the screen has closed or shows another account. The error is not shown. */
  whileCurrent: <T>(work: Promise<T>) => Promise<T>;
  onCredit?: (payment: FundingPayment) => void;
}

/** The references of the credited payments that were reported since the app started. */
const knownCredits = new Set<string>();

const MAX_PAUSE_MS = 300_000;

/** An account's top-ups as the server lists them, with what the app has learned of each since. */
export function createPaymentHistory({ api, now, whileCurrent, onCredit }: HistoryOptions) {
  let payments: FundingPayment[] = [];
  let nextBefore: string | number | null = null;
  let isLoaded = false;
  let isAsking = false;
  /** By request id: the time of the last automatic status check, and the pause until the next one. */
  const asked = new Map<string, { at: number; pauseMs: number }>();

  /** One call for several that were found together. */
  function reportCredits(rows: readonly FundingPayment[]): void {
    const credited = rows.filter((row) => isCredited(row) && !knownCredits.has(row.reference));
    credited.forEach(({ reference }) => knownCredits.add(reference));
    if (credited[0]) onCredit?.(credited[0]);
  }

  /** Adds or updates one payment from the server's latest reply. */
  function note(payment: FundingPayment): void {
    api.rememberMirvaloPayment(payment);
    const isListed = payments.some(({ reference }) => reference === payment.reference);
    payments = isListed ? uniquePayments([...payments, payment]) : [payment, ...payments];
    reportCredits([payment]);
  }

  async function ask(requestId: string): Promise<FundingPayment | null> {
    const reply = await whileCurrent(api.getMirvaloPaymentStatus({ requestId, verify: true }));
    const payment = verifiedPayment(reply, requestId);
    if (payment) note(payment);
    return payment;
  }

  function isDue(payment: FundingPayment): payment is FundingPayment & { requestId: string } {
    const { requestId } = payment;
    if (isPaymentFinal(payment) || !isRequestId(requestId)) return false;
    const last = asked.get(requestId);
    return automaticPaymentCheckAllowed(payment, now()) && !(last && isFresh(last.at, last.pauseMs, now()));
  }

  return {
    shown: () => ({ history: payments, nextBefore, isHistoryLoaded: isLoaded }),
    note,
    ask,
    find: (isMeant: (payment: FundingPayment) => boolean) => payments.find(isMeant),
    firstOpen: () => payments.find(isOpenPayment),

    /** Reloads the first page, or loads the one after `before`. */
    async load({ before, force = false }: { before?: string | number; force?: boolean } = {}): Promise<void> {
      const page = readHistoryPage(await whileCurrent(api.getMirvaloPayments({ before }, { force })));
      if (!page) throw new Error("تعذّر تحميل سجل الدفع.");
      const rows = uniquePayments(before ? [...payments, ...page.payments] : page.payments);
      if (rows.some(isTestPayment)) throw new Error("تعذّر مطابقة وضع سجل الدفع.");
      payments = rows;
      nextBefore = page.nextBefore;
      isLoaded = true;
      reportCredits(rows);
    },

    /** Checks the open payments that the user has left, at growing intervals. Ignores failures. */
    async followUp(followedId?: string): Promise<void> {
      if (isAsking) return;
      isAsking = true;
      const due = payments.filter(isDue).filter(({ requestId }) => requestId !== followedId);
      try {
        for (const payment of due) {
          const { requestId } = payment;
          const pauseMs = Math.max(retryDelayMs(payment), 2 * (asked.get(requestId)?.pauseMs ?? 0));
          asked.set(requestId, { at: now(), pauseMs: Math.min(pauseMs, MAX_PAUSE_MS) });
          await ask(requestId);
        }
      } catch {
        // The next round asks again.
      } finally {
        isAsking = false;
      }
    },
  };
}
