/*
 * Shows the store's products in one list that switches between two kinds of rows: categories at
 * first, and products once a category is chosen or a search is typed. The store holds the choice
 * and the search text; the tab filters, counts and titles from deferred copies of them. Refreshing
 * from the footer or by pulling runs the same function.
 */
import { useDeferredValue, useEffect, useRef } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { SV_SPACE, SVButton, SVEmptyState, SVRefreshControl, SVSpinner, useSVTheme } from "../../../ui";
import { ServiceStudioHeader, ServiceStudioSearch } from "../ServiceStudio";
import { itemKey, type OzmoStoreCategory, type OzmoStoreItem } from "./catalog/catalog";
import type { OzmoStoreBinding } from "./ordering/useOzmoStore";
import { Category, Product } from "./rows";
import { countByCategory, shownProducts } from "./search";
import { StoreNotice } from "./StoreNotice";

/**
 * Both kinds share one list, so keys and rows have to tell them apart for each entry.
 */
type Entry = OzmoStoreCategory | OzmoStoreItem;
/**
 * Works because a product has a `category` property and a category has none; adding one to
 * categories would break it.
 */
const isProduct = (entry: Entry): entry is OzmoStoreItem => "category" in entry;

/** Lists the categories, the products of one category, or the results of a search. */
export function ProductsTab({ store }: { store: OzmoStoreBinding }) {
  const { colors } = useSVTheme();
  const { items, categories, enabled, loading, openService, openCategory } = store;
  // This flag covers only refreshes started from this tab, so the pull indicator stays still
  // during the first load.
  const [isRefreshing, runAlone] = useOneAtATime();
  const list = useRef<FlatList<Entry>>(null);
  // Each letter shows at once, and the list follows without delaying the next letter.
  const searchText = useDeferredValue(store.searchText);
  // Deferred together with the text, so that rows, count and title change in the same render.
  const categoryId = useDeferredValue(store.categoryId);
  // Spaces alone don't count as a search, so typing one leaves the categories in place.
  const isBrowsing = categoryId !== "" || searchText.trim() !== "";
  const products = shownProducts(items, searchText, categoryId);
  const counts = countByCategory(items);
  // Undefined when no category is chosen, and the title then falls back to the one for search
  // results.
  const category = categories.find(({ id }) => id === categoryId);
  const refresh = () => void runAlone(store.refresh);

  // Going from a long list into a category would otherwise keep the old scroll position. It
  // follows the deferred id, so the jump comes with the new rows and not before them.
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [categoryId]);

  // `enabled` is null until it is known whether the store is open. Null and false both give no
  // rows, but only false shows the "not available" text; null shows a spinner or nothing.
  const entries: readonly Entry[] = !enabled ? [] : isBrowsing ? products : categories;
  // Products are keyed by category and id together, because two categories may each have a product
  // with the same id.
  return (
    <FlatList
      ref={list}
      data={entries}
      keyExtractor={(entry) => (isProduct(entry) ? itemKey(entry) : entry.id)}
      renderItem={({ item }) =>
        isProduct(item) ? (
          <Product item={item} onOpen={openService} />
        ) : (
          <Category category={item} count={counts.get(item.id) ?? 0} onOpen={openCategory} />
        )
      }
      ListHeaderComponent={
        <View style={styles.header}>
          <StoreNotice store={store} />
          <ServiceStudioHeader
            {...(isBrowsing
              ? { title: category?.name ?? "نتائج البحث", icon: "cube-outline", label: "خدمة" }
              : { title: "الأقسام", icon: "grid-outline", label: "قسم" })}
            count={enabled === null ? null : isBrowsing ? products.length : categories.length}
          />
          <ServiceStudioSearch
            value={store.searchText}
            onChangeText={store.search}
            placeholder="ابحث عن منتج"
          />
          {enabled && isBrowsing ? (
            <SVButton
              compact
              variant="ghost"
              icon="arrow-forward"
              title="الأقسام"
              onPress={store.showCategories}
              style={styles.link}
            />
          ) : null}
        </View>
      }
      ListEmptyComponent={
        loading ? (
          <SVSpinner label="جاري تحميل المنتجات" color={colors.primary} style={styles.loading} />
        ) : enabled === null ? null : (
          <SVEmptyState
            icon={enabled ? "cube-outline" : "storefront-outline"}
            title={
              !enabled
                ? "المتجر غير متاح حاليًا."
                : isBrowsing
                  ? "لا توجد منتجات معروضة."
                  : "لا توجد أقسام معروضة."
            }
          />
        )
      }
      ListFooterComponent={
        <SVButton
          compact
          variant="ghost"
          icon="refresh"
          title="تحديث الخدمات"
          // An empty list shows its own spinner.
          loading={loading && items.length > 0}
          disabled={loading}
          onPress={refresh}
          style={styles.refresh}
        />
      }
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      refreshControl={<SVRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      initialNumToRender={10}
      windowSize={7}
    />
  );
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[2], padding: SV_SPACE.page, paddingTop: SV_SPACE[3], paddingBottom: SV_SPACE[8] },
  header: { gap: SV_SPACE[3], marginBottom: SV_SPACE[1] },
  link: { alignSelf: "flex-end" },
  loading: { marginVertical: SV_SPACE[10] },
  refresh: { alignSelf: "center", marginTop: SV_SPACE[2] },
});
