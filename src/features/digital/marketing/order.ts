import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { isRecord } from "../../../lib/values";
import { isServerId, type ServerId } from "./catalog";

/**
 * An order as the server sends it. All fields are kept, because a newer copy may lack some that an older one had. Their
 * types are checked where they are shown, and a flag only counts if it is exactly true.
 */
export interface SmmOrder {
  id: ServerId;
  status?: unknown;
  /** The server's own wording of the status. */
  statusLabel?: unknown;
  serviceName?: unknown;
  link?: unknown;
  quantity?: unknown;
  /** The account's or post's count when the work began. */
  startCount?: unknown;
  remains?: unknown;
  delivered?: unknown;
  progressPercent?: unknown;
  amountYER?: unknown;
  refundedAmountYER?: unknown;
  publicReference?: unknown;
  canCancel?: unknown;
  /** "stop_remaining" if only the part that isn't delivered yet can be stopped. */
  cancelMode?: unknown;
  cancelActionLabel?: unknown;
  canRefill?: unknown;
  /** A refill is waiting for the provider. */
  refillPending?: unknown;
  refillWarrantyDays?: unknown;
  refillEligibleUntil?: unknown;
  refillAttempts?: unknown;
  nextRefillAt?: unknown;
  supportsCancelAtPurchase?: unknown;
  providerSupportsCancelNow?: unknown;
  supportsRefillAtPurchase?: unknown;
  providerSupportsRefillNow?: unknown;
  providerStatus?: unknown;
  [field: string]: unknown;
}

export function readSmmOrder(value: unknown): SmmOrder | null {
  return isRecord(value) && isServerId(value.id) ? { ...value, id: value.id } : null;
}

export const isSameOrder = (one: SmmOrder | null, other: SmmOrder | null): boolean =>
  one !== null && other !== null && text(one.id) === text(other.id);

/** Whether money was refunded since the earlier copy of the order. */
export const hasNewRefund = (newer: SmmOrder, earlier: SmmOrder): boolean =>
  toNumber(newer.refundedAmountYER) > toNumber(earlier.refundedAmountYER);

export interface SmmProgress {
  quantity: number;
  remains: number | null;
  delivered: number | null;
  percent: number | null;
}

/** The order's progress, worked out from the figures that the server sent. Unknown ones are null. */
export function getSmmProgress(order: Partial<SmmOrder> | null | undefined): SmmProgress {
  const quantity = Math.max(0, toNumber(order?.quantity));
  const left = figure(order?.remains);
  const remains = left === null ? null : clamp(left, quantity);
  const counted = figure(order?.delivered);
  const delivered = counted === null ? (remains === null ? null : quantity - remains) : Math.max(0, counted);
  const reached = delivered === null || !quantity ? null : Math.round((delivered / quantity) * 100);
  const percent = figure(order?.progressPercent) ?? reached;
  return { quantity, remains, delivered, percent: percent === null ? null : clamp(percent, 100) };
}

function figure(value: unknown): number | null {
  const number = value === null || value === undefined || value === "" ? NaN : Number(value);
  return Number.isFinite(number) ? number : null;
}

const clamp = (value: number, most: number) => Math.min(most, Math.max(0, value));
