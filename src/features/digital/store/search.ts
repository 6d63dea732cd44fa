import { oncePerObject } from "../../../lib/oncePerObject";
import { foldArabic } from "../foldArabic";
import type { OzmoStoreItem } from "./catalog/catalog";

/** Cached, because every letter searches all products. */
const foldedWords = oncePerObject(({ name, category }: OzmoStoreItem) =>
  foldArabic(`${name} ${category.name}`),
);

/** A search covers all categories. Without one, the products of the open category are listed. */
export function shownProducts(
  items: readonly OzmoStoreItem[],
  searchText: string,
  categoryId: string,
): readonly OzmoStoreItem[] {
  const wanted = foldArabic(searchText);
  if (wanted) return items.filter((item) => foldedWords(item).includes(wanted));
  return categoryId ? items.filter(({ category }) => category.id === categoryId) : items;
}

export function countByCategory(items: readonly OzmoStoreItem[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>();
  for (const { category } of items) counts.set(category.id, (counts.get(category.id) ?? 0) + 1);
  return counts;
}
