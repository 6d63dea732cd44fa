import { text } from "../../../../lib/text";
import { asList, isRecord, type Values } from "../../../../lib/values";

/** One order as the server sends it. All other fields are read where they are shown. */
export interface OzmoStoreOrder extends Values {
  /** Empty if the server sent none. */
  id: string;
  status: string;
}

export const FINAL_STATUSES: readonly string[] = ["completed", "refunded"];

export function readOzmoOrder(value: unknown): OzmoStoreOrder | null {
  return isRecord(value) ? { ...value, id: text(value.id), status: text(value.status) } : null;
}

export const readOzmoOrders = (value: unknown): OzmoStoreOrder[] =>
  asList(value).flatMap((entry) => readOzmoOrder(entry) ?? []);

type Orders = readonly OzmoStoreOrder[];

export const withFirst = (order: OzmoStoreOrder, orders: Orders): Orders => [
  order,
  ...orders.filter(({ id }) => id !== order.id),
];

/** An order that is already in the list keeps its place and is updated from the page. */
export function withOlder(orders: Orders, page: Orders): Orders {
  return [...new Map([...orders, ...page].map((order) => [order.id, order])).values()];
}
