import { useOwnedStore } from "../../../../frame/ownedStore";
import { text } from "../../../../lib/text";
import type { SmmService } from "../catalog";
import type { SmmOrder } from "../order";
import { FINAL_SMM_STATUSES } from "../status";
import { createSmmFollowing } from "./followSmmOrders";
import { createSmmPlacing } from "./placeSmmOrder";
import { createSheetStore, EMPTY_FORM, type SheetOwner } from "./sheetState";

export type SmmOrdering = ReturnType<typeof useSmmOrdering>;

/** The sheet in which services are ordered and orders followed. Another account or region starts with it closed. */
export function useSmmOrdering(owner: SheetOwner, region: unknown) {
  const [state, actions] = useOwnedStore(`${owner.scope}:${text(region)}`, () => createSmmOrdering(owner));
  return { ...state, ...actions };
}

export function createSmmOrdering(owner: SheetOwner) {
  const sheet = createSheetStore(owner);
  const { snapshot, subscribe, open, update } = sheet;
  const placing = createSmmPlacing(sheet, owner);
  const following = createSmmFollowing(sheet);

  /** Only a running payment keeps the sheet open. */
  const isPaying = () => snapshot().busy === "execute";

  function dropAwaited(): void {
    placing.dropAwaitedQuote();
    following.silenceRefreshes();
  }

  return {
    snapshot,
    subscribe,
    open,
    ...placing,
    ...following,

    chooseService(service: SmmService): void {
      dropAwaited();
      placing.chooseService(service);
    },

    openOrder(order: SmmOrder): void {
      dropAwaited();
      placing.dropQuote();
      update({ order, isOpen: true });
      if (!FINAL_SMM_STATUSES.has(order.status)) void following.refreshOrder(order, { quiet: true });
    },

    /** Closes the sheet. Empties the form, unless the sheet shows an order. */
    close(): void {
      if (isPaying()) return;
      dropAwaited();
      update({ isOpen: false, order: null, ...(!snapshot().order && EMPTY_FORM) });
    },

    /** Goes one step back and keeps the typed text for the same service. Returns false if the sheet is closed. */
    back(): boolean {
      const { isOpen, quote, service } = snapshot();
      if (!isOpen) return false;
      if (isPaying()) return true;
      dropAwaited();
      if (quote && service) placing.dropQuote();
      else update({ isOpen: false, order: null });
      return true;
    },
  };
}
