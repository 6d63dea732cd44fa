/*
 * Binds the crypto wallet's requests to one `request` function. Reads are GET requests with their
 * parameters in the path; quotes and orders send a body.
 */
import type { RequestOperation } from "../replies";
import type { PaidOrder } from "./paidOrder";

const WALLET = "/api/crypto/v2";

export const cryptoApi = (request: RequestOperation) => ({
  cryptoBalances: () => request(`${WALLET}/balances`, {}, "GET"),
  cryptoServices: (kind: "deposit" | "send") => request(`${WALLET}/services/${kind}`, {}, "GET"),
  cryptoOperations: (limit: number) => request(`${WALLET}/operations?limit=${limit}`, {}, "GET"),
  cryptoOperation: (id: string) => request(`${WALLET}/operations/${id}`, {}, "GET"),
  cryptoDeposit: <Order extends PaidOrder<"client_request_id">>(body: Order) =>
    request(`${WALLET}/deposit`, body),
  cryptoFxQuote: (body: object) => request(`${WALLET}/fx/quote`, body),
  // The one key goes out under both names. `client_trx_id` comes after the spread, so it replaces
  // any that the body carried: with `client_request_id` "r-1", both are "r-1".
  cryptoFxExecute: <Order extends PaidOrder<"client_request_id">>(body: Order) =>
    request(`${WALLET}/fx/execute`, { ...body, client_trx_id: body.client_request_id }),
  cryptoSendQuote: (body: object) => request(`${WALLET}/send/quote`, body),
  cryptoSend: <Order extends PaidOrder<"client_request_id">>(body: Order) =>
    request(`${WALLET}/send`, { ...body, client_trx_id: body.client_request_id }),
});
