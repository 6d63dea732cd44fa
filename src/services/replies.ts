import { isForUser, text } from "../lib/text";
import { asRecord, firstPresent, isRecord, type Values } from "../lib/values";

/**
 * What every server call resolves to, also after a failure. It contains the server's own fields, too, and if both use a
 * name, the server's value wins. So no field is sure to have the type that it should have.
 */
export interface ReplyEnvelope {
  success?: unknown;
  /** The server's result code, a number or its text: 1 done, 24 session rejected. */
  RC?: unknown;
  /** The server's own text. */
  RD?: unknown;
  /** The text for the user. */
  error?: unknown;
  /** The server's own status, else the HTTP status. */
  status?: unknown;
  /** The HTTP status of a failed reply; never the server's own field. */
  httpStatus?: unknown;
  worker_url?: unknown;
  endpoint?: unknown;
  /** The exchange failed or timed out, so it isn't known whether the server carried the request out. */
  network_error?: unknown;
  timeout?: unknown;
  /** The request never left the phone. */
  unsent?: unknown;
  /** Nothing was decided; the same call may be made again later. */
  retryable?: unknown;
  session_changed?: unknown;
  secure_session_unavailable?: unknown;
  refresh_unavailable?: unknown;
  /** The reply wasn't a JSON object, or lacked what it must contain, such as a renewal's tokens. */
  invalid_response?: unknown;
  /** The server's reply says neither done nor failed; `success: false` was added to it on the phone. */
  undecided?: unknown;
  [field: string]: unknown;
}

/** What sends a request: the signed `workerRequest`, or a test's stand-in for it. */
export type RequestOperation = (
  path: string,
  body?: object,
  method?: string,
  options?: RequestOptions,
) => Promise<ReplyEnvelope>;

export interface RequestOptions {
  /** This call never starts a session renewal. */
  skipRefresh?: boolean;
}

export function isDone(reply: ReplyEnvelope | null | undefined): boolean {
  return reply?.success === true || Number(reply?.RC) === 1;
}

/** The server's own fields say neither done nor failed. */
export const saysNeither = ({ success, RC, error }: ReplyEnvelope): boolean =>
  firstPresent(success, RC) === undefined && !text(error);

/** For calls whose replies don't have to report success: they have failed only if they say so. */
export function hasFailed(reply: ReplyEnvelope): boolean {
  return reply.success === false || (reply.RC !== undefined && Number(reply.RC) === 0);
}

/** The reply's content: the first of these fields that is a record, else the reply itself. */
export function replyData(reply: unknown, records: readonly string[] = ["data", "result"]): Values {
  const fields = asRecord(reply);
  return records.map((name) => fields[name]).find(isRecord) ?? fields;
}

export function httpStatusOf({ httpStatus, status }: ReplyEnvelope): number {
  return Number(httpStatus ?? status);
}

/**
 * True if it isn't known whether the server carried the request out: the exchange failed, the reply can't be read, or
 * the server broke down. A `retryable` reply is certain: the session couldn't be confirmed, so nothing was carried out.
 * For the reply to a paid order, use `orderState`.
 */
export function isUncertain(reply: object | null | undefined): boolean {
  const { retryable, network_error, timeout, invalid_response, ...answer }: ReplyEnvelope = { ...reply };
  return !retryable && Boolean(network_error || timeout || invalid_response || httpStatusOf(answer) >= 500);
}

const REQUEST_REFUSALS = [401, 403, 408, 409, 423, 425, 429];

/**
 * True if the server refused the request as such: it was already used, came too early or had no valid session. HTTP
 * clients send a request again by themselves when its connection breaks, so the refused one may be a copy of one that
 * was carried out.
 */
export function isRequestRefused(reply: ReplyEnvelope): boolean {
  return (
    Boolean(reply.retryable) ||
    Number(reply.RC) === 24 ||
    isCopyRefused(reply) ||
    REQUEST_REFUSALS.includes(httpStatusOf(reply))
  );
}

/** The server got the request twice from the HTTP client. The answer to the first copy was lost. */
export const isCopyRefused = ({ code }: ReplyEnvelope): boolean => code === "NONCE_USED";

/** The server refused the request because of an earlier one, maybe one with the same idempotency key. */
export const isConflict = (reply: ReplyEnvelope): boolean =>
  httpStatusOf(reply) === 409 && !isCopyRefused(reply);

/**
 * True if the reply doesn't tell whether the request was carried out. A refused request doesn't tell either: it may
 * have been a copy.
 */
export function leavesOutcomeOpen(reply: ReplyEnvelope): boolean {
  return isUncertain(reply) || isRequestRefused(reply);
}

/** The error text of a failed reply without a message. `replyText` skips it and returns the caller's fallback. */
export const NO_REASON = "فشل تنفيذ الطلب في النظام.";

/** The error text, before the HTTP status, of a failed reply without `error` and `RD`. Its `message` may say more. */
export const HTTP_FAILURE = "فشل الاتصال بالسيرفر:";

/** The text that the reply has for the user, else the fallback. */
export function replyText(reply: ReplyEnvelope | null | undefined, fallback: string): string {
  const texts = [reply?.error, reply?.RD, reply?.message].filter((value) => typeof value === "string");
  const isUseful = (value: string) => isForUser(value) && value !== NO_REASON;
  const found = texts.map((value) => value.trim()).filter(isUseful);
  return found.find((value) => !value.startsWith(HTTP_FAILURE)) ?? found[0] ?? fallback;
}

/**
 * Why the server refused the request of an order that may have been carried out; empty if the reply contains no reason
 * that helps the user.
 */
export function refusalReason(reply: ReplyEnvelope): string {
  // A copy is refused because the connection broke before the reply.
  if (isCopyRefused(reply)) return "";
  return isRequestRefused(reply) || !(isUncertain(reply) || reply.undecided) ? replyText(reply, "") : "";
}

/** The advice about a refused order, after the reason if there is one. */
export const withRefusal = (refusal: unknown, advice: string): string =>
  [text(refusal), advice].filter(Boolean).join("\n");
