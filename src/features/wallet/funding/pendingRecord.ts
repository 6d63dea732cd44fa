import { isRecord, parseJson } from "../../../lib/values";
import type { AccountScope } from "../../../services/session/accountScope";
import { AMOUNT_FORM } from "./amount";
import { readConfirmation, type ReturnConfirmation } from "./returnChecks";

/** The stored form of an open payment. */
export interface PendingFundingRecord {
  v: 1;
  requestId: string;
  /** The checkout was opened for this request. */
  presented?: true;
  confirmation?: ReturnConfirmation;
  /** Only if this phone made the request. Needed to repeat it with the same id. */
  amount?: string;
}

const REQUEST_ID_FORM = /^[0-9a-f]{40}$/;

export function isRequestId(value: unknown): value is string {
  return typeof value === "string" && REQUEST_ID_FORM.test(value);
}

export function paymentStorageKey(scope: AccountScope): string {
  return `@sv_mirvalo_pending_v1:${scope}`;
}

/** Reads the stored text or a parsed record. Returns null if any required part is invalid. */
export function pendingPayment(value: unknown): PendingFundingRecord | null {
  const record = typeof value === "string" ? parseJson(value) : value;
  if (!isRecord(record) || record.v !== 1 || !isRequestId(record.requestId)) return null;
  const hasConfirmation = record.confirmation !== undefined && record.confirmation !== null;
  const confirmation = readConfirmation(record.confirmation);
  if (hasConfirmation && !confirmation) return null;
  const { amount } = record;
  return {
    v: 1,
    requestId: record.requestId,
    ...(record.presented === true && { presented: true }),
    ...(confirmation && { confirmation }),
    ...(typeof amount === "string" && AMOUNT_FORM.test(amount) && { amount }),
  };
}
