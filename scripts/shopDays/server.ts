import type { AddressInfo } from "node:net";
import { ACTIONS } from "../../sandbox/control/actions";
import { walletOf } from "../../sandbox/crypto/wallet";
import { text } from "../../sandbox/http/body";
import { ownAddress } from "../../sandbox/http/ownAddress";
import { readIncoming } from "../../sandbox/http/incoming";
import { createServer } from "../../sandbox/server";
import { accountByPhone, type Account } from "../../sandbox/state/accounts";
import { operationsOf, type OperationRow } from "../../sandbox/state/ledger";
import { PAID_PATHS } from "../../src/services/requests/paidPaths";

/** One order as it reached the server. */
export interface ReceivedOrder {
  /** The phone that sent it. */
  phone: string;
  path: string;
  /** The same for an order that is sent again. */
  id: string;
  /** The wallet's movements that this request caused, refunds included. */
  booked: Movement[];
  /** The reply said that the result comes later. */
  isPending: boolean;
  isRefused: boolean;
}

export interface Movement {
  kind: OperationRow["kind"] | "dollars";
  amount: number;
  reference: string;
}

const SAYS_PENDING = /"(pending|uncertain)":true|"status":"processing"/;

/** Tells the server which phone sends a request. */
export const PHONE_HEADER = "x-shop-phone";

/** Starts the sandbox server in this process, so that its ledger can be read directly. */
export async function startServer(repeats: string) {
  const server = createServer();
  const received: ReceivedOrder[] = [];
  const orders = new WeakMap<object, ReceivedOrder>();
  const { phone } = ACTIONS.account!({ balance: 5_000_000 });
  ACTIONS.repeats!({ phone, kind: repeats });
  const account = accountByPhone(text(phone))!;
  walletOf(account).dollars = 10_000;

  // The endpoint runs inside `goOn`, and nothing can come between.
  server.addHook("preHandler", (request, _reply, goOn) => {
    const incoming = readIncoming(request);
    const { path, body } = incoming;
    if (!PAID_PATHS.get(path)?.isOrder) return goOn();
    const known = new Set(movementsOf(account).map(({ reference }) => reference));
    goOn();
    const order = {
      phone: incoming.header(PHONE_HEADER),
      path,
      id: text(
        body.requestId ??
          body.client_request_id ??
          body.quoteToken ??
          body.quoteId ??
          body.intentToken ??
          body.client_trx_id,
      ),
      booked: movementsOf(account).filter(({ reference }) => !known.has(reference)),
      isPending: false,
      isRefused: false,
    };
    received.push(order);
    orders.set(request, order);
  });
  // Isn't called if the connection breaks.
  server.addHook("onSend", (request, _reply, payload, goOn) => {
    const order = orders.get(request);
    if (order && typeof payload === "string") {
      order.isPending = SAYS_PENDING.test(payload);
      order.isRefused = !order.isPending && payload.includes('"success":false');
    }
    goOn(null, payload);
  });

  await server.listen({ host: "127.0.0.1", port: 0 });
  const { port } = server.server.address() as AddressInfo;
  ownAddress.origin = `http://127.0.0.1:${port}`;
  return {
    address: ownAddress.origin,
    account,
    received,
    /** The rials that moved, oldest first. */
    ledger: () => operationsOf(account).map(({ row }) => ({ kind: row.kind, amount: row.amount_yer })),
    async stop() {
      server.server.closeAllConnections();
      await server.close();
    },
  };
}

export type Server = Awaited<ReturnType<typeof startServer>>;

/** Dollars that were sent aren't in the ledger. */
function movementsOf(account: Account): Movement[] {
  const rials = operationsOf(account).map(({ row }) => ({
    kind: row.kind,
    amount: row.amount_yer,
    reference: row.ref,
  }));
  const sends = walletOf(account).operations.filter(({ direction }) => direction === "send");
  return [
    ...rials,
    ...sends.map(({ id, debited_usd = 0 }) => ({
      kind: "dollars" as const,
      amount: debited_usd,
      reference: id,
    })),
  ];
}
