import { isFresh } from "../../../../lib/dates";
import { isRecord, type Values } from "../../../../lib/values";
import type { KeyValueStore } from "../../../../platform/storageTypes";
import type { ReplyEnvelope } from "../../../../services/replies";
import { isPersistentAccountScope } from "../../../../services/session/accountScope";
import { readJson, writeJson } from "../../../../services/stored";
import { MAX_PRODUCTS, normalizeOzmoCatalog, written, type OzmoCatalog } from "./catalog";

export interface LoadedOzmoCatalog extends OzmoCatalog {
  /** The store is open. */
  enabled: boolean;
}

type OnPart = (catalog: LoadedOzmoCatalog) => void;

interface LoadOptions {
  /** Posts the body of one page. */
  request: (body: object) => Promise<ReplyEnvelope>;
  storage: KeyValueStore;
  /** The account and its region. */
  scope: string;
  /** Drops the cached catalogue and asks the server. */
  force?: boolean;
  /** Gets the pages so far, at once and after each page except the last. Only the latest caller's is called. */
  onPart?: OnPart;
  now?: number;
}

/** The pages of a list that is loading, or whose loading was cut off. */
interface Pages {
  /** When the first page was requested. */
  startedAt: number;
  products: unknown[];
  categories: Map<string, unknown>;
  /** The part that can be shown; null before the first page. */
  part: LoadedOzmoCatalog | null;
  /** The cursor of the next page. */
  cursor: string;
  cursors: Set<string>;
}

interface Entry {
  /** Null if no list is loading or was cut off. */
  pages: Pages | null;
  onPart: OnPart | undefined;
  value: OzmoCatalog | null;
  cachedAt: number;
  flight: Promise<LoadedOzmoCatalog | null> | null;
  /** Rises with every load, so that an older load can tell that it was replaced. */
  revision: number;
}

export const OZMO_CATALOG_TTL_MS = 48 * 60 * 60 * 1000;
/** A forced load is asked for the newest catalogue, so it only resumes at a page that was lost just now. */
const FORCED_RESUME_MS = 10 * 60 * 1000;
const PAGE_SIZE = 200;
const MAX_PAGES = 10;
const CLOSED: LoadedOzmoCatalog = { enabled: false, items: [], categories: [] };

const entries = new Map<string, Entry>();

const newEntry = (): Entry => ({
  pages: null,
  onPart: undefined,
  value: null,
  cachedAt: 0,
  flight: null,
  revision: 0,
});

const newPages = (startedAt: number): Pages => ({
  startedAt,
  products: [],
  categories: new Map(),
  part: null,
  cursor: "",
  cursors: new Set(),
});

export const ozmoCatalogCacheKey = (scope: string): string => `sv:ozmostore:catalog:v3:${scope || "unbound"}`;

export const validSnapshot = (snapshot: unknown, now: number): boolean =>
  readSnapshot(snapshot, now) !== null;

function readSnapshot(snapshot: unknown, now: number): OzmoCatalog | null {
  if (!isRecord(snapshot) || snapshot.enabled !== true) return null;
  const { cachedAt, items, categories } = snapshot;
  const isUsable =
    typeof cachedAt === "number" && cachedAt > 0 && isFresh(cachedAt, OZMO_CATALOG_TTL_MS, now);
  return isUsable ? normalizeOzmoCatalog(items, categories) : null;
}

/** Runs one load at a time per scope. Resolves to null if a forced load has replaced this one; rejects if it fails. */
export async function loadOzmoCatalog(options: LoadOptions): Promise<LoadedOzmoCatalog | null> {
  const { storage, scope, force = false, onPart, now = Date.now() } = options;
  const key = ozmoCatalogCacheKey(scope);
  const entry = entries.get(key) ?? newEntry();
  entries.set(key, entry);
  entry.onPart = onPart;

  if (force) {
    Object.assign(entry, { value: null, cachedAt: 0, flight: null, revision: entry.revision + 1 });
    await storage.removeItem(key).catch(() => undefined);
  } else {
    const held = readSnapshot({ ...entry.value, enabled: true, cachedAt: entry.cachedAt }, now);
    if (held) return { ...held, enabled: true };
    if (entry.pages?.part) onPart?.(entry.pages.part);
  }
  if (entry.flight) return entry.flight;

  const flight = load(entry, key, { ...options, force, now }).finally(() => {
    if (entry.flight === flight) entry.flight = null;
  });
  entry.flight = flight;
  return flight;
}

async function load(
  entry: Entry,
  key: string,
  { request, storage, scope, force, now }: LoadOptions & { now: number },
): Promise<LoadedOzmoCatalog | null> {
  entry.revision += 1;
  const { revision } = entry;
  const isCurrent = () => entry.revision === revision;
  const isStored = isPersistentAccountScope(scope);

  if (!force && isStored) {
    const snapshot = await readJson(key, storage);
    if (!isCurrent()) return null;
    const stored = readSnapshot(snapshot, now);
    if (stored?.items.length) {
      Object.assign(entry, { value: stored, cachedAt: (snapshot as Values).cachedAt });
      return { ...stored, enabled: true };
    }
  }

  const resumeMs = force ? FORCED_RESUME_MS : OZMO_CATALOG_TTL_MS;
  if (!entry.pages || !isFresh(entry.pages.startedAt, resumeMs, now)) entry.pages = newPages(now);
  const fetched = await fetchCatalog(entry, entry.pages, request, isCurrent);
  // A catalogue without products may be a fault of the server, so the next load asks again.
  if (!fetched?.enabled || !fetched.items.length) return fetched;
  const { categories, items } = fetched;
  Object.assign(entry, { value: { categories, items }, cachedAt: now });
  // Without a stored copy, the next start of the app fetches it again.
  if (isStored) await writeJson(key, { ...fetched, cachedAt: now }, storage).catch(() => undefined);
  return fetched;
}

/** If the last attempt lost a page, this one resumes there. */
async function fetchCatalog(
  entry: Entry,
  pages: Pages,
  request: LoadOptions["request"],
  isCurrent: () => boolean,
): Promise<LoadedOzmoCatalog | null> {
  try {
    while (pages.cursors.size < MAX_PAGES) {
      const { cursor } = pages;
      const reply = await request({ limit: PAGE_SIZE, ...(cursor && { cursor }) });
      if (!isCurrent()) return null;
      if (reply.network_error === true) throw new PageLostError("catalog_unavailable");
      const catalog = addPage(pages, reply);
      if (!pages.cursor || !catalog.enabled) {
        entry.pages = null;
        return catalog;
      }
      pages.part = catalog;
      entry.onPart?.(catalog);
    }
    throw new Error("catalog_incomplete");
  } catch (error) {
    if (isCurrent() && !(error instanceof PageLostError)) entry.pages = null;
    throw error;
  }
}

class PageLostError extends Error {}

/** Returns all pages so far. Without a next cursor, that is the whole list. */
function addPage(pages: Pages, reply: ReplyEnvelope): LoadedOzmoCatalog {
  if (reply.success !== true || !Array.isArray(reply.items) || !Array.isArray(reply.categories)) {
    throw new Error("catalog_unavailable");
  }
  if (reply.enabled !== true) return CLOSED;

  pages.products.push(...(reply.items as unknown[]));
  for (const category of reply.categories.filter(isRecord)) {
    pages.categories.set(written(category.id), category);
  }
  // Further products are left out, so that the search stays fast.
  const isFull = pages.products.length >= MAX_PRODUCTS;
  pages.cursor = typeof reply.nextCursor === "string" && !isFull ? reply.nextCursor : "";
  if (pages.cursors.has(pages.cursor)) throw new Error("catalog_page_repeated");
  if (pages.cursor) pages.cursors.add(pages.cursor);

  const products = pages.products.slice(0, MAX_PRODUCTS);
  const catalog = normalizeOzmoCatalog(products, [...pages.categories.values()]);
  if (!catalog) throw new Error("catalog_invalid");
  return { ...catalog, enabled: true };
}
