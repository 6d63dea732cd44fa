import { isRecord, parseJson, type Values } from "../../lib/values";
import type { HttpReply } from "../../platform/http";
import { notifyOperationsMutationFromResponse } from "../operations/mutations";
import { attachOperationReference } from "../operations/references";
import {
  HTTP_FAILURE,
  isCopyRefused,
  isDone,
  NO_REASON,
  saysNeither,
  type ReplyEnvelope,
  type RequestOptions,
} from "../replies";
import { captureOwner } from "../session/owner";
import { reportSessionRejection } from "../session/rejection";
import { deferredSessionResponse } from "../session/secureSession";
import { noteServerDate } from "../serverClock";
import { beginWork } from "../workUnderWay";
import { stableStringify } from "./canonicalJson";
import { getWorkerBaseUrl } from "./config";
import { fetchWithTimeout, RequestTimeoutError } from "./fetchWithTimeout";
import {
  getRequestTimeoutMs,
  isPaidOrder,
  RENEWAL_EXEMPT_ENDPOINTS,
  shouldAttachOperationReference,
} from "./paths";
import { refreshAuthSession } from "./renewal";
import { withRequestId } from "./requestId";
import { signRequest } from "./signRequest";

interface ServerReply {
  status: number;
  ok: boolean;
  /** Null if the body isn't a JSON object. */
  body: Values | null;
}

/** The phone keeps replies by their address, so the next account would get those of the last one. */
const NOT_KEPT = { "Cache-Control": "no-cache, no-store" };

const COPY_REFUSED = {
  order: "انقطع الاتصال أثناء الطلب ولم تصل نتيجته. تحقق منها قبل إعادة المحاولة.",
  other: "انقطع الاتصال قبل وصول الرد. أعد المحاولة.",
};

/** Sends one signed request to the API server. Never rejects: every failure is a reply with `success` false. */
export async function workerRequest(
  endpoint: string,
  body: object = {},
  method = "POST",
  options: RequestOptions = {},
): Promise<ReplyEnvelope> {
  const worker_url = getWorkerBaseUrl();
  const target = endpoint.startsWith("/") ? endpoint : `/${endpoint}`;
  const isSameOwner = captureOwner();
  const endWork = isPaidOrder(target) ? beginWork() : undefined;
  try {
    const reply = await exchange(worker_url, target, body, (method || "POST").toUpperCase(), options);
    // If no renewal was allowed, the session may only have expired: the reply is the same.
    if (!options.skipRefresh && isSameOwner()) reportSessionRejection(reply);
    if (!isCopyRefused(reply)) return reply;
    return { ...reply, error: COPY_REFUSED[isPaidOrder(target) ? "order" : "other"] };
  } catch (error) {
    const failure = connectionFailure(error instanceof RequestTimeoutError);
    notifyOperationsMutationFromResponse(target, failure);
    return { ...failure, endpoint: target, worker_url };
  } finally {
    endWork?.();
  }
}

async function exchange(
  worker_url: string,
  endpoint: string,
  givenBody: object,
  method: string,
  options: RequestOptions,
): Promise<ReplyEnvelope> {
  const isSameOwner = captureOwner();
  const path = new URL(endpoint, "https://api.invalid").pathname;
  const body = method === "POST" ? await withRequestId(givenBody) : givenBody;
  const bodyString = method === "POST" ? (stableStringify(body) ?? "") : "";

  const mayRenew = !options.skipRefresh && !RENEWAL_EXEMPT_ENDPOINTS.has(path);
  const signed = await signRequest({ method, path, bodyString, isSameOwner, mayRenew });
  if ("unsendable" in signed) return signed.unsendable;
  const { headers, accessToken } = signed;

  const reply = await fetchWithTimeout(
    worker_url + endpoint,
    { method, headers: { ...headers, ...NOT_KEPT }, body: method === "POST" ? bodyString : undefined },
    getRequestTimeoutMs(path),
    readReply,
  );
  if (!reply.body) {
    const error = "استجابة غير صالحة من السيرفر.";
    const failure = { success: false, error, status: reply.status, invalid_response: true };
    notifyOperationsMutationFromResponse(path, failure);
    return { ...failure, worker_url };
  }

  const sessionExpired = Number(reply.body.RC) === 24 && reply.status === 401;
  if (sessionExpired && accessToken && mayRenew) {
    const renewal = isSameOwner() ? await refreshAuthSession(accessToken) : null;
    // Another account may be signed in by now, and would pay for the repeated request.
    if (!isSameOwner()) return { ...deferredSessionResponse({ session_changed: true }), worker_url };
    if (renewal?.success !== true || !renewal.auth) return { ...renewal, worker_url };
    // The first attempt did reach the server.
    const { unsent, ...repeated } = await workerRequest(endpoint, body, method, { skipRefresh: true });
    return repeated;
  }

  // An empty reply doesn't tell an order's outcome.
  const told = isPaidOrder(path) && !Object.keys(reply.body).length ? { invalid_response: true } : reply.body;
  const fields = shouldAttachOperationReference(path) ? attachOperationReference(told) : told;
  const answer = envelope(method, reply, fields, worker_url);
  notifyOperationsMutationFromResponse(path, { ...answer, httpStatus: reply.status });
  return answer;
}

/**
 * Rejects if the body breaks off, as that is a failed exchange. A complete body that isn't a JSON object is an invalid
 * reply.
 */
async function readReply(reply: HttpReply): Promise<ServerReply> {
  noteServerDate(reply.headers.get("date"));
  const body = parseJson(await reply.text());
  return { status: reply.status, ok: reply.ok, body: isRecord(body) ? body : null };
}

/** The server's fields come last, so that they win, except for `httpStatus`. */
function envelope(method: string, reply: ServerReply, fields: Values, worker_url: string): ReplyEnvelope {
  const { status } = reply;
  const failure = (fallback: string) => ({ success: false, error: fields.RD || fallback, RC: fields.RC });

  const refused = (fallback: string) => ({
    ...failure(fallback),
    status,
    worker_url,
    ...fields,
    httpStatus: status,
  });

  if (Number(fields.RC) === 24) return refused("الجلسة غير موثوقة. يرجى تسجيل الدخول من جديد.");
  if (!reply.ok) return refused(`${HTTP_FAILURE} ${status}`);
  if (method === "GET") return { ...fields, worker_url };
  if (isDone(fields)) return { success: true, worker_url, ...fields };
  const undecided = saysNeither(fields) && { undecided: true };
  return { ...failure(NO_REASON), worker_url, ...fields, ...undecided };
}

function connectionFailure(timeout: boolean): ReplyEnvelope {
  const error = timeout
    ? "استغرقت العملية وقتًا أطول من المعتاد. تحقق من سجل العمليات قبل إعادة المحاولة."
    : "تعذر الاتصال بالخدمة، تحقق من الإنترنت وحاول مرة أخرى.";
  return { success: false, network_error: true, timeout, error };
}
