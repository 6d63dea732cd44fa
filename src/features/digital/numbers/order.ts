import { bidiLtr } from "../../../lib/display";
import { text } from "../../../lib/text";
import { isRecord, ownValue } from "../../../lib/values";
import type { StatusMeta } from "../statusMeta";

export { statusColor as toneColor } from "../statusMeta";

/** A bought number as the server sends it. The types of all fields except the id are checked where they are shown. */
export interface VirtualNumberOrder {
  /** Empty if the server sent none. */
  id: string;
  status?: unknown;
  serviceTitle?: unknown;
  countryName?: unknown;
  phoneNumber?: unknown;
  /** Missing until the code has arrived. */
  smsCode?: unknown;
  /** The whole message with the code. */
  smsText?: unknown;
  salePriceYER?: unknown;
  canCancel?: unknown;
  /** Only set if the price was refunded. */
  refundCreditedAt?: unknown;
  /** How long the server asks to wait before the next check. */
  refreshAfterSeconds?: unknown;
  updatedAt?: unknown;
  [field: string]: unknown;
}

type MaybeOrder = Partial<VirtualNumberOrder> | null | undefined;

export function readVirtualNumberOrder(value: unknown): VirtualNumberOrder | null {
  return isRecord(value) ? { ...value, id: text(value.id) } : null;
}

export const ACTIVE_STATUSES: ReadonlySet<string> = new Set([
  "reserved",
  "purchasing",
  "waiting_sms",
  "processing",
  "activating",
  "cancelling",
]);

export const CANCELABLE_STATUSES: ReadonlySet<string> = new Set(
  [...ACTIVE_STATUSES].filter((status) => status !== "cancelling"),
);

export const TERMINAL_STATUSES: ReadonlySet<string> = new Set(["cancelled", "refunded", "expired", "failed"]);

const statusOf = (order: MaybeOrder) => String(order?.status ?? "").toLowerCase();

export const isActive = (order: MaybeOrder): boolean => ACTIVE_STATUSES.has(statusOf(order));

/** Whether the order is active or has its code, so that it can have a card. */
export const isDisplayable = (order: MaybeOrder): boolean =>
  isActive(order) || statusOf(order) === "received";

export const isTerminal = (order: MaybeOrder): boolean => TERMINAL_STATUSES.has(statusOf(order));

/** Whether the code may still arrive. */
export const awaitsCode = (order: MaybeOrder): boolean => CANCELABLE_STATUSES.has(statusOf(order));

/** The service, the country and the number, by which the agent recognises the order. */
export function numberName({ serviceTitle, countryName, phoneNumber }: VirtualNumberOrder): string {
  const bought = [serviceTitle, countryName].map(text).filter(Boolean).join(" - ");
  return [bought, bidiLtr(phoneNumber, "")].filter(Boolean).join("\n");
}

export function canCancel(order: MaybeOrder): boolean {
  return (
    Boolean(order?.id) &&
    order?.canCancel === true &&
    !order.smsCode &&
    !order.refundCreditedAt &&
    awaitsCode(order)
  );
}

const PREPARING: StatusMeta = { label: "جاري التجهيز", icon: "sync", tone: "warning" };

const METAS: Readonly<Record<string, StatusMeta>> = {
  received: { label: "وصل الكود", icon: "checkmark-circle", tone: "success" },
  waiting_sms: { label: "بانتظار الكود", icon: "time", tone: "warning" },
  reserved: PREPARING,
  purchasing: PREPARING,
  processing: PREPARING,
  activating: PREPARING,
  cancelling: { label: "جاري الإلغاء", icon: "close-circle", tone: "warning" },
  refunded: { label: "تم الاسترجاع", icon: "return-down-back", tone: "info" },
  cancelled: { label: "ملغي", icon: "ban", tone: "muted" },
  expired: { label: "انتهت المهلة", icon: "hourglass", tone: "danger" },
  failed: { label: "فشل", icon: "alert-circle", tone: "danger" },
};

export function statusMeta(status: unknown): StatusMeta {
  return ownValue(METAS, statusOf({ status })) ?? { label: "قيد الطلب", icon: "ellipse", tone: "muted" };
}

/** The time before the next check of the order, in ms. */
export function refreshDelay(order: MaybeOrder): number {
  const advised = Number(order?.refreshAfterSeconds || 15);
  return 1000 * Math.min(45, Math.max(10, Number.isFinite(advised) ? advised : 15));
}
