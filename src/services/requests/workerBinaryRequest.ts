import { isWebPage, text } from "../../lib/text";
import { asRecord, firstNonEmpty, parseJson, type Values } from "../../lib/values";
import type { HttpReply } from "../../platform/http";
import { isDone, saysNeither, type ReplyEnvelope } from "../replies";
import { captureOwner } from "../session/owner";
import { reportSessionRejection } from "../session/rejection";
import { deferredSessionResponse } from "../session/secureSession";
import { beginWork } from "../workUnderWay";
import { stableStringify } from "./canonicalJson";
import { getWorkerBaseUrl } from "./config";
import { fetchWithTimeout, RequestTimeoutError } from "./fetchWithTimeout";
import { isPaidOrder } from "./paths";
import { refreshAuthSession } from "./renewal";
import { withRequestId } from "./requestId";
import { signRequest } from "./signRequest";

interface BinaryContent {
  success: true;
  arrayBuffer: ArrayBuffer;
  /** Empty if the reply has none. */
  contentType: string;
  headers: Headers;
  worker_url: string;
}

interface BinaryFailure extends ReplyEnvelope {
  success: false;
}

export type BinaryReply = BinaryContent | BinaryFailure;

interface BinaryRequestOptions {
  timeoutMs?: number;
  /** What the reply's content type must contain. */
  acceptContentTypePrefix?: string;
  /** Called with the share of the reply that has arrived, 0 to 1, if its length is known. */
  onProgress?: (share: number) => void;
}

interface FailedReply {
  success: false;
  status: number;
  data: Values;
  message: string;
}

/** A signed POST whose reply is raw bytes. Never rejects: every failure is a reply with `success` false. */
export async function workerBinaryRequest(
  endpoint: string,
  body: object,
  { timeoutMs = 90_000, acceptContentTypePrefix = "", onProgress }: BinaryRequestOptions = {},
): Promise<BinaryReply> {
  const path = endpoint.startsWith("/") ? endpoint : `/${endpoint}`;
  const worker_url = getWorkerBaseUrl();

  async function readReply(reply: HttpReply): Promise<BinaryContent | FailedReply> {
    const contentType = reply.headers.get("content-type") ?? "";
    if (reply.ok && contentType.toLowerCase().includes(acceptContentTypePrefix)) {
      const length = Number(reply.headers.get("content-length"));
      const arrayBuffer = await reply.arrayBuffer((count) => {
        if (length > 0) onProgress?.(Math.min(1, count / length));
      });
      if (isCutShort(reply.headers, arrayBuffer)) throw new Error("The connection ended within the reply.");
      return { success: true, arrayBuffer, contentType, headers: reply.headers, worker_url };
    }
    const { data, message } = await readErrorPayload(reply);
    return { success: false, status: reply.status, data: reply.ok ? withoutBytes(data) : data, message };
  }

  async function attempt(bodyString: string, mayRenew: boolean): Promise<BinaryReply> {
    const signed = await signRequest({ method: "POST", path, bodyString, isSameOwner, mayRenew });
    if ("unsendable" in signed) return { ...signed.unsendable, success: false };
    const { headers, accessToken, hasSession } = signed;
    if (!hasSession) return { success: false, RC: 24, error: "انتهت الجلسة. يرجى تسجيل الدخول مجددًا." };

    const init = { method: "POST", headers, body: bodyString };
    const reply = await fetchWithTimeout(worker_url + path, init, timeoutMs, readReply);
    if (reply.success) return reply;

    const { status, data, message } = reply;
    if (mayRenew && status === 401 && Number(data.RC) === 24) {
      const renewal = isSameOwner() ? await refreshAuthSession(accessToken) : null;
      // Another account may be signed in by now, and would pay for the repeated request.
      if (!isSameOwner()) return deferred({ session_changed: true, worker_url });
      if (renewal?.success !== true) return { ...renewal, success: false, worker_url };
      const repeated = await attempt(bodyString, false);
      return repeated.success ? repeated : { ...repeated, unsent: false };
    }
    const unreadable = Object.keys(data).length === 0 ? { invalid_response: true } : {};
    return { state: data.status, ...data, success: false, error: message, status, ...unreadable };
  }

  const isSameOwner = captureOwner();
  const endWork = isPaidOrder(path) ? beginWork() : undefined;
  try {
    // Built once, so that the repeat after a renewal is the same request to the server.
    const reply = await attempt(stableStringify(await withRequestId(body)) ?? "", true);
    if (!reply.success && isSameOwner()) reportSessionRejection(reply);
    return reply;
  } catch (error) {
    const timeout = error instanceof RequestTimeoutError;
    const message = timeout ? "استغرقت العملية وقتًا أطول من المعتاد." : "تعذر الاتصال بالخدمة.";
    return { success: false, network_error: true, timeout, error: message };
  } finally {
    endWork?.();
  }
}

/**
 * For a reply with a success status but without the bytes. If it reports success, the server has accepted the request,
 * and the result comes later.
 */
function withoutBytes(data: Values): Values {
  if (isDone(data)) return { ...data, RC: undefined, pending: true };
  return Object.keys(data).length > 0 && saysNeither(data) ? { ...data, undecided: true } : data;
}

/** If the connection breaks, some phones return the part that has arrived as if it were the whole reply. */
function isCutShort(headers: Headers, { byteLength }: ArrayBuffer): boolean {
  return !headers.has("content-encoding") && byteLength < Number(headers.get("content-length"));
}

function deferred(extra: ReplyEnvelope): BinaryFailure {
  return { ...deferredSessionResponse(extra), success: false };
}

/** A failed reply's JSON record, and its text: the whole body if no field has one, unless it is a web page. */
export async function readErrorPayload(reply: HttpReply): Promise<{ data: Values; message: string }> {
  const body = await reply.text().catch(() => "");
  const data = asRecord(parseJson(body));
  const message = text(firstNonEmpty(data.error, data.RD, data.message)) || body;
  const isShowable = message && !isWebPage(message);
  return { data, message: isShowable ? message : `تعذر تنفيذ الطلب. رمز الخطأ: ${reply.status}` };
}
