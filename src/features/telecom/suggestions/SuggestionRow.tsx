/*
 * Draws a number and, on request, the packages it received that the current catalogue still
 * resolves. Pressing the number hands it to the parent, while the count button opens the package
 * list through the shared shortcut. Pressing a package starts the shortcut's check and pricing,
 * and the pressed item shows a pulse in the meantime. The row keeps no state of its own: what is
 * open and what is busy both come from the shortcut.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVIcon, SVPressable, SVText, useSVTheme } from "../../../ui";
import { hydrateRecentPackageFromCatalog, type PackageCatalogIndex } from "../numbers/packageCatalogIndex";
import { markedPhone } from "../numbers/phoneDisplay";
import type { RecentNumberEntry } from "../numbers/recentNumbers";
import { formatPackageSuggestionMeta, formatRecentOperationTitle } from "../numbers/suggestionTexts";
import { SuggestionPackageMiniPulse } from "./SuggestionPackageMiniPulse";
import { getQuickPackageKey, type PackageShortcut } from "./usePackageShortcut";

interface SuggestionRowProps {
  entry: RecentNumberEntry;
  packageCatalogIndex: PackageCatalogIndex;
  /**
   * Already bound to this row's entry by the list.
   */
  onChoose: () => void;
  /**
   * Shared by all rows, so a change to its open number or busy key concerns the whole list.
   */
  shortcut: PackageShortcut;
}

/** A number served before, with the packages that it received. */
export function SuggestionRow({ entry, packageCatalogIndex, onChoose, shortcut }: SuggestionRowProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  // At most one row matches, because the shortcut holds a single open number.
  const isOpen = entry.phone === shortcut.openPhone;
  // An empty array in place of a missing result makes flatMap drop the item. If one of three
  // packages can't be resolved, the button shows 2 and the list has two items. If none can, a
  // plain arrow replaces the button.
  const packages = entry.packages.flatMap(
    (item) => hydrateRecentPackageFromCatalog(item, packageCatalogIndex) ?? [],
  );

  return (
    <View>
      <View style={styles.row}>
        <SVPressable onPress={onChoose} style={styles.number}>
          <SVText style={styles.strong}>{markedPhone(entry.phone)}</SVText>
          <SVText type="label" color="textMuted" numberOfLines={1}>
            {formatRecentOperationTitle(entry)}
          </SVText>
        </SVPressable>
        {packages.length > 0 ? (
          <SVPressable
            aria-label={`باقات سابقة: ${packages.length}`}
            aria-expanded={isOpen}
            onPress={() => shortcut.togglePackages(entry.phone)}
            style={[styles.toggle, isOpen && styles.toggleOpen]}
          >
            <SVText type="label" color="primary">
              {packages.length}
            </SVText>
            <SVIcon name={isOpen ? "chevron-up" : "chevron-down"} size={16} color={colors.primary} />
          </SVPressable>
        ) : (
          <SVIcon name="chevron-back" size={16} color={colors.textMuted} />
        )}
      </View>
      {isOpen
        ? packages.map((item) => {
            // Must come from the same function and the same item as the busy key in the shortcut,
            // or the pulse would not appear on the pressed package.
            const key = getQuickPackageKey(entry.phone, item);
            // An idle shortcut has an empty busy key. It matches no item, since a built key
            // contains at least the colon. Only the busy item is disabled; the others can still be
            // pressed.
            const isBusy = key === shortcut.busyKey;
            return (
              <SVPressable
                key={key}
                disabled={isBusy}
                aria-busy={isBusy}
                onPress={() => void shortcut.openSuggestedPackageConfirm(entry, item)}
                style={styles.package}
              >
                <View style={styles.packageTexts}>
                  <SVText numberOfLines={1}>{item.name}</SVText>
                  {isBusy ? (
                    <SuggestionPackageMiniPulse color={colors.primary} />
                  ) : (
                    <SVText type="label" color="textMuted" numberOfLines={1}>
                      {formatPackageSuggestionMeta(item)}
                    </SVText>
                  )}
                </View>
                {isBusy ? (
                  <SuggestionPackageMiniPulse color={colors.primary} compact />
                ) : (
                  <SVIcon name="flash" size={18} color={colors.warning} />
                )}
              </SVPressable>
            );
          })
        : null}
    </View>
  );
}

/**
 * The number and each package are at least 52 high, and the count button keeps the theme's touch
 * size even with a single digit. The text column takes the free width, so long names are cut to
 * one line before the icon.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    row: { ...row, gap: space[2], paddingHorizontal: space[3] },
    number: { flex: 1, minHeight: 52, justifyContent: "center" },
    strong: { fontWeight: "800" },
    toggle: {
      ...row,
      gap: space[1],
      minWidth: size.touch,
      minHeight: size.touch,
      justifyContent: "center",
      paddingHorizontal: space[3],
      borderRadius: radius.sm,
    },
    toggleOpen: { backgroundColor: colors.primarySoft },
    package: {
      ...row,
      gap: space[3],
      minHeight: 52,
      marginHorizontal: space[3],
      marginBottom: space[2],
      paddingHorizontal: space[3],
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceSubtle,
    },
    packageTexts: { flex: 1 },
  }),
);
