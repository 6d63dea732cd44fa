import type { TelecomOrderReply } from "../orders/reply";
import type { QuickOrder } from "./quickOrder";

/** What the sheet needs from each kind of sale. */
export interface QuickSale {
  executeLabel: string;
  /** Changes with the prices, so that presses are ignored until a new price could be seen. */
  priceRevision: number;
  /** Everything is chosen. */
  isReady: boolean;
  /** Rejects with a text for the user if the order can't be sent. */
  prepareOrder: () => Promise<QuickOrder>;
  /** Brings the prices up to date and says what changed; the agent confirms the new price by pressing again. */
  takeNewPrice: (reply: TelecomOrderReply) => Promise<string>;
  /** Called after a sale and for the next customer's number, so that an accidental press doesn't sell the same again. */
  clearChoice: () => void;
  /** Only the next number clears the choice. */
  staysAfterSale?: boolean;
  successText: string;
  failureText: string;
}
