/*
 * Keeps the video catalogue in a store and loads it when the store is opened. A stored copy no
 * more than a day old is used first; otherwise the server is asked and its answer is stored. The
 * store starts with the built-in catalogue and a failed load leaves the current one in place, so
 * readers always have a catalogue. A refresh skips the stored copy and goes straight to the
 * server.
 */
import { createOwnedStore, useOwnedStore } from "../../../../frame/ownedStore";
import { errorText } from "../../../../lib/errors";
import { createSingleFlight } from "../../../../lib/singleFlight";
import { asRecord, isRecord } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { replyText } from "../../../../services/replies";
import { readJson, writeJson } from "../../../../services/stored";
import { isRefusal } from "../../shared/orderReplies";
import { normalizeCatalogResponse, type AiVideoCatalog } from "./normalizeCatalogResponse";

interface CatalogState {
  catalog: AiVideoCatalog;
  loading: boolean;
  /** Why the last load failed; empty if it didn't. */
  error: string;
}

/** All accounts share one copy. */
const STORAGE_KEY = "@sarvo_ai_video_catalog_cache_v2";
const LIFETIME_MS = 24 * 60 * 60 * 1000;

/** The studio's models, templates and prices. */
export function useAiVideoCatalog() {
  const [state, { reloadCatalog, refreshCatalog }] = useOwnedStore("", createVideoCatalog);
  return { ...state, reloadCatalog, refreshCatalog };
}

export function createVideoCatalog() {
  const store = createOwnedStore<CatalogState>({
    catalog: normalizeCatalogResponse({}),
    loading: true,
    error: "",
  });
  const inOneFlight = createSingleFlight();

  // Clears the old error first, so a retry doesn't show it while loading. Whatever happens,
  // loading ends as false, for which the notice and the tests wait.
  async function load(): Promise<void> {
    store.update({ loading: true, error: "" });
    try {
      store.update({ catalog: (await readCatalogCache()) ?? (await fetchCatalog()) });
    } catch (error) {
      store.update({ error: errorText(error, "تعذر تحميل كتالوج الفيديو.") });
    } finally {
      store.update({ loading: false });
    }
  }

  // Loads and refreshes have separate names, so a refresh isn't mistaken for a running load that
  // may be answered from the stored copy.
  const reloadCatalog = () => inOneFlight("load", load);

  /** The stored copy may contain offers that have ended. If no newer one can be loaded, it stays. */
  const refreshCatalog = () =>
    inOneFlight("refresh", async () => {
      const catalog = await fetchCatalog().catch(() => null);
      if (catalog) store.update({ catalog, error: "" });
    });

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    reloadCatalog,
    refreshCatalog,
    // Doesn't wait for the load; the caller gets the function that closes the store at once.
    open() {
      void reloadCatalog();
      return store.open();
    },
  };
}

/**
 * A refusal is thrown before anything is stored, so it can't replace a good copy. A failed write
 * is ignored: the catalogue is still returned, and merely has to be fetched again next time.
 */
async function fetchCatalog(): Promise<AiVideoCatalog> {
  const reply = await API.getAiVideoCatalog();
  if (isRefusal(reply)) throw new Error(replyText(reply, "تعذر تحميل الكتالوج."));
  const catalog = normalizeCatalogResponse(reply);
  await writeJson(STORAGE_KEY, { savedAt: Date.now(), catalog }).catch(() => undefined);
  return catalog;
}

/**
 * Null sends the caller to the server. Without a usable savedAt the difference is NaN, which fails
 * the comparison, so such a copy counts as out of date.
 */
async function readCatalogCache(): Promise<AiVideoCatalog | null> {
  const { savedAt, catalog } = asRecord(await readJson(STORAGE_KEY));
  // A time further in the future was written with a wrong clock.
  const isFresh = Math.abs(Date.now() - Number(savedAt)) <= LIFETIME_MS;
  return isFresh && isRecord(catalog) ? normalizeCatalogResponse({ catalog }) : null;
}
