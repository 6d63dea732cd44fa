import type { AiOrderRecord } from "./followOrders";

/**
 * Whether an order was placed, as far as the phone knows. "refused": the server refused it. "never placed": the server
 * doesn't know it, but its request may still arrive.
 */
export type Placement = "not known yet" | "placed" | "never placed" | "refused";

/** Nothing else reads these three fields. They must stay, as phones have stored them. */
export function placementOf({
  wasNeverPlaced,
  isRefused,
  checkedAt,
}: Pick<AiOrderRecord, "wasNeverPlaced" | "isRefused" | "checkedAt">): Placement {
  if (checkedAt && wasNeverPlaced !== true) return "placed";
  if (isRefused === true) return "refused";
  return wasNeverPlaced === true ? "never placed" : "not known yet";
}
