import { perAccount, type Account } from "./accounts";

export type Route = "south" | "north";

/** One row of the finance report, as the app reads it. */
export interface OperationRow {
  uid: string;
  ref: string;
  public_reference: string;
  ts: string;
  title: string;
  category: string;
  kind: "debit" | "credit" | "refund" | "adjust" | "neutral";
  status: "success" | "pending" | "failed" | "refunded" | "cancelled";
  amount_yer: number;
  balance_after: number;
  target: string;
  route: Route | "";
  /** Details that only some operations have, such as the offer, the label and the customer. */
  [detail: string]: unknown;
}

export interface Operation {
  at: number;
  row: OperationRow;
  /** The status that the operator reports on each route. Without one, the row's status counts. */
  operatorStatus: Partial<Record<Route, string>>;
}

export interface Movement {
  title: string;
  category: string;
  kind: OperationRow["kind"];
  /** Positive, except for an adjustment, which can be negative. */
  amount: number;
  target?: string;
  status?: OperationRow["status"];
  /** Empty if the app has to find out. */
  route?: Route | "";
  at?: number;
  details?: Record<string, unknown>;
}

/** Oldest first. */
export const operationsOf = perAccount<Operation[]>(() => []);

const DIRECTION = { debit: -1, credit: 1, refund: 1, adjust: 1, neutral: 0 };

let booked = 0;

/** Changes the account's balance. Nothing else does, so every change has a row with the balance after it. */
export function book(account: Account, movement: Movement): OperationRow {
  const { title, category, kind, target = "", status = "success", route = "", details = {} } = movement;
  // Rounded first, so that a transfer changes both accounts by the same amount.
  const amount = toMoney(movement.amount);
  account.balance = toMoney(account.balance + DIRECTION[kind] * amount);
  booked += 1;
  const at = movement.at ?? Date.now();
  const reference = String(7_318_000_000 + booked * 37);
  const row: OperationRow = {
    uid: `op-${reference}`,
    ref: reference,
    public_reference: reference,
    ts: writtenTime(at),
    ...{ title, category, kind, status, target, route },
    amount_yer: amount,
    balance_after: account.balance,
    ...details,
  };
  operationsOf(account).push({ at, row, operatorStatus: {} });
  return row;
}

export function findOperation(account: Account, reference: string): Operation | undefined {
  return operationsOf(account).find(({ row }) => row.ref === reference);
}

/** Decides a pending operation. If it has failed, its money is refunded. */
export function settleOperation(account: Account, operation: Operation, isDone: boolean) {
  const { row } = operation;
  row.status = isDone ? "success" : "failed";
  if (isDone || row.kind !== "debit") return;
  const { category, target, amount_yer: amount } = row;
  book(account, { title: `استرجاع: ${row.title}`, category, kind: "refund", amount, target });
}

export function writtenTime(at: number): string {
  return new Date(at).toISOString().slice(0, 19).replace("T", " ");
}

export function toMoney(amount: number): number {
  return Math.round((amount + Number.EPSILON) * 1000) / 1000;
}
