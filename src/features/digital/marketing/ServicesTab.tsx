/*
 * Lets the agent pick a platform, search its services and choose one. The catalogue holds the
 * platforms and the selected one, the caller holds the search text, and the list is worked out
 * from both on each render. Platforms, search field and notices are in the list's header, so they
 * scroll away with the cards.
 */
import { useDeferredValue } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { SearchBox, SV_SPACE, SVNotice, SVRefreshControl, SVSpinner, useSVTheme } from "../../../ui";
import { ServiceStudioHeader } from "../ServiceStudio";
import type { SmmService } from "./catalog";
import { formatSmmNumber } from "./formats";
import { CardGap, Empty, Section } from "./listParts";
import { PlatformRail } from "./PlatformRail";
import { searchServices } from "./search";
import { ServiceCard } from "./ServiceCard";
import type { SmmCatalog } from "./useSmmCatalog";

interface ServicesTabProps {
  catalog: SmmCatalog;
  searchText: string;
  onSearch: (text: string) => void;
  /**
   * Goes to the memoised cards as it is, so it should stay the same function between renders.
   */
  onChoose: (service: SmmService) => void;
  refreshing: boolean;
  onRefresh: () => void;
}

/** The services of one platform at a time. */
export function ServicesTab(props: ServicesTabProps) {
  const { colors } = useSVTheme();
  const { catalog, searchText, onSearch, onChoose, refreshing, onRefresh } = props;
  // The error and isOutdated are shown in different places: the error replaces an empty list,
  // while isOutdated puts a notice with a retry above whatever is there.
  const { categories, selectedCategory, loading, error, isOutdated } = catalog;
  // The search field updates at once, and the long list later, so that typing stays fast.
  const services = useDeferredValue(searchServices(selectedCategory, searchText));

  // A search meant for one platform could hide all services of the next, so choosing a platform
  // clears it. Pressing the selected tile clears it too.
  function selectPlatform(id: string): void {
    catalog.setCategoryId(id);
    onSearch("");
  }

  // With platforms loaded, an empty list means that the search or the platform has no services;
  // only without them do loading, error and an empty catalogue count, in this order. The platform
  // count is left out on an error and during the first load, but stays during a later one. The
  // number of services is taken from the deferred list, so it agrees with the cards. "handled"
  // lets a tap reach a card while the keyboard is open. A window of 7 keeps about three screens
  // mounted on either side of the visible one.
  return (
    <FlatList
      data={services}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <ServiceCard item={item} onPress={onChoose} />}
      ListHeaderComponent={
        <View style={styles.header}>
          <ServiceStudioHeader
            title="اختر المنصة"
            icon="megaphone-outline"
            count={error || (loading && !categories.length) ? undefined : categories.length}
            label="منصة"
          />
          {isOutdated ? (
            <SVNotice
              tone="warning"
              text="تعذر تحديث القائمة، وقد تكون الخدمات والأسعار المعروضة قديمة."
              onRetry={onRefresh}
            />
          ) : null}
          {categories.length ? (
            <>
              <Section title="المنصات" meta={formatSmmNumber(categories.length)} />
              <PlatformRail
                platforms={categories}
                selectedId={catalog.categoryId}
                onSelect={selectPlatform}
              />
              <SearchBox text={searchText} onChange={onSearch} placeholder="ابحث عن خدمة" />
              <Section
                title={selectedCategory?.name || "الخدمات"}
                meta={`${formatSmmNumber(services.length)} خدمة`}
              />
            </>
          ) : null}
        </View>
      }
      ListEmptyComponent={
        categories.length ? (
          <Empty compact icon="search-outline" title="لا توجد نتائج" />
        ) : loading ? (
          <SVSpinner label="جاري تحميل الخدمات" color={colors.primary} style={styles.loading} />
        ) : error ? (
          <Empty icon="cloud-offline-outline" title="تعذر تحميل الخدمات" subtitle={error} />
        ) : (
          <Empty icon="layers-outline" title="لا توجد خدمات متاحة" />
        )
      }
      ItemSeparatorComponent={CardGap}
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      refreshControl={<SVRefreshControl refreshing={refreshing} onRefresh={onRefresh} />}
      initialNumToRender={6}
      maxToRenderPerBatch={6}
      windowSize={7}
    />
  );
}

/**
 * The side padding is on the header alone, as the content has none.
 */
const styles = StyleSheet.create({
  header: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[3] },
  loading: { marginTop: SV_SPACE[10] },
  content: { paddingTop: SV_SPACE[3], paddingBottom: SV_SPACE[8] },
});
