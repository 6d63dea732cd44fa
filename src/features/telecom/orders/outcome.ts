import type { Outcome, SentOutcome } from "../../../frame/payOnce";
import type { OpenOrder } from "../../../services/openOrders";
import type { Debtor } from "./credit/creditSale";
import type { TelecomOrderRequest } from "./request";

export type TelecomOrder = OpenOrder<TelecomOrderRequest>;
export type SentOrder = SentOutcome<TelecomOrderRequest>;

/** The debt of an order that was sold on credit, once the order's reply has come. */
export interface OrderDebt extends Debtor {
  /** "unrecorded": the order was paid, but the debts book refused the debt. "none": nothing was sold. */
  state: "recorded" | "unrecorded" | "open" | "none";
}

/** The outcome of a sent order, as the sheets show it. */
export interface OrderOutcome extends SentOrder {
  /** Null if the order wasn't sold on credit. */
  debt: OrderDebt | null;
}

export type TelecomOutcome = Extract<Outcome, { kind: "unsent" }> | OrderOutcome;
