/*
 * Keeps each account's marketing orders in memory and moves them through their life. Placing an
 * order debits the account through the ledger, each status request advances the delivery, and
 * stopping it books a refund for the rest. An order holds the ledger row of its debit, which
 * supplies its id, public reference and order time. Orders are changed in place, so the account's
 * list and the record for the app show the same state. stopOrder and startRefill don't check
 * whether they are allowed: canStop and canRefill answer that beforehand.
 */
import { perAccount, type Account } from "../state/accounts";
import { book, toMoney, type OperationRow } from "../state/ledger";
import type { MarketingService } from "./catalog";

export interface MarketingOrder {
  id: string;
  /** The idempotency key. */
  requestId: string;
  service: MarketingService;
  link: string;
  quantity: number;
  amount: number;
  row: OperationRow;
  delivered: number;
  status: "pending" | "processing" | "completed" | "partial" | "cancelled" | "refunded";
  refunded: number;
  refillAttempts: number;
  isRefillPending: boolean;
}

export type NewMarketingOrder = Pick<
  MarketingOrder,
  "requestId" | "service" | "link" | "quantity" | "amount"
>;

const WARRANTY_DAYS = 30;
const DAY_MS = 24 * 60 * 60 * 1000;

/** Newest first. */
export const marketingOrdersOf = perAccount<MarketingOrder[]>(() => []);

export function placeOrder(account: Account, order: NewMarketingOrder): MarketingOrder {
  // Booked before the order exists, because the order's id is made from the row's reference.
  const row = book(account, {
    title: order.service.name,
    category: "smm",
    kind: "debit",
    amount: order.amount,
    target: order.link,
  });
  const placed: MarketingOrder = {
    ...order,
    id: `smm-${row.ref}`,
    row,
    delivered: 0,
    status: "pending",
    refunded: 0,
    refillAttempts: 0,
    isRefillPending: false,
  };
  marketingOrdersOf(account).unshift(placed);
  return placed;
}

/** Each status request delivers another quarter of the order and finishes a running refill. */
export function deliverMore(order: MarketingOrder) {
  // Cleared before the check below, because a refill starts from a completed order, for which that
  // check returns early.
  order.isRefillPending = false;
  if (!isRunning(order)) return;
  // Rounded up and capped at the quantity, so 10 items arrive as 3, 6, 9 and 10, and the last step
  // meets the quantity exactly.
  order.delivered = Math.min(order.quantity, order.delivered + Math.ceil(order.quantity / 4));
  order.status = order.delivered === order.quantity ? "completed" : "processing";
}

/** Refunds the part that wasn't delivered. */
export function stopOrder(account: Account, order: MarketingOrder, isRejected = false) {
  // A rejection counts more than the delivery: a rejected order is "refunded" even if a part has
  // arrived.
  order.status = isRejected ? "refunded" : order.delivered ? "partial" : "cancelled";
  // If 250 of 1000 items for 500 rials have arrived, 375 are refunded.
  order.refunded = toMoney((order.amount * (order.quantity - order.delivered)) / order.quantity);
  const { title, category, target } = order.row;
  book(account, { title: `استرجاع: ${title}`, category, kind: "refund", amount: order.refunded, target });
}

export function startRefill(order: MarketingOrder) {
  order.refillAttempts += 1;
  order.isRefillPending = true;
}

const isRunning = ({ status }: MarketingOrder) => status === "pending" || status === "processing";

export const canStop = (order: MarketingOrder) => order.service.cancel && isRunning(order);

export const canRefill = ({ service, status, isRefillPending }: MarketingOrder) =>
  service.refill && status === "completed" && !isRefillPending;

export function orderRecord(order: MarketingOrder) {
  const { id, service, link, quantity, delivered, status, refillAttempts } = order;
  // The ledger writes UTC without a zone. With "T" and "Z" the text is parsed as UTC, not as the
  // machine's local time.
  const orderedAt = Date.parse(`${order.row.ts.replace(" ", "T")}Z`);
  return {
    ...{ id, link, quantity, delivered, status, refillAttempts },
    serviceName: service.name,
    startCount: 1200,
    remains: quantity - delivered,
    progressPercent: Math.round((delivered / quantity) * 100),
    amountYER: toMoney(order.amount - order.refunded),
    refundedAmountYER: order.refunded,
    publicReference: order.row.public_reference,
    canCancel: canStop(order),
    cancelMode: delivered ? "stop_remaining" : "cancel",
    canRefill: canRefill(order),
    refillPending: order.isRefillPending,
    refillWarrantyDays: service.refill ? WARRANTY_DAYS : 0,
    refillEligibleUntil: service.refill ? serverDate(orderedAt + WARRANTY_DAYS * DAY_MS) : null,
    nextRefillAt: order.isRefillPending ? serverDate(Date.now() + DAY_MS) : null,
    supportsCancelAtPurchase: service.cancel,
    providerSupportsCancelNow: service.cancel,
    supportsRefillAtPurchase: service.refill,
    providerSupportsRefillNow: service.refill,
    providerStatus: status,
  };
}

/**
 * The ledger's time format: UTC to the second, with a space.
 */
const serverDate = (time: number) => new Date(time).toISOString().slice(0, 19).replace("T", " ");
