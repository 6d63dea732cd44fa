import { createOwnedStore } from "../../../../frame/ownedStore";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { SmmService } from "../catalog";
import { isSameOrder, type SmmOrder } from "../order";
import type { SmmOrdersFeed } from "../useSmmOrdersFeed";
import type { SmmQuote } from "./quote";

/** The sheet shows the order if there is one, else the quote, else the form of the service. */
export interface SheetState {
  isOpen: boolean;
  service: SmmService | null;
  link: string;
  quantity: string;
  quote: SmmQuote | null;
  /** The notice below the quote while the outcome of its order is unknown; else empty. */
  unconfirmed: string;
  order: SmmOrder | null;
  /** The running action: "quote", "execute", or "refresh:", "cancel:" or "refill:" and the order's id. */
  busy: string;
}

/** Whether an action is running that must end before the next one. A refresh blocks nothing. */
export const isActing = (busy: string): boolean => busy !== "" && !busy.startsWith("refresh:");

export const EMPTY_FORM = {
  service: null,
  link: "",
  quantity: "",
  quote: null,
  unconfirmed: "",
} as const;

export interface SheetOwner {
  scope: AccountScope;
  feed: Pick<SmmOrdersFeed, "refresh" | "upsert">;
  /** Shows the list of orders. */
  showOrders: () => void;
}

export type SheetStore = ReturnType<typeof createSheetStore>;

export function createSheetStore({ feed }: SheetOwner) {
  const store = createOwnedStore<SheetState>({ ...EMPTY_FORM, isOpen: false, order: null, busy: "" });
  const { snapshot, update } = store;
  return {
    ...store,
    release(task: string): void {
      if (snapshot().busy === task) update({ busy: "" });
    },
    /** Puts a newer copy of an order into the list, and into the sheet if that shows it. */
    takeOrder(order: SmmOrder): void {
      feed.upsert(order);
      if (isSameOrder(snapshot().order, order)) update({ order });
    },
  };
}
