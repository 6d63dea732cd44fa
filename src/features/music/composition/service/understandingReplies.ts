import { unitOf, withUnit } from "../../../../lib/money";
import { positiveNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { asList, asRecord, type Values } from "../../../../lib/values";
import { quoteEnd } from "../../../ai/shared/quoteEnd";
import { normalizeTaskStatus, type MusicTaskStatus } from "../../replies/musicOrders";
import { compositionResultApplicable, type CompositionSnapshot } from "../compositionRecipe";

/** The price of a described style. */
export interface CompositionQuote {
  quoteId: string;
  /** The id that the order will have. It is also the idempotency key. */
  orderId: string;
  /** As sent by the server, because it is shown unchanged. */
  price: string;
  /** "MPT" are music points. */
  currency: string;
  /** Empty if unknown. */
  qualityTier: string;
  /** See `quoteEnd`. */
  endsAt: number;
}

/** A described style that was ordered. */
export interface CompositionOrder {
  orderId: string;
  /** A completed order has a style. */
  status: MusicTaskStatus;
  refunded: boolean;
  manualReviewRequired: boolean;
  compiled: CompositionSnapshot | null;
  publicReference: string;
}

/** The references with which support finds an order without a result. */
export interface CompositionDiagnostic {
  orderId: string;
  publicReference: string;
}

/** Null unless the quote can be confirmed, and its order can be looked up after a lost reply. */
export function readCompositionQuote(data: Values): CompositionQuote | null {
  const [quoteId, orderId, price] = [data.quoteId, data.orderId, data.price].map(text) as [
    string,
    string,
    string,
  ];
  if (!quoteId || !orderId || !positiveNumber(price)) return null;
  return {
    quoteId,
    orderId,
    price,
    currency: text(data.currency),
    qualityTier: text(data.qualityTier),
    endsAt: quoteEnd(data.expiresAt),
  };
}

export const quotePriceText = ({ price, currency }: Pick<CompositionQuote, "price" | "currency">): string =>
  withUnit(String(price), unitOf(currency));

export function readCompositionOrder(value: unknown): CompositionOrder {
  const { orderId, refunded, manualReviewRequired, publicReference, ...order } = asRecord(value);
  const compiled = compositionResultApplicable(order.compiled) ? order.compiled : null;
  const isUnusable = Boolean(order.compiled) && !compiled;
  return {
    orderId: text(orderId),
    status: refunded === true || isUnusable ? "failed" : statusOf(order.status, compiled),
    refunded: refunded === true,
    manualReviewRequired: manualReviewRequired === true,
    compiled,
    publicReference: text(publicReference),
  };
}

/** The server can leave the status out, and can send the style of a completed order later. */
function statusOf(status: unknown, compiled: CompositionSnapshot | null): MusicTaskStatus {
  const known = normalizeTaskStatus(status);
  if (known === "failed") return "failed";
  return compiled && (known === "completed" || !text(status)) ? "completed" : "pending";
}

export const readCompositionOrders = ({ items }: Values): CompositionOrder[] =>
  asList(items)
    .map(readCompositionOrder)
    .filter(({ orderId }) => orderId);

/** Null for a completed order, and for one that support couldn't find. */
export function musicCompositionDiagnostic(
  order: Pick<CompositionOrder, "orderId" | "status" | "publicReference">,
): CompositionDiagnostic | null {
  const { orderId, status, publicReference } = order;
  const isFindable = /^[\w-]{1,100}$/.test(orderId) && isPublicReference(publicReference);
  return status !== "completed" && isFindable ? { orderId, publicReference } : null;
}

/** The reference that the user gives to support, or an empty text. */
export function musicCompositionSupportText(diagnostic: CompositionDiagnostic | null): string {
  const reference = diagnostic?.publicReference ?? "";
  return isPublicReference(reference) ? reference : "";
}

const isPublicReference = (reference: string) => /^\d{10}$/.test(reference);
