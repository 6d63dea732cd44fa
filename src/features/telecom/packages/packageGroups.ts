/*
 * Turns one network's part of the catalogue into the flat rows of a package list. The groups from
 * listPackageGroups, already filtered, are the input of both other functions. packageRows puts a
 * heading before each category's packages, while searchPackages returns packages without headings
 * and looks into closed categories too. The catalogue's order is kept throughout.
 */
import type { NetworkKey } from "../../../services/telecom/operators";
import type { ListedPackage } from "./activeOffers";
import type { PackageCategory, TelecomCatalog, TelecomPackage } from "./packageCatalog";
import { isPackageVisibleForFilters, type AccountLock, type PackageFilter } from "./packageFilters";
import { createPackageSearch } from "./packageSearch";

const MAX_RESULTS = 80;

export interface PackageGroup {
  category: PackageCategory;
  packages: TelecomPackage[];
}

/** The categories that have packages to show, with these packages. */
export function listPackageGroups(
  catalog: TelecomCatalog,
  network: NetworkKey,
  selectedFilter: PackageFilter,
  lockedAccountType: AccountLock,
): PackageGroup[] {
  // A network without categories gives an empty list, and a category without a package list counts
  // as empty.
  return (catalog.categories[network] ?? [])
    .map((category) => ({
      category,
      packages: (catalog.packages[network]?.[category.id] ?? []).filter((pkg) =>
        isPackageVisibleForFilters(pkg, category, { selectedFilter, lockedAccountType }),
      ),
    }))
    .filter(({ packages }) => packages.length > 0);
}

/** The rows of the list. */
export type PackageRow = CategoryRow | ({ kind: "package" } & ListedPackage);

export interface CategoryRow {
  kind: "category";
  category: PackageCategory;
  /**
   * Counts the packages that passed the filters, also while the category is closed.
   */
  count: number;
  isOpen: boolean;
}

export function searchPackages(groups: readonly PackageGroup[], searchText: string): PackageRow[] {
  // Made once for all packages. A text that folds to nothing has no variants, so it finds nothing
  // instead of everything.
  const matches = createPackageSearch(searchText);
  const results: PackageRow[] = [];
  for (const { category, packages } of groups) {
    for (const pkg of packages) {
      if (!matches(pkg, category.title)) continue;
      results.push({ kind: "package", pkg, category });
      // Checked after the push, so the 80th match is still returned.
      if (results.length === MAX_RESULTS) return results;
    }
  }
  return results;
}

export function packageRows(groups: readonly PackageGroup[], openIds: ReadonlySet<string>): PackageRow[] {
  return groups.flatMap(({ category, packages }): PackageRow[] => {
    const isOpen = openIds.has(category.id);
    const heading: CategoryRow = { kind: "category", category, count: packages.length, isOpen };
    return isOpen
      ? [heading, ...packages.map((pkg) => ({ kind: "package" as const, pkg, category }))]
      : [heading];
  });
}
