import { createLatestOnly } from "../../../../lib/latestOnly";
import { storage } from "../../../../platform/storage";
import { API } from "../../../../services/api";
import type { OzmoStoreItem } from "../catalog/catalog";
import { loadOzmoCatalog } from "../catalog/loadOzmoCatalog";
import type { OzmoOwner, OzmoStore, OzmoStoreState } from "./storeState";

/** Finds a product and fills in what it asks for. */
export function createShopping({ snapshot, update, capture, turns }: OzmoStore, owner: OzmoOwner) {
  const loads = createLatestOnly();
  const edits = createLatestOnly();

  /** What is priced or paid stays as it is until the answer has come. */
  const isLocked = () => ["quote", "pay"].includes(snapshot().busy);

  /** A price holds for what it was asked for. */
  function edit(change: Partial<OzmoStoreState>): void {
    if (isLocked()) return;
    edits.start();
    update({ ...change, quote: null });
  }

  function turnTo(change: Partial<OzmoStoreState>): void {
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
      // On a slow line the last page may be minutes away. Until then a list that is longer stays.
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
    search: (searchText: string) => turnTo({ searchText, ...(searchText.trim() && { categoryId: "" }) }),
    openCategory: (categoryId: string) => turnTo({ categoryId }),
    showCategories: () => turnTo({ categoryId: "", searchText: "" }),

    openService(selected: OzmoStoreItem): void {
      turns.start();
      edit({ selected, isSheetOpen: true, fields: {}, quantity: "1", message: "" });
    },
    closeService,
    changeField: (key: string, typed: string) => edit({ fields: { ...snapshot().fields, [key]: typed } }),
    changeQuantity: (quantity: string) => edit({ quantity }),

    /** One step back; false when there is none. What is priced or paid keeps its sheet. */
    back(): boolean {
      const { tab, isSheetOpen, categoryId } = snapshot();
      if (tab !== "services" || !(isSheetOpen || categoryId)) return false;
      if (isSheetOpen) closeService();
      else turnTo({ categoryId: "" });
      return true;
    },
  };
}
