import { serverTime } from "../../../../lib/dates";
import type { Values } from "../../../../lib/values";
import type { AiResultRecord } from "./aiResultRepository";

/** A server's orders, the newest first. Without their times they stay as the server gave them. */
export const newestFirst = (orders: readonly Values[]): Values[] =>
  [...orders].sort((one, other) => serverTime(other.createdAt) - serverTime(one.createdAt));

interface OrderList {
  /** The ids of the orders that the server lists, as the phone stores them. */
  listed: readonly string[];
  /** How many it lists at most: a shorter list holds all. Where that is not known, only an empty one surely does. */
  limit?: number;
}

/**
 * An order that the server neither finds nor lists was never placed, if the list reaches back to it: it holds all, or
 * one that this phone stored earlier. Nothing less ends an order that may be paid.
 */
export function provesNeverPlaced(
  id: string,
  { listed, limit = 1 }: OrderList,
  stored: readonly AiResultRecord[],
): boolean {
  if (listed.includes(id)) return false;
  if (listed.length < limit) return true;
  const placedAt = serverTime(stored.find((order) => order.id === id)?.createdAt);
  return stored.some((order) => listed.includes(order.id) && serverTime(order.createdAt) < placedAt);
}
