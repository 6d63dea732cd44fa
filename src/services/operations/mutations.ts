import { appEvents } from "../../lib/appEvents";
import { lastNineDigits, stripHash, text } from "../../lib/text";
import { asRecord, firstNonEmpty, isRecord, type Values } from "../../lib/values";
import { isDone, isRequestRefused, isUncertain } from "../replies";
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

interface MutationRule {
  category: string;
  /** What the reply must say besides being done, pending or naming an operation. */
  counts?: (reply: Values) => boolean;
}

function isCreditedPayment(reply: Values): boolean {
  const payment = asRecord(reply.payment);
  return payment.state === "credited" && payment.credited === true;
}

const RULES = new Map<string, MutationRule>([
  ["/api/payments/mirvalo/status", { category: "wallet", counts: isCreditedPayment }],
  ["/api/payments/mirvalo/dismiss", { category: "wallet", counts: isCreditedPayment }],
  ["/api/customer-transfers/execute", { category: "wallet" }],
  ["/api/telecom/recharge", { category: "telecom" }],
  ["/api/telecom/package", { category: "telecom" }],
  ["/api/digital/execute", { category: "digital" }],
  ["/api/smm/order", { category: "smm" }],
  ["/api/smm/cancel", { category: "smm" }],
  ["/api/smm/refill", { category: "smm" }],
  ["/api/virtual-numbers/order", { category: "virtual_number" }],
  ["/api/virtual-numbers/cancel", { category: "virtual_number" }],
  ["/api/images/create", { category: "ai_image" }],
  ["/api/video/create", { category: "ai_video" }],
  ["/api/voice/generate", { category: "ai_voice" }],
  ["/api/music/cover/create", { category: "ai_music" }],
  ["/api/music/composition/create", { category: "ai_music" }],
  [
    "/api/music/composition/check",
    {
      category: "ai_music",
      counts: (reply) => reply.status === "completed" || reply.status === "failed" || reply.refunded === true,
    },
  ],
  ["/api/music/assistant/create", { category: "ai_music_assistant" }],
  ["/api/music/assistant/check", { category: "ai_music_assistant" }],
  ["/api/music/points/create", { category: "ai_music" }],
  ["/api/music/points/status", { category: "ai_music", counts: (reply) => reply.state === "completed" }],
]);

let version = 0;

/** Publishes the mutation that a reply of this path stands for, if any. Never throws, whatever a listener does. */
export function notifyOperationsMutationFromResponse(path: string, reply: unknown): boolean {
  const endpoint = path.trim();
  const rule = RULES.get(endpoint);
  if (!rule || !isRecord(reply) || (rule.counts && !rule.counts(reply))) return false;

  const operationRef = mutationReference(reply);
  const movedMoney =
    isDone(reply) || reply.pending === true || reply.settlementPending === true || reply.refunded === true;
  const mayHaveMoved = isUncertain(reply) || isRequestRefused(reply);
  if (!movedMoney && !operationRef && !mayHaveMoved) return false;

  version += 1;
  const mutation: OperationsMutation = {
    version,
    endpoint,
    category: rule.category,
    operationRef,
    route: readRoute(firstNonEmpty(reply.route, reply.operationRoute, reply.providerRoute)),
    phone: lastNineDigits(firstNonEmpty(reply.phone, reply.target, reply.NUM, reply.num)),
    quoteId: text(firstNonEmpty(reply.quoteId, reply.quote_id)),
    at: Date.now(),
  };
  appEvents.emit(OPERATIONS_MUTATION_EVENT, mutation);
  return true;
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

/** The version of the last published mutation; who keeps a copy of money data beside it can tell when it is old. */
export function getOperationsMutationVersion(): number {
  return version;
}
