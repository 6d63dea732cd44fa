/*
 * Draws one row for each entry in a scrolling box, in the order given, and draws nothing without
 * entries. Every row gets the same shortcut object, which holds the open number and the busy
 * package, so opening the packages of one number closes those of another.
 */
import { ScrollView, StyleSheet } from "react-native";
import { makeStyles } from "../../../ui";
import type { PackageCatalogIndex } from "../numbers/packageCatalogIndex";
import type { RecentNumberEntry } from "../numbers/recentNumbers";
import { SuggestionRow } from "./SuggestionRow";
import type { PackageShortcut } from "./usePackageShortcut";

interface SuggestionListProps {
  /**
   * The phone is the row's key, so each number may appear once.
   */
  entries: readonly RecentNumberEntry[];
  packageCatalogIndex: PackageCatalogIndex;
  onChoose: (entry: RecentNumberEntry) => void;
  shortcut: PackageShortcut;
}

/** The numbers served before that begin with what is typed. */
export function SuggestionList({ entries, packageCatalogIndex, onChoose, shortcut }: SuggestionListProps) {
  const styles = useStyles();
  if (!entries.length) return null;

  // With "handled", a tap on a row works while the keyboard is open instead of just closing it.
  return (
    <ScrollView
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      style={styles.list}
      testID="number-suggestions"
    >
      {entries.map((entry) => (
        <SuggestionRow
          key={entry.phone}
          entry={entry}
          packageCatalogIndex={packageCatalogIndex}
          onChoose={() => onChoose(entry)}
          shortcut={shortcut}
        />
      ))}
    </ScrollView>
  );
}

/**
 * The box grows with its rows up to 280 and scrolls beyond that.
 */
const useStyles = makeStyles(({ colors, radius }) =>
  StyleSheet.create({
    list: {
      maxHeight: 280,
      flexGrow: 0,
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.lg,
      backgroundColor: colors.surface,
    },
  }),
);
