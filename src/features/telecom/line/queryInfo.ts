import type { Values } from "../../../lib/values";

/** What the operator says about the line in the number field. */
export interface TelecomQueryInfo {
  state: "idle" | "loading" | "success" | "error";
  /** The number that the operator was asked about; absent while idle. */
  phone?: string;
  /** The reply's data as the server sent it; null in every state but "success". */
  data: Values | null;
  /** "prepaid", "postpaid" or "unknown". */
  accountType: string;
  /** Words for the line's technologies. */
  techBadges: readonly unknown[];
}

export const IDLE_QUERY: TelecomQueryInfo = {
  state: "idle",
  data: null,
  accountType: "unknown",
  techBadges: [],
};
