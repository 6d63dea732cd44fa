import { createOwnedStore } from "../../../../frame/ownedStore";
import { createLatestOnly } from "../../../../lib/latestOnly";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { OzmoStoreCategory, OzmoStoreItem } from "../catalog/catalog";
import type { TypedFields } from "./inputs";
import type { OzmoStoreOrder } from "./order";
import type { OzmoStoreQuote } from "./quote";

export type OzmoTab = "services" | "orders";

/** A payment whose outcome isn't known. */
interface UncertainPayment {
  quoteId: string;
  /** The server's id of the order; empty if the reply didn't name it. */
  orderId: string;
  /** The idempotency key of its open order. */
  openOrderId: string;
}

export interface OzmoStoreState {
  tab: OzmoTab;
  items: readonly OzmoStoreItem[];
  categories: readonly OzmoStoreCategory[];
  /** Whether the store is open; null until the server has told. */
  enabled: boolean | null;
  loading: boolean;
  searchText: string;
  /** The open category; empty for none. */
  categoryId: string;
  /** The running action of the order flow. */
  busy: "" | "quote" | "pay" | "inspect";
  /** The notice about a price, a payment or the catalogue. */
  message: string;
  selected: OzmoStoreItem | null;
  isSheetOpen: boolean;
  fields: TypedFields;
  /** As typed. */
  quantity: string;
  quote: OzmoStoreQuote | null;
  /** While there is one, no price can be requested and nothing can be paid. */
  uncertain: UncertainPayment | null;
  /** Newest first. */
  orders: readonly OzmoStoreOrder[];
  /** Whether the first page of orders was loaded. */
  isHistoryRead: boolean;
  /** Why the last page of orders could not be read. */
  historyProblem: string;
  historyBusy: boolean;
  /** The cursor of the next older page; empty at the end. */
  historyCursor: string;
  /** The expanded order. */
  activeOrder: OzmoStoreOrder | null;
}

const EMPTY_STORE: OzmoStoreState = {
  tab: "services",
  items: [],
  categories: [],
  enabled: null,
  loading: true,
  searchText: "",
  categoryId: "",
  busy: "",
  message: "",
  selected: null,
  isSheetOpen: false,
  fields: {},
  quantity: "1",
  quote: null,
  uncertain: null,
  orders: [],
  isHistoryRead: false,
  historyProblem: "",
  historyBusy: false,
  historyCursor: "",
  activeOrder: null,
};

export type OzmoStore = ReturnType<typeof createStoreState>;

export const createStoreState = () => ({
  ...createOwnedStore(EMPTY_STORE),
  /** Starts again whenever the user opens something else, so that no late reply takes over the screen. */
  turns: createLatestOnly(),
});

export interface OzmoOwner {
  scope: AccountScope;
  region: string;
}
