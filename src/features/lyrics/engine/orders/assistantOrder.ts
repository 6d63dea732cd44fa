import type { AssistantResult, AsSent } from "../result/assistantResult";

/** A paid order for the assistant, as the server describes it. */
export type AssistantOrder = AsSent<{
  /** "ma_" and the 32 digits of the quote it was made from. */
  orderId: string;
  /** "not_created" is the app's own word for an order that the server never made. */
  status: "processing" | "review" | "success" | "refunded" | "not_created";
  createdAt: string;
  authorizationExpiresAt: string;
  stage: string;
  originalLyrics: string;
  result: AssistantResult;
  failureCode: string;
  failureStage: "audio" | "text";
  failureDiagnostic: { httpStatus: number; parameter: string };
}>;

type OrderStatus = Pick<AssistantOrder, "status">;

/** The money is reserved and the outcome is not known. */
export function isAssistantUnresolved(order: OrderStatus | null | undefined): boolean {
  return order?.status === "processing" || order?.status === "review";
}

/** Only these end an order: one with a status that the app doesn't know is still open. */
export function hasAssistantEnded({ status }: OrderStatus): boolean {
  return status === "success" || status === "refunded" || status === "not_created";
}

/** The order whose outcome the app asks for: the shown one if it is open, else another open one. */
export function assistantRecoveryOrder<Order extends OrderStatus>(
  order: Order | null | undefined,
  items: readonly Order[] = [],
): Order | null {
  if (order && isAssistantUnresolved(order)) return order;
  return items.find(({ status }) => status === "processing") ?? items.find(isAssistantUnresolved) ?? null;
}

/** Returns the server's reply. Throws if it is about another order. */
export function matchingAssistantOrder<Order extends Pick<AssistantOrder, "orderId">>(
  payload: Order | null | undefined,
  orderId: string,
): Order {
  if (payload?.orderId !== orderId) throw new Error("تعذّر تأكيد مرجع نتيجة المساعد.");
  return payload;
}

/** The server's record of an order, with its status in lower case. */
export const withStatusWord = <Order extends Partial<OrderStatus>>(order: Order): Order =>
  typeof order.status === "string" ? { ...order, status: order.status.toLowerCase() } : order;
