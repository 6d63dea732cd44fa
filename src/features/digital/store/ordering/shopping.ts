import { createLatestOnly } from "../../../../lib/latestOnly";
import { storage } from "../../../../platform/storage";
import { API } from "../../../../services/api";
import type { OzmoStoreItem } from "../catalog/catalog";
import { loadOzmoCatalog } from "../catalog/loadOzmoCatalog";
import type { OzmoOwner, OzmoStore, OzmoStoreState } from "./storeState";

/** The catalogue, the search and the form of a product. */
export function createStoreShopping({ snapshot, update, capture, turns }: OzmoStore, owner: OzmoOwner) {
  const loads = createLatestOnly();
  const edits = createLatestOnly();

  /** While a price or a payment is being requested, the form can't change. */
  const isLocked = () => ["quote", "pay"].includes(snapshot().busy);

  /** Any change of the form drops the price. */
  function edit(change: Partial<OzmoStoreState>): void {
    if (isLocked()) return;
    edits.start();
    update({ ...change, quote: null });
  }

  function browse(change: Partial<OzmoStoreState>): void {
    turns.start();
    update(change);
  }

  async function load({ force = false } = {}): Promise<void> {
    if (isLocked()) return;
    if (force) edit({});
    const isNewest = loads.start();
    const isStillHere = capture();
    const isUnedited = edits.join();
    update({ loading: true, message: "" });
    const catalog = await loadOzmoCatalog({
      request: API.ozmoStoreServices,
      storage,
      scope: `${owner.scope}:${owner.region}`,
      force,
      // On a slow connection the last page may take minutes. Until then, a longer list stays on the screen.
      onPart: (part) => isStillHere() && part.items.length > snapshot().items.length && update(part),
    }).catch(() => undefined);
    if (isStillHere()) {
      if (catalog) update({ ...catalog, ...(force && isUnedited() && { selected: null }) });
      else if (catalog === undefined && isUnedited()) update({ message: "تعذر تحديث الخدمات حاليًا." });
    }
    if (isNewest()) update({ loading: false });
  }

  const closeService = () => edit({ selected: null, isSheetOpen: false, message: "" });

  return {
    load,

    async refresh(): Promise<void> {
      const isUntouched = turns.join();
      await load({ force: true });
      if (isUntouched()) update({ searchText: "", categoryId: "" });
    },

    /** A search looks through every category. */
    search: (searchText: string) => browse({ searchText, ...(searchText.trim() && { categoryId: "" }) }),
    openCategory: (categoryId: string) => browse({ categoryId }),
    showCategories: () => browse({ categoryId: "", searchText: "" }),

    openService(selected: OzmoStoreItem): void {
      turns.start();
      edit({ selected, isSheetOpen: true, fields: {}, quantity: "1", message: "" });
    },
    closeService,
    changeField: (key: string, typed: string) => edit({ fields: { ...snapshot().fields, [key]: typed } }),
    changeQuantity: (quantity: string) => edit({ quantity }),

    /** One step back; false if there is none. The sheet stays open while a price or a payment is being requested. */
    back(): boolean {
      const { tab, isSheetOpen, categoryId } = snapshot();
      if (tab !== "services" || !(isSheetOpen || categoryId)) return false;
      if (isSheetOpen) closeService();
      else browse({ categoryId: "" });
      return true;
    },
  };
}
