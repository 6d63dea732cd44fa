import { createOwnedStore } from "../../../../frame/ownedStore";
import { createLatestOnly } from "../../../../lib/latestOnly";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { OzmoStoreCategory, OzmoStoreItem } from "../catalog/catalog";
import type { TypedFields } from "./inputs";
import type { OzmoStoreOrder } from "./order";
import type { OzmoStoreQuote } from "./quote";

export type OzmoTab = "services" | "orders";

/** A payment whose outcome isn't known. */
export interface UncertainPayment {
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
  /** The store is open; null until the server has told. */
  enabled: boolean | null;
  loading: boolean;
  searchText: string;
  /** The category that is looked through; empty for none. */
  categoryId: string;
  /** The one action of the order flow that runs. */
  busy: "" | "quote" | "pay" | "inspect";
  /** What the screen has to say about a price, a payment or the catalogue. */
  message: string;
  selected: OzmoStoreItem | null;
  isSheetOpen: boolean;
  fields: TypedFields;
  /** As typed. */
  quantity: string;
  quote: OzmoStoreQuote | null;
  /** As long as there is one, nothing can be priced or paid. */
  uncertain: UncertainPayment | null;
  /** Newest first. */
  orders: readonly OzmoStoreOrder[];
  /** The server has told which orders there are. */
  isHistoryRead: boolean;
  /** Why the last page of orders could not be read. */
  historyProblem: string;
  historyBusy: boolean;
  /** Of the next older page; empty at the end. */
  historyCursor: string;
  /** The one that is shown in full. */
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
  /** Starts whenever the person turns to something else, so that no late answer takes the screen over. */
  turns: createLatestOnly(),
});

/** Whose store it is. */
export interface OzmoOwner {
  scope: AccountScope;
  region: string;
}
