/*
 * Ends a paged list in one of three states: a button that asks for more, the same button while it
 * is busy, or a note that nothing older is left. `hasMore` is checked first, so `loading` has no
 * effect once it is false. The component keeps no state and fetches nothing: the caller does that
 * in `onPress` and reports back through `loading` and `hasMore`.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "../platform/Text";
import { makeStyles, useSVTheme } from "./darkMode";
import { row } from "./rtl";
import { SVIcon } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVSpinner } from "./SVSpinner";
import { SHADOW } from "./theme";

export interface SVLoadMoreFooterProps {
  isDarkMode?: boolean;
  hasMore: boolean;
  /**
   * Also disables the button, so that a second press can't ask for more while the first request is
   * running.
   */
  loading?: boolean;
  onPress?: () => void;
  label?: string;
  loadingLabel?: string;
  endLabel?: string;
  /** Shows `endLabel` if there is nothing older. */
  showEndState?: boolean;
  /** The id of the button. The end note's id is the same with "-end". */
  testID?: string;
}

/** Ends a list that is loaded page by page. */
export function SVLoadMoreFooter({
  isDarkMode,
  hasMore,
  loading = false,
  onPress,
  label = "تحميل عمليات أقدم",
  loadingLabel = "جاري تحميل عمليات أقدم…",
  endLabel = "لا توجد عمليات أقدم",
  showEndState = false,
  testID,
}: SVLoadMoreFooterProps) {
  const styles = useStyles(isDarkMode);
  const { colors } = useSVTheme(isDarkMode);
  if (!hasMore) {
    // `testID &&` keeps a missing id missing, where the template alone would give "undefined-end".
    // The id "history" becomes "history-end".
    return showEndState ? (
      <View style={styles.end} testID={testID && `${testID}-end`}>
        <SVIcon name="checkmark-circle-outline" size={17} color={colors.textMuted} />
        <Text style={styles.endLabel}>{endLabel}</Text>
      </View>
    ) : null;
  }
  // Used both as the visible text and as the `aria-label`, so screen readers get the loading text
  // too.
  const shownLabel = loading ? loadingLabel : label;
  return (
    <SVPressable
      aria-label={shownLabel}
      aria-busy={loading}
      disabled={loading}
      onPress={onPress}
      style={[styles.button, loading && styles.loading]}
      testID={testID}
    >
      {loading ? (
        <SVSpinner size="small" color={colors.primary} />
      ) : (
        <SVIcon name="chevron-down-outline" size={18} color={colors.primary} />
      )}
      <Text style={styles.label}>{shownLabel}</Text>
    </SVPressable>
  );
}

/**
 * The 0.72 of `loading` replaces the opacity that `SVPressable` sets, because that component puts
 * the given style after its own.
 */
const useStyles = makeStyles(({ colors, elevation, radius, size, space }) =>
  StyleSheet.create({
    end: { ...row, justifyContent: "center", gap: space[2], minHeight: size.touch },
    endLabel: {
      fontSize: 11,
      lineHeight: 17,
      fontWeight: "700",
      color: colors.textMuted,
      writingDirection: "rtl",
    },
    button: {
      ...row,
      justifyContent: "center",
      gap: space[2],
      minHeight: size.touch,
      marginHorizontal: space.page,
      borderWidth: 1,
      borderColor: colors.lineStrong,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceRaised,
      shadowColor: SHADOW,
      ...elevation.low,
    },
    loading: { opacity: 0.72 },
    label: {
      fontSize: 12,
      lineHeight: 18,
      fontWeight: "900",
      color: colors.primary,
      writingDirection: "rtl",
    },
  }),
);
