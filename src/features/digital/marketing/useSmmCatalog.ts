import { useOwnedStore } from "../../../frame/ownedStore";
import { createLatestOnly } from "../../../lib/latestOnly";
import { createSingleFlight } from "../../../lib/singleFlight";
import { createStore } from "../../../lib/store";
import type { UserInfo } from "../../../services/account/userInfo";
import { API } from "../../../services/api";
import { isDone, replyText } from "../../../services/replies";
import { readSmmCategories, type SmmCategory } from "./catalog";
import { getSmmCatalogCacheKey, readSmmCatalogCache, writeSmmCatalogCache } from "./catalogCache";

interface CatalogState {
  categories: readonly SmmCategory[];
  /** The selected platform; empty if there is none. */
  categoryId: string;
  loading: boolean;
  /** Why the list is empty. */
  error: string;
  /** The server's list couldn't be loaded, and an older one is shown. */
  isOutdated: boolean;
}

interface LoadOptions {
  /** Loads without showing it. */
  quiet?: boolean;
  /** Asks the server even if a fresh copy is stored. */
  force?: boolean;
}

export type SmmCatalog = ReturnType<typeof useSmmCatalog>;

/** The platforms and services that the signed-in account can order from. */
export function useSmmCatalog(userInfo: UserInfo | null) {
  const cacheKey = getSmmCatalogCacheKey(userInfo);
  const [state, { setCategoryId, refreshCatalog }] = useOwnedStore(cacheKey, () =>
    createSmmCatalog(cacheKey),
  );
  const selectedCategory = state.categories.find(({ id }) => id === state.categoryId) ?? null;
  return { ...state, selectedCategory, setCategoryId, refreshCatalog };
}

const singleFlight = createSingleFlight();

/** The list is long, so it goes on loading after the screen was left and is stored for the next visit. */
const fetchOnce = (cacheKey: string) =>
  singleFlight(cacheKey, async () => {
    const reply = await API.getSmmCatalog();
    if (isDone(reply)) await writeSmmCatalogCache(cacheKey, reply.categories);
    return reply;
  });

export function createSmmCatalog(cacheKey: string) {
  const store = createStore<CatalogState>({
    categories: [],
    categoryId: "",
    loading: true,
    error: "",
    isOutdated: false,
  });
  const { snapshot, subscribe, update } = store;
  const loads = createLatestOnly();

  function show(categories: readonly SmmCategory[]): readonly SmmCategory[] {
    const { categoryId } = snapshot();
    const isKept = categories.some(({ id }) => id === categoryId);
    update({
      categories,
      categoryId: isKept ? categoryId : (categories[0]?.id ?? ""),
      error: "",
      isOutdated: false,
    });
    return categories;
  }

  /** Resolves to the loaded list; to null if loading failed or a newer load has started. Never rejects. */
  async function refreshCatalog({ quiet = false, force = true }: LoadOptions = {}) {
    const isNewest = loads.start();
    if (!quiet) update({ loading: true });
    const categories = await load(force, isNewest);
    // A quiet load that has replaced a visible one must end its spinner, too.
    if (isNewest()) update({ loading: false });
    return categories;
  }

  async function load(force: boolean, isNewest: () => boolean): Promise<readonly SmmCategory[] | null> {
    const stored = await readSmmCatalogCache(cacheKey);
    if (!isNewest()) return null;
    if (stored.categories.length) {
      if (!snapshot().categories.length) show(stored.categories);
      if (!force && stored.isFresh) return stored.categories;
    }

    const reply = await fetchOnce(cacheKey);
    if (!isNewest()) return null;
    if (isDone(reply)) return show(readSmmCategories(reply.categories));
    if (snapshot().categories.length) update({ isOutdated: true });
    else update({ error: replyText(reply, "تعذر تحميل الخدمات.") });
    return null;
  }

  return {
    snapshot,
    subscribe,
    refreshCatalog,
    setCategoryId: (categoryId: string) => update({ categoryId }),
    open() {
      void refreshCatalog({ force: false });
      return () => void loads.start();
    },
  };
}
