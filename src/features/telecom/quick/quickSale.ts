import type { TelecomOrderReply } from "../orders/reply";
import type { QuickOrder } from "./quickOrder";

/** What one way of paying a number contributes to its execution. */
export interface QuickSale {
  executeLabel: string;
  /** Of the prices: new ones have to be seen before a press counts. */
  priceRevision: number;
  /** Everything is chosen. */
  isReady: boolean;
  /** Rejects with a text for the user when the order cannot be made as it stands. */
  prepareOrder: () => Promise<QuickOrder>;
  /** Brings the prices up to date and says what changed; the agent confirms the new price by pressing again. */
  takeNewPrice: (reply: TelecomOrderReply) => Promise<string>;
  /** Clears what must not be sold twice by an idle press. */
  afterSale: () => void;
  successText: string;
  failureText: string;
}
