import { serverTime } from "../../../lib/dates";
import { serverNow } from "../../../services/serverClock";

/** When a price that has just arrived expires, in epoch ms by the server's clock; Infinity if only the server knows. */
export function quoteEnd(expiresAt: unknown): number {
  const end = serverTime(expiresAt);
  // If a new price seems to have expired already, the server's clock isn't known.
  return end > serverNow() ? end : Infinity;
}

export const hasExpired = ({ endsAt }: { endsAt: number }): boolean => endsAt <= serverNow();
