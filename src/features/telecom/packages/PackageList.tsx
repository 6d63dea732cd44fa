/*
 * Draws category headings and package cards as sibling rows of one virtualised list. With a search
 * text the rows are the matches that searchPackages finds in the groups; without one, packageRows
 * builds them from the groups and the ids of the open categories. Either result passes through a
 * deferred value before it reaches the list, and the kind of a row then decides both its key and
 * its component.
 */
import { useDeferredValue } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { SV_SPACE, SVEmptyState } from "../../../ui";
import type { PackageTerms } from "../orders/packageDraft";
import { CategoryHeading } from "./CategoryHeading";
import type { PackageActionState } from "./packageAction";
import { PackageCard } from "./PackageCard";
import type { PackageCategory, TelecomPackage } from "./packageCatalog";
import { packageRows, searchPackages, type PackageGroup, type PackageRow } from "./packageGroups";
import { rememberByPackage } from "./rememberByPackage";

interface PackageListProps {
  groups: readonly PackageGroup[];
  searchText: string;
  openIds: ReadonlySet<string>;
  onToggleCategory: (id: string) => void;
  action: PackageActionState;
  terms: PackageTerms;
  onOpen: (pkg: TelecomPackage, category: PackageCategory) => void;
}

/**
 * Kept at module level, so two mounted lists never issue the same number. The number says nothing
 * about the package: a row keeps its key across renders only as long as rememberByPackage hands
 * back the key made earlier.
 */
let issuedKeys = 0;
/** The server may list one offer twice, so that no field tells two rows apart. */
const packageKey = rememberByPackage((_pkg, _category: PackageCategory) => `package-${++issuedKeys}`);

/**
 * Category ids and package keys share one key space; the "package-" prefix keeps them apart from
 * ids such as "ym_4g_volte".
 */
function rowKey(row: PackageRow): string {
  return row.kind === "category" ? row.category.id : packageKey(row.pkg, row.category);
}

/** The packages under their categories, or those that match the search. */
export function PackageList(props: PackageListProps) {
  const { groups, searchText, openIds, onToggleCategory, action, terms, onOpen } = props;
  // The pressed chip or typed letter shows at once; the cards are drawn later and don't delay the next one.
  const rows = useDeferredValue(
    searchText ? searchPackages(groups, searchText) : packageRows(groups, openIds),
  );
  return (
    <FlatList
      data={rows}
      keyExtractor={rowKey}
      renderItem={({ item }) =>
        item.kind === "category" ? (
          <CategoryHeading row={item} onToggle={onToggleCategory} />
        ) : (
          <PackageCard
            pkg={item.pkg}
            category={item.category}
            action={action}
            terms={terms}
            onOpen={onOpen}
          />
        )
      }
      ListEmptyComponent={
        <SVEmptyState
          icon={searchText ? "search-outline" : "layers-outline"}
          title={searchText ? "لا توجد نتائج." : "لا توجد باقات ضمن هذا الفلتر."}
        />
      }
      ItemSeparatorComponent={RowGap}
      initialNumToRender={12}
      maxToRenderPerBatch={12}
      windowSize={5}
    />
  );
}

const RowGap = () => <View style={styles.gap} />;

const styles = StyleSheet.create({ gap: { height: SV_SPACE[2] } });
