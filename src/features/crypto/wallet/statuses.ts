/*
 * Gives an operation's status its Arabic label and sorts it into final, in progress or unknown.
 * Lookups go through statusWord, so "FAILED" and "failed" are treated alike.
 */
import { text } from "../../../lib/text";
import { ownValue } from "../../../lib/values";

const STATUS_LABELS: Readonly<Record<string, string>> = {
  completed: "مكتملة",
  failed: "فشلت",
  cancelled: "ملغاة",
  released: "تم تحرير الحجز",
  awaiting_payment: "بانتظار الدفع",
  creating: "جاري الإنشاء",
  reserving: "جاري الحجز",
  reserved: "محجوزة",
  submitting: "جاري الإرسال",
  submission_unknown: "قيد التحقق",
  processing: "قيد التنفيذ",
  confirming: "قيد التأكيد",
  manual_review: "قيد المراجعة",
};

/**
 * A status listed here should have a label above as well. A new label that isn't added here counts
 * as in progress.
 */
export const CRYPTO_FINAL_STATUSES: readonly string[] = ["completed", "failed", "cancelled", "released"];

const statusWord = (status: unknown) => text(status).toLowerCase();

export function cryptoStatusLabel(status: unknown): string {
  return ownValue(STATUS_LABELS, statusWord(status)) ?? "قيد المعالجة";
}

/**
 * An unknown status is neither final nor in progress, so a false result doesn't mean that the
 * operation is still running.
 */
export function isFinalStatus(status: unknown): boolean {
  return CRYPTO_FINAL_STATUSES.includes(statusWord(status));
}

/** False for a status that the app doesn't know. */
export const isInProgress = (status: unknown): boolean =>
  ownValue(STATUS_LABELS, statusWord(status)) !== undefined && !isFinalStatus(status);

export const isCompleted = (status: unknown): boolean => statusWord(status) === "completed";
