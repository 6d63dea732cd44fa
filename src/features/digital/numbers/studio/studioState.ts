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
  /** Why the server refused the last request to buy, whose order stays open; else empty. */
  refusal: string;
  /** Newest first. */
  orders: readonly VirtualNumberOrder[];
  /** How the last load of the list went: unless it is known, an empty one says nothing. */
  ordersStatus: "waiting" | "failed" | "known";
  ordersLoading: boolean;
  /** The number that has a card of its own, since it was bought here or opened in the list. */
  activeOrder: VirtualNumberOrder | null;
  /** The numbers that were asked about often enough: their codes come only to who asks. */
  unwatchedIds: readonly string[];
  /** A number was bought a moment ago, and whoever did it may not have seen that yet. */
  isPurchaseUnread: boolean;
  quoting: boolean;
  buying: boolean;
  refreshing: boolean;
  cancelling: boolean;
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
  refreshing: false,
  cancelling: false,
};

export type StudioStore = OwnedStore<StudioState>;

/** Whose numbers these are, and what a purchase does beside them. */
export interface StudioOwner {
  scope: AccountScope;
  /** The person is to see the bought numbers. */
  showOrders: () => void;
}
