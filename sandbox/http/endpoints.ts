import type { Account } from "../state/accounts";
import type { Session } from "../state/sessions";
import { text, type Body } from "./body";
import { refuse, type FileReply, type Reply } from "./replies";

/** How the answer reaches the phone. */
export interface Connection {
  /** Carries the request out, then lets the connection break instead of answering. */
  breakConnection(): void;
  delayAnswer(ms: number): void;
}

/** One request of a signed-in account. */
export interface Call extends Connection {
  account: Account;
  session: Session;
  path: string;
  /** Where the phone reached this server, for the addresses of its files. */
  origin: string;
  body: Body;
}

/** An endpoint answers at once, so nothing can come between its steps. */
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
 * For whatever moves money: a repeated `client_trx_id` gets its first result, refusals included. The fields say which
 * order it is, so leave out what may change while it stays the same one, such as its confirmed price; an id that comes
 * back with another order is refused.
 */
export function onlyOnce(orderFields: string[], endpoint: Endpoint): Endpoint {
  return (call) => {
    const requestId = text(call.body.client_trx_id);
    if (!requestId) refuse("رقم الطلب مفقود.", {}, 400);
    const key = [call.account.id, call.path, requestId].join(" ");
    const content = JSON.stringify(orderFields.map((field) => call.body[field]));
    const first = firstOrders.get(key) ?? { content, result: settle(() => endpoint(call)) };
    firstOrders.set(key, first);
    if (first.content !== content) {
      refuse("رقم الطلب مستخدم لطلب آخر.", { RC: 41, code: "REQUEST_ID_REUSED" }, 409);
    }
    return first.result();
  };
}

/** What a piece of work came to, a reply or a refusal, to be handed out as often as asked. */
export function settle<T>(run: () => T): () => T {
  try {
    const reply = run();
    return () => reply;
  } catch (refusal) {
    return () => {
      throw refusal;
    };
  }
}
