import { unitOf, withUnit } from "../../../../lib/money";
import { positiveNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { asList, asRecord, type Values } from "../../../../lib/values";
import { compositionResultApplicable, type CompositionSnapshot } from "../compositionRecipe";

/** What it costs to have a description understood. */
export interface CompositionQuote {
  quoteId: string;
  /** The order that confirming it will make. */
  orderId: string;
  /** As received: it is shown so. */
  price: string;
  /** "MPT" are music points. */
  currency: string;
  /** Empty when not told. */
  qualityTier: string;
}

/** A described style that was ordered. */
export interface CompositionOrder {
  orderId: string;
  /** "pending", "completed" or what went wrong. */
  status: string;
  refunded: boolean;
  manualReviewRequired: boolean;
  compiled: CompositionSnapshot | null;
  publicReference: string;
}

/** By which support finds an order without a result. */
export interface CompositionDiagnostic {
  orderId: string;
  publicReference: string;
}

/** Null unless it can be confirmed, and its order found again should the reply be lost. */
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
  };
}

export const quotePriceText = ({ price, currency }: Pick<CompositionQuote, "price" | "currency">): string =>
  withUnit(String(price), unitOf(currency));

export function readCompositionOrder(value: unknown): CompositionOrder {
  const { orderId, status, refunded, manualReviewRequired, compiled, publicReference } = asRecord(value);
  return {
    orderId: text(orderId),
    status: text(status),
    refunded: refunded === true,
    manualReviewRequired: manualReviewRequired === true,
    compiled: compositionResultApplicable(compiled) ? compiled : null,
    publicReference: text(publicReference),
  };
}

export const readCompositionOrders = ({ items }: Values): CompositionOrder[] =>
  asList(items)
    .map(readCompositionOrder)
    .filter(({ orderId }) => orderId);

/** Null for a completed order, or one that support could not find. */
export function musicCompositionDiagnostic(
  order: Pick<CompositionOrder, "orderId" | "status" | "publicReference">,
): CompositionDiagnostic | null {
  const { orderId, status, publicReference } = order;
  const isFindable = /^[\w-]{1,100}$/.test(orderId) && isPublicReference(publicReference);
  return status !== "completed" && isFindable ? { orderId, publicReference } : null;
}

/** What the person tells support; empty when there is nothing to tell. */
export function musicCompositionSupportText(diagnostic: CompositionDiagnostic | null): string {
  const reference = diagnostic?.publicReference ?? "";
  return isPublicReference(reference) ? reference : "";
}

const isPublicReference = (reference: string) => /^\d{10}$/.test(reference);
