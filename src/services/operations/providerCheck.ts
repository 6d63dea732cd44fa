/*
 * Asks the server how the provider lists one operation and turns the reply into the status fields
 * of its record. A refresh asks by the known route, or by the southern one, and may ask again for
 * the north. The route of the accepted answer is remembered under the operation's reference, so
 * that later rows without a route get it.
 */
import { toNumber } from "../../lib/numbers";
import { lastNineDigits, text } from "../../lib/text";
import { firstNonEmpty } from "../../lib/values";
import { API } from "../api";
import { isDone, leavesOutcomeOpen, replyText, type ReplyEnvelope } from "../replies";
import { CROSS_REGION_PREFIXES } from "../telecom/policyDocument";
import { isStatusWord, normalizeStatus, type OperationRecord, type OperationStatus } from "./record";
import { rememberRoute, type OperationRoute } from "./routes";

/** What a check with the provider says about an operation. */
export type ProviderCheck = Pick<
  OperationRecord,
  "route" | "routeKnown" | "status" | "remoteStatus" | "statusText" | "checkedAt" | "statusSource"
>;

/**
 * The raw reply stays beside the status, because the refresh also reads its own status word,
 * status text and time.
 */
interface ProviderAnswer {
  status: OperationStatus;
  reply: ReplyEnvelope;
}

/** Rejects if the server doesn't reply with the operation's status, so that a failed check changes nothing. */
export async function refreshProviderBackedOperation(operation: OperationRecord): Promise<ProviderCheck> {
  const knownRoute = operation.routeKnown ? operation.route : "";
  let route: OperationRoute = knownRoute || "south";
  let answer = await checkProviderStatus(operation, route);

  // Without a known route, a failure in the south may only mean that the order went north.
  if (
    !knownRoute &&
    text(answer.reply.status).toLowerCase() === "failed" &&
    supportsNorthFallback(operation)
  ) {
    // If this second check throws, the whole refresh rejects, and the southern failure isn't
    // reported either.
    const northern = await checkProviderStatus(operation, "north");
    // A northern failure doesn't replace the southern one, so the route stays "south" after two
    // failures.
    if (northern.status === "success" || northern.status === "pending") {
      route = "north";
      answer = northern;
    }
  }

  rememberRoute(operation.ref, route);
  return {
    route,
    routeKnown: true,
    status: answer.status,
    remoteStatus: answer.status,
    statusText: text(answer.reply.statusText),
    checkedAt: toNumber(answer.reply.checkedAt) || Date.now(),
    statusSource: "provider",
  };
}

export async function checkProviderStatus(
  operation: OperationRecord,
  route: OperationRoute,
): Promise<ProviderAnswer> {
  const reply = await API.operationStatus({
    operationRef: operation.ref,
    operationKind: operation.category === "digital" ? "digital" : "telecom",
    category: operation.category,
    phone: operation.phone || operation.target,
    route,
    quoteId: text(firstNonEmpty(operation.quoteId, operation.quote_id)),
  });
  const status = answeredStatus(reply);
  if (!status) throw new Error(replyText(reply, "تعذر تحديث هذه العملية الآن."));
  return { status, reply };
}

function answeredStatus(reply: ReplyEnvelope): OperationStatus | null {
  // Comes before the status word is read, so an open outcome gives no answer whatever the other
  // fields say.
  if (leavesOutcomeOpen(reply)) return null;
  const status = text(reply.status);
  // The reply to a refused call has the HTTP status in this field, which isn't the operation's status.
  if (status) return isDone(reply) || isStatusWord(status) ? normalizeStatus(status) : null;
  if (reply.pending) return "pending";
  return isDone(reply) ? "success" : null;
}

/** Numbers whose orders may have gone through the northern provider. */
export function supportsNorthFallback({ category, phone, target }: OperationRecord): boolean {
  // Only the first two of the last nine digits count: "+967 771 234 567" is judged by "77".
  return (
    category === "telecom" && CROSS_REGION_PREFIXES.includes(lastNineDigits(phone || target).slice(0, 2))
  );
}
