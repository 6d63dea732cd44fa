import { useIsPast } from "../../ai/shared/useIsPast";
import { hasAssistantEnded } from "../engine";
import type { SentOrder } from "./orders/orderReference";

/** A song waits no longer than this for its better lyrics. */
const MAX_WAIT_MS = 180_000;

/**
 * The status of the better lyrics that were ordered for a song. "awaited": they were just paid for, and a song ordered
 * before they arrive would be sung with the old ones. "open": they may take long, or there may be no such order.
 */
export type Improvement = "awaited" | "open" | "ready" | "failed";

export function useImprovement(order: SentOrder | null): Improvement | null {
  const isLate = useIsPast((order?.sentAt ?? 0) + MAX_WAIT_MS, MAX_WAIT_MS);
  if (!order) return null;
  if (order.status === "success") return "ready";
  if (hasAssistantEnded(order)) return "failed";
  return order.status === "processing" && !order.isUnconfirmed && !isLate ? "awaited" : "open";
}
