import type { OwnedStore } from "../../../../frame/ownedStore";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { VirtualNumberOrder } from "../order";
import type { VirtualNumberCountry } from "../services";
import type { OpenPurchase } from "./openPurchases";
import type { VirtualNumberQuote } from "./quote";

export interface StudioState {
  selectedCountry: VirtualNumberCountry | null;
  quote: VirtualNumberQuote | null;
  openPurchases: readonly OpenPurchase[];
  /** Why the server refused the request of a purchase that stays open; else empty. */
  refusal: string;
  /** Newest first. */
  orders: readonly VirtualNumberOrder[];
  /** The result of the last load. An empty list only means that there are no orders if this is "known". */
  ordersStatus: "waiting" | "failed" | "known";
  ordersLoading: boolean;
  /** The number in the card above the list. It was just bought, or opened in the list. */
  activeOrder: VirtualNumberOrder | null;
  /** The numbers that the app no longer checks by itself. Their codes only arrive if the agent presses "refresh". */
  unwatchedIds: readonly string[];
  /** A number was just bought, and the agent may not have seen it yet. */
  isPurchaseUnread: boolean;
  quoting: boolean;
  buying: boolean;
  /** The numbers whose codes are being checked because the agent has asked for it. */
  refreshingIds: readonly string[];
  cancellingIds: readonly string[];
}

export const EMPTY_STUDIO: StudioState = {
  selectedCountry: null,
  quote: null,
  openPurchases: [],
  refusal: "",
  orders: [],
  ordersStatus: "waiting",
  ordersLoading: false,
  activeOrder: null,
  unwatchedIds: [],
  isPurchaseUnread: false,
  quoting: false,
  buying: false,
  refreshingIds: [],
  cancellingIds: [],
};

export type StudioStore = OwnedStore<StudioState>;

export interface StudioOwner {
  scope: AccountScope;
  /** Shows the list of bought numbers. */
  showOrders: () => void;
}
