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
