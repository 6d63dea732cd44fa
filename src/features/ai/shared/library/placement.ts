import { isFresh } from "../../../../lib/dates";
import { correctedNow } from "../../../../services/serverClock";
import type { AiOrderRecord } from "./followOrders";

type Judged = Pick<AiOrderRecord, "wasNeverPlaced" | "isRefused" | "checkedAt">;

/**
 * Whether an order was placed, as far as the phone knows. Only this function reads these three fields. "never placed": the
 * server doesn't know the order. "refused": the server has refused it, and hasn't described it since.
 */
export function placementOf({
  wasNeverPlaced,
  isRefused,
  checkedAt,
}: Judged): "not known yet" | "placed" | "never placed" | "refused" {
  if (checkedAt && !wasNeverPlaced) return "placed";
  if (isRefused) return "refused";
  return wasNeverPlaced ? "never placed" : "not known yet";
}

export const isPlaced = (order: Judged): boolean => placementOf(order) === "placed";

/** Nothing was paid for the order, unless its outcome is still being checked. */
export const isUnplaced = (order: Judged): boolean =>
  ["never placed", "refused"].includes(placementOf(order));

const MAX_DELAY_MS = 10 * 60 * 1000;

/**
 * The server doesn't have the order, but the network may have delayed its request. Until that can't arrive any more, the
 * next order must ask about this one.
 */
export const canStillArrive = (order: Judged, sentAt: number): boolean =>
  placementOf(order) === "never placed" && isFresh(sentAt, MAX_DELAY_MS, correctedNow().getTime());
