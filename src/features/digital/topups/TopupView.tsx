/*
 * Shows catalogue services in a searchable grid of two columns and opens an order sheet for the
 * one that is pressed. Raw items of the section are narrowed to records, read as services for the
 * given mode and then filtered by the search text. The grid reports a press through onChoose,
 * while the choice is held one level higher, so loading, error and empty states can replace the
 * grid without closing the sheet.
 */
import { useState } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { text } from "../../../lib/text";
import { isRecord } from "../../../lib/values";
import {
  row,
  SV_SPACE,
  SVButton,
  SVEmptyState,
  type SVIconName,
  SVRefreshControl,
  SVSpinner,
  SVText,
  useSVTheme,
} from "../../../ui";
import { foldArabic } from "../foldArabic";
import { ServiceStudioHeader, ServiceStudioSearch } from "../ServiceStudio";
import { DigitalMiniServiceCard } from "./cards/DigitalMiniServiceCard";
import { readDigitalService, type DigitalService, type ServiceMode } from "./service";
import { DigitalOrderSheet } from "./sheet/DigitalOrderSheet";
import type { useDigitalCatalogSection } from "./useDigitalCatalogSection";

interface TopupViewProps {
  mode: ServiceMode;
  section: ReturnType<typeof useDigitalCatalogSection>;
  texts: { loading: string; title: string; icon: SVIconName; label: string };
}

/** One section of the catalogue. The order sheet above it stays open even if the list changes. */
export function TopupView(props: TopupViewProps) {
  // Keeps the service object itself, not an index or id to look up, so a reload leaves an open
  // order with the data it began with.
  const [chosen, setChosen] = useState<DigitalService | null>(null);
  return (
    <>
      <ServiceGrid {...props} onChoose={setChosen} />
      {chosen ? <DigitalOrderSheet service={chosen} onClose={() => setChosen(null)} /> : null}
    </>
  );
}

interface ServiceGridProps extends TopupViewProps {
  onChoose: (service: DigitalService) => void;
}

function ServiceGrid({ mode, section, texts, onChoose }: ServiceGridProps) {
  const { colors } = useSVTheme();
  const [searchText, setSearchText] = useState("");
  const { items, loading, refreshing, error, reload } = section;
  const services = items.filter(isRecord).map((record) => readDigitalService(record, mode));

  // After an error there is nothing to refresh, so the spinner of the first load is shown.
  if (loading || (refreshing && !services.length)) {
    // A refresh with services already listed does not end here: the grid stays and its own refresh
    // control shows the progress.
    return (
      <View style={styles.loading}>
        <SVSpinner size="large" color={colors.primary} />
        <SVText color="textSecondary" align="center">
          {texts.loading}
        </SVText>
      </View>
    );
  }
  // An error takes the place of the grid even if services are still in items.
  if (error) {
    return (
      <SVEmptyState icon="warning-outline" title={error}>
        <SVButton title="إعادة المحاولة" icon="refresh" onPress={() => void reload(true)} />
      </SVEmptyState>
    );
  }
  // The list gets the filtered services, but the header counts them all: with 12 services and 3
  // matches, 3 cards stand under a count of 12. The header is passed as an element, not as an
  // inline component, which would be mounted anew on each keystroke and take the focus from the
  // search field.
  return (
    <FlatList
      data={services.filter((service) => isFound(service, searchText))}
      numColumns={2}
      keyExtractor={({ record }, index) => text(record.id) || String(index)}
      renderItem={({ item }) => <DigitalMiniServiceCard service={item} onPress={onChoose} />}
      ListHeaderComponent={
        <View style={styles.header}>
          <ServiceStudioHeader
            title={texts.title}
            icon={texts.icon}
            count={services.length}
            label={texts.label}
          />
          <ServiceStudioSearch value={searchText} onChangeText={setSearchText} placeholder="ابحث بالاسم" />
        </View>
      }
      ListEmptyComponent={<SVEmptyState icon="search-outline" title="لا توجد نتائج" />}
      columnWrapperStyle={styles.columns}
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      refreshControl={<SVRefreshControl refreshing={refreshing} onRefresh={() => void reload(true)} />}
    />
  );
}

/**
 * Both sides are folded in the same way before they are compared. A search that folds to an empty
 * string matches every service, and a service without a title is found by its id.
 */
const isFound = ({ title, record }: DigitalService, searchText: string): boolean =>
  foldArabic(title || record.id).includes(foldArabic(searchText));

const styles = StyleSheet.create({
  loading: { flex: 1, alignItems: "center", justifyContent: "center", gap: SV_SPACE[3] },
  header: { gap: SV_SPACE[3] },
  columns: { ...row, alignItems: "stretch", justifyContent: "space-between" },
  content: {
    gap: SV_SPACE[3],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[3],
    paddingBottom: SV_SPACE[8],
  },
});
