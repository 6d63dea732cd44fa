const STATUS_LABELS = new Map([
  ["pending", "معلقة"],
  ["failed", "فاشلة"],
  ["refunded", "مسترجعة"],
  ["cancelled", "ملغاة"],
  ["review", "تحتاج مراجعة"],
]);

export function statusLabelFromKey(key: string): string {
  return STATUS_LABELS.get(key) ?? "ناجحة";
}

/** How an operation of the log has ended. A refund that succeeded would look like an order that did. */
export const resultLabel = ({ kind, status }: { kind: string; status: string }): string =>
  statusLabelFromKey(kind === "refund" ? "refunded" : status);
