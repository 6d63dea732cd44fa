import type { Account } from "../state/accounts";
import type { Session } from "../state/sessions";
import { text, type Body } from "./body";
import { refuse, type FileReply, type Reply } from "./replies";

/** Changes how the reply reaches the phone. */
export interface Connection {
  /** The request is carried out, but the connection breaks before the reply. */
  breakConnection(): void;
  delayAnswer(ms: number): void;
}

/** One request of a signed-in account. */
export interface Call extends Connection {
  account: Account;
  session: Session;
  path: string;
  /** The address at which the phone reached this server, for links to its files. */
  origin: string;
  body: Body;
}

/** Endpoints are synchronous, so requests can't interfere with each other. */
export type Endpoint = (call: Call) => Reply | FileReply;

type Route = `${"GET" | "POST"} /api/${string}`;
export type Endpoints = Record<Route, Endpoint>;
export type PublicEndpoints = Record<Route, (body: Body) => Reply>;

interface FirstOrder {
  content: string;
  result: () => Reply | FileReply;
}

const firstOrders = new Map<string, FirstOrder>();

/**
 * For endpoints that move money. A repeated `client_trx_id` gets its first result, also if that was a refusal. If one
 * of `orderFields` has changed, it is another order and is refused. So leave out fields that may change within an
 * order, such as its confirmed price.
 */
export function onlyOnce(orderFields: string[], endpoint: Endpoint): Endpoint {
  return (call) => {
    const requestId = text(call.body.client_trx_id);
    if (!requestId) refuse("رقم الطلب مفقود.", {}, 400);
    const key = [call.account.id, call.path, requestId].join(" ");
    const content = JSON.stringify(orderFields.map((field) => call.body[field]));
    const first = firstOrders.get(key) ?? { content, result: runOnce(() => endpoint(call)) };
    firstOrders.set(key, first);
    if (first.content !== content) {
      refuse("رقم الطلب مستخدم لطلب آخر.", { RC: 41, code: "REQUEST_ID_REUSED" }, 409);
    }
    return first.result();
  };
}

/** Runs the task once. The returned function returns its result or throws its refusal, however often it is called. */
export function runOnce<T>(run: () => T): () => T {
  try {
    const reply = run();
    return () => reply;
  } catch (refusal) {
    return () => {
      throw refusal;
    };
  }
}
