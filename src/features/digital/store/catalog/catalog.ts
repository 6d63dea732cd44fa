import { asRecord, isRecord, type Values } from "../../../../lib/values";
import { catalogArtworkUrl } from "../../artwork/catalogArtworkUrl";

export interface OzmoStoreCategory {
  id: string;
  name: string;
  /** On the content server; null if the category has no picture that the app may load. */
  artworkUrl: string | null;
}

/** What the buyer fills in for a product. */
export interface OzmoCustomField {
  key: string;
  label_ar: string;
  label_en: string;
  placeholder_ar: string;
  placeholder_en: string;
  is_required: boolean;
  sort_order: number;
}

/** Two products of different categories can have the same id. */
export interface OzmoStoreItem {
  id: string;
  name: string;
  descriptionAr: string;
  category: OzmoStoreCategory;
  customFields: readonly OzmoCustomField[];
}

export interface OzmoCatalog {
  categories: readonly OzmoStoreCategory[];
  items: readonly OzmoStoreItem[];
}

/** More would make the search noticeably slow. */
export const MAX_PRODUCTS = 2000;
const MAX_FIELDS = 30;

const ID = /^[A-Za-z0-9][A-Za-z0-9:_-]{0,79}$/;
const FIELD_KEY = /^[A-Za-z0-9_.-]{1,80}$/;
const INHERITED_KEYS = ["__proto__", "constructor", "prototype"];

/** The text as the server sent it, with spaces around it. */
export const written = (value: unknown): string =>
  typeof value === "string" || typeof value === "number" ? String(value) : "";

/** Leaves out entries that break a rule. Returns null if the catalogue as a whole can't be used. */
export function normalizeOzmoCatalog(products: unknown, categories: unknown): OzmoCatalog | null {
  if (!Array.isArray(products) || !Array.isArray(categories) || products.length > MAX_PRODUCTS) return null;
  const known = new Map<string, OzmoStoreCategory>();
  for (const entry of categories) {
    const category = readCategory(asRecord(entry));
    if (category && !known.has(category.id)) known.set(category.id, category);
  }
  const items = new Map<string, OzmoStoreItem>();
  for (const entry of products) {
    const item = readItem(asRecord(entry), known);
    if (item && !items.has(itemKey(item))) items.set(itemKey(item), item);
  }
  const kept = [...items.values()];
  const used = new Set(kept.map(({ category }) => category));
  return { categories: [...known.values()].filter((category) => used.has(category)), items: kept };
}

export const itemKey = ({ id, category }: OzmoStoreItem): string => `${category.id}:${id}`;

function readCategory({ id, name, artworkUrl }: Values): OzmoStoreCategory | null {
  const category = { id: written(id), name: written(name).slice(0, 160) };
  if (!ID.test(category.id) || !category.name.trim()) return null;
  return { ...category, artworkUrl: catalogArtworkUrl({ artworkUrl }, ["ozmostore"]) || null };
}

function readItem(entry: Values, categories: ReadonlyMap<string, OzmoStoreCategory>): OzmoStoreItem | null {
  const id = written(entry.id);
  const name = written(entry.name).slice(0, 240);
  const category = categories.get(written(asRecord(entry.category).id));
  const customFields = readFields(entry.customFields ?? []);
  if (!ID.test(id) || !name.trim() || !category || !customFields) return null;
  return { id, name, descriptionAr: written(entry.descriptionAr).slice(0, 4000), category, customFields };
}

/** Null if one of the fields is unusable, as the product couldn't be ordered without it. */
function readFields(value: unknown): OzmoCustomField[] | null {
  if (!Array.isArray(value) || value.length > MAX_FIELDS) return null;
  const fields = value.flatMap((entry) => fieldShape(entry) ?? []);
  const keys = new Set(fields.map(({ key }) => key));
  return keys.size === value.length ? fields.sort((one, other) => one.sort_order - other.sort_order) : null;
}

export function fieldShape(entry: unknown): OzmoCustomField | null {
  if (!isRecord(entry)) return null;
  const key = written(entry.key);
  if (!FIELD_KEY.test(key) || INHERITED_KEYS.includes(key.toLowerCase())) return null;
  const order = Number(entry.sort_order);
  return {
    key,
    label_ar: written(entry.label_ar).slice(0, 120),
    label_en: written(entry.label_en).slice(0, 120),
    placeholder_ar: written(entry.placeholder_ar).slice(0, 160),
    placeholder_en: written(entry.placeholder_en).slice(0, 160),
    is_required: entry.is_required === true,
    sort_order: Number.isSafeInteger(order) ? Math.max(0, order) : 0,
  };
}
