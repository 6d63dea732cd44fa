/*
 * Sorts order statuses into active and final ones and gives each a label, an icon and a tone. The
 * sets compare the exact value, while the label lookup ignores case.
 */
import { ownValue } from "../../../lib/values";
import type { StatusMeta } from "../statusMeta";

export { statusColor as getSmmToneColor } from "../statusMeta";

/** Unfinished orders. They are refreshed while they are shown. */
export const ACTIVE_SMM_STATUSES: ReadonlySet<unknown> = new Set([
  "submitting",
  "pending",
  "processing",
  "cancelling",
  "unknown",
]);

/** Orders in these statuses never change again. */
export const FINAL_SMM_STATUSES: ReadonlySet<unknown> = new Set([
  "completed",
  "partial",
  "cancelled",
  "refunded",
  "failed",
]);

/**
 * Also covers "submitting", "pending" and "processing", which have no entry below.
 */
const IN_PROGRESS: StatusMeta = { label: "قيد التنفيذ", icon: "time", tone: "info" };

const METAS: Readonly<Record<string, StatusMeta>> = {
  completed: { label: "مكتمل", icon: "checkmark-circle", tone: "success" },
  partial: { label: "مكتمل جزئيًا", icon: "pie-chart", tone: "warning" },
  cancelled: { label: "ملغي", icon: "ban", tone: "muted" },
  refunded: { label: "مسترجع", icon: "return-down-back", tone: "info" },
  failed: { label: "فاشل", icon: "alert-circle", tone: "danger" },
  cancelling: { label: "جاري إيقاف المتبقي", icon: "hourglass", tone: "warning" },
  unknown: { label: "قيد التحقق", icon: "search-circle", tone: "info" },
};

export function getSmmStatusMeta(status: unknown): StatusMeta {
  // `String` makes any value usable as a key: null becomes "null", finds no entry and gets the
  // in-progress label. `ownValue` keeps inherited names such as "constructor" from matching.
  return ownValue(METAS, String(status).toLowerCase()) ?? IN_PROGRESS;
}
