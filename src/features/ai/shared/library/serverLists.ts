import { serverTime } from "../../../../lib/dates";
import type { AiResultRecord } from "./aiResultRepository";

/** The state of loading the server's list of orders. Until it is there, orders of other phones are missing. */
export type ServerListing = "" | "loading" | "failed";

/** The state of a library whose entries come from the phone and from the server. */
export const libraryStatus = (
  library: { loading: boolean; error: string },
  listing: ServerListing,
  reload: () => unknown,
) => ({
  loading: library.loading || listing === "loading",
  error: library.error || (listing === "failed" ? "تعذر تحميل السجل. تحقق من الاتصال." : ""),
  reload,
});

/** Orders without a time keep their sequence. */
export const newestFirst = <Order extends { createdAt?: unknown }>(orders: readonly Order[]): Order[] =>
  [...orders].sort((one, other) => serverTime(other.createdAt) - serverTime(one.createdAt));

export const NEVER_PLACED = "لم يُنفذ الطلب ولم يُخصم شيء حتى الآن. يمكنك طلبه من جديد.";

/** An order's time is from `correctedNow`, which can differ from the server's time by an hour. */
const CLOCK_ROOM_MS = 60 * 60 * 1000;

interface OrderList {
  /** The server's orders, with the ids that the phone stores them under. */
  listed: readonly { id: string; createdAt?: unknown }[];
  /**
   * The maximum length of the server's list. A shorter list is complete. Without a limit, only an empty list is known
   * to be complete.
   */
  limit?: number;
}

/**
 * An order that the server neither finds nor lists was never placed, if the list goes back far enough: it is complete, or
 * contains an older order. Without that proof, the order may be paid.
 */
export function provesNeverPlaced(
  id: string,
  { listed, limit = 1 }: OrderList,
  stored: readonly AiResultRecord[],
): boolean {
  if (listed.some((order) => order.id === id)) return false;
  if (listed.length < limit) return true;
  const placedAt = serverTime(stored.find((order) => order.id === id)?.createdAt);
  return listed.some((order) => {
    const known = stored.find((own) => own.id === order.id);
    const isOlder = known !== undefined && serverTime(known.createdAt) < placedAt;
    const moment = serverTime(order.createdAt);
    return isOlder || (moment > 0 && moment + CLOCK_ROOM_MS < placedAt);
  });
}
