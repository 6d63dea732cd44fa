import { appEvents } from "../../lib/appEvents";
import { lastNineDigits, stripHash, text } from "../../lib/text";
import { asRecord, firstNonEmpty, isRecord, type Values } from "../../lib/values";
import { orderState } from "../orderState";
import { PAID_PATHS } from "../requests/paidPaths";
import { readRoute, type OperationRoute } from "./routes";

/** Published after every call that moved money or created a paid order, or may have done so. */
export const OPERATIONS_MUTATION_EVENT = "sarvo:operations:mutation:v3";

export interface OperationsMutation {
  /** How many were published in this run, this one included. */
  version: number;
  endpoint: string;
  category: string;
  operationRef: string;
  route: OperationRoute;
  /** The last nine digits. */
  phone: string;
  quoteId: string;
  /** Epoch ms. */
  at: number;
}

let version = 0;

/** Publishes the mutation that the reply of this path reports, if any. Never throws, whatever a listener does. */
export function notifyOperationsMutationFromResponse(path: string, reply: unknown): boolean {
  const endpoint = path.trim();
  const paidPath = PAID_PATHS.get(endpoint);
  if (!paidPath?.category || !isRecord(reply) || paidPath.counts?.(reply) === false) return false;

  const operationRef = mutationReference(reply);
  const mayHaveMoved = orderState(reply) !== "refused" || reply.refunded === true;
  if (!mayHaveMoved && !operationRef) return false;

  publish({
    endpoint,
    category: paidPath.category,
    operationRef,
    route: readRoute(firstNonEmpty(reply.route, reply.operationRoute, reply.providerRoute)),
    phone: lastNineDigits(firstNonEmpty(reply.phone, reply.target, reply.NUM, reply.num)),
    quoteId: text(firstNonEmpty(reply.quoteId, reply.quote_id)),
  });
  return true;
}

/**
 * For money whose movement was learned from something other than the order's reply. The log and the balance are loaded
 * again.
 */
export function notifyMovedMoney(orderPath: string, operationRef: unknown): void {
  const category = PAID_PATHS.get(orderPath)?.category ?? "";
  publish({ endpoint: orderPath, category, operationRef: stripHash(text(operationRef)) });
}

/** A refusal may mean that the account's other phone has spent the balance that is known here. */
export function notifyRefusedOrder(): void {
  publish({ category: "wallet" });
}

const NOTHING_TOLD = {
  endpoint: "",
  category: "",
  operationRef: "",
  route: "",
  phone: "",
  quoteId: "",
} as const;

function publish(mutation: Partial<OperationsMutation>): void {
  version += 1;
  appEvents.emit(OPERATIONS_MUTATION_EVENT, { ...NOTHING_TOLD, ...mutation, version, at: Date.now() });
}

/** Unlike the reference of a reply, this one may be an order's id and is not searched for in nested records. */
function mutationReference(reply: Values): string {
  const reference = firstNonEmpty(
    reply.operationRef,
    reply.operation_ref,
    reply.TRANID,
    reply.tranid,
    reply.ref,
    reply.orderId,
    reply.order_id,
    asRecord(reply.order).id,
    asRecord(reply.payment).reference,
  );
  return stripHash(reference);
}

export function subscribeOperationsMutations(listener: (mutation: OperationsMutation) => void): () => void {
  return appEvents.on(OPERATIONS_MUTATION_EVENT, (payload) => listener(payload as OperationsMutation));
}

/**
 * The version of the last published mutation. Stored beside a copy of money data, it tells whether the copy is out of
 * date.
 */
export function getOperationsMutationVersion(): number {
  return version;
}
