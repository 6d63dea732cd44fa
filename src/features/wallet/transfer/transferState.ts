import { positiveNumber } from "../../../lib/numbers";
import { firstText } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import type { ReplyEnvelope } from "../../../services/replies";
import { pendingStatus, type PendingTransferRecord } from "./pendingTransfer";

/** A reply that can be confirmed. */
export interface TransferPreview extends ReplyEnvelope {
  /** Carries the transfer out. */
  intentToken: string;
  /** Asks for its outcome. */
  statusToken: string;
}

/** The status reply. Completed by `receiptOf`, it is also the receipt. */
export type TransferStatus = ReplyEnvelope;

export interface CustomerTransferState {
  phase: "loading" | "form" | "preview" | "pending" | "completed" | "blocked";
  /** An action is running. */
  busy: boolean;
  /** Arabic; empty for none. */
  error: string;
  /** The stored record can't be read, so the outcome of the last transfer is unknown. */
  isUnreadable: boolean;
  /** Under review. */
  preview: TransferPreview | null;
  receipt: TransferStatus | null;
  /** The transfer whose outcome is awaited. */
  awaited: PendingTransferRecord | null;
}

export const INITIAL_TRANSFER_STATE: CustomerTransferState = {
  phase: "loading",
  busy: true,
  error: "",
  isUnreadable: false,
  preview: null,
  receipt: null,
  awaited: null,
};

/** Refuses a status token that `pendingStatus` couldn't read back: it would block all transfers of the account. */
export function isTransferPreview(reply: ReplyEnvelope): reply is TransferPreview {
  const { success, state, intentToken, statusToken } = reply;
  const isPreview = success === true && state === "preview";
  const isIntent = typeof intentToken === "string" && intentToken !== "";
  return isPreview && isIntent && pendingStatus({ v: 1, statusToken }) !== null;
}

export function recipientName({ recipient }: TransferPreview, unnamed = "العميل"): string {
  const { businessName, name } = asRecord(recipient);
  return firstText(businessName, name, unnamed);
}

/** What the status reply of a completed transfer leaves out comes from the confirmed one. */
export function receiptOf(
  reply: TransferStatus,
  { amount, recipient }: PendingTransferRecord,
): TransferStatus {
  return {
    ...reply,
    amount: positiveNumber(reply.amount) ? reply.amount : amount,
    recipientName: firstText(reply.recipientName, recipient),
  };
}
