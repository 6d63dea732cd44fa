import { text } from "../../../lib/text";
import { isRecord, parseJson } from "../../../lib/values";
import type { AccountScope } from "../../../services/session/accountScope";

/** The stored form of an open transfer. */
export interface PendingTransferRecord {
  v: 1;
  /** Asks the server for the outcome. */
  statusToken: string;
  /** As confirmed. Records of earlier versions have neither. */
  recipient?: string;
  amount?: string;
}

const MAX_TOKEN_LENGTH = 1500;

export function transferStorageKey(scope: AccountScope): string {
  return `@sv_customer_transfer_status_v1:${scope}`;
}

/** Reads the stored text or a parsed record. Returns null if it has no valid status token. */
export function pendingStatus(stored: unknown): PendingTransferRecord | null {
  const record = typeof stored === "string" ? parseJson(stored) : stored;
  if (!isRecord(record) || record.v !== 1) return null;
  const { statusToken } = record;
  const recipient = text(record.recipient);
  const amount = text(record.amount);
  const isToken =
    typeof statusToken === "string" && statusToken.length <= MAX_TOKEN_LENGTH && statusToken.includes(".");
  return isToken ? { v: 1, statusToken, ...(recipient && { recipient }), ...(amount && { amount }) } : null;
}
