/*
 * Decides which single status a receipt shows when the fields of an operation disagree. The remote
 * status comes first, then two exact local statuses, then words found in the texts, and last the
 * provider's code.
 */
import { text } from "../../../lib/text";
import type { Values } from "../../../lib/values";

/**
 * Remote values outside this list are ignored, and the local fields decide.
 */
const CHECKED_STATUSES = ["success", "pending", "failed", "refunded"];

/** Words in an operation's texts that show its outcome, in the order of the search. */
const OUTCOME_WORDS = [
  { key: "refunded", words: /مسترج|refund/ },
  { key: "pending", words: /معلق|انتظار|قيد|pending|processing/ },
  { key: "failed", words: /فشل|خطأ|error|fail|declined|rejected/ },
];

/** The status shown on the receipt. */
export function getLocalStatusKey(operation: Values): string {
  const checked = text(operation.remoteStatus).toLowerCase();
  if (CHECKED_STATUSES.includes(checked)) return checked;
  // This must come before the word search: with the statusText "فشل" a cancelled operation would
  // otherwise show as failed.
  if (operation.status === "cancelled" || operation.status === "review") return operation.status;

  const { status, statusText, rawStatus, providerRD, responseMessage, providerRC } = operation;
  // Joined into one string, so the order of OUTCOME_WORDS decides and not the order of the fields:
  // "failed" with "refund pending" gives "refunded".
  const texts = [status, statusText, rawStatus, providerRD, responseMessage]
    .map(text)
    .join(" ")
    .toLowerCase();
  const match = OUTCOME_WORDS.find(({ words }) => words.test(texts));
  if (match) return match.key;
  // No word matched, so the code decides: 0 becomes "0" and means failed, even beside the status
  // "success".
  return ["", "1"].includes(text(providerRC)) ? "success" : "failed";
}
