/*
 * Draws one pressable row with an icon, a label, a preview of at most two lines and a chevron. It
 * holds no state and doesn't open anything itself: the caller does that in `onPress` and passes
 * the new preview afterwards.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVIcon, SVPressable, SVText, useSVTheme, type SVIconName } from "../../../ui";

interface EntryProps {
  icon: SVIconName;
  label: string;
  /** A summary of what is set in the sheet. */
  preview: string;
  /**
   * Only changes the hint shown while `preview` is empty: "optional" instead of "press to add". It
   * doesn't validate anything.
   */
  optional?: boolean;
  onPress: () => void;
}

/** A row that opens a sheet and shows what is set there. */
export function Entry({ icon, label, preview, optional = false, onPress }: EntryProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <SVPressable onPress={onPress} style={styles.entry}>
      <SVIcon name={icon} size={22} color={colors.primary} />
      <View style={styles.texts}>
        <SVText style={styles.label}>{label}</SVText>
        <SVText type="label" color="textMuted" numberOfLines={2}>
          {preview || (optional ? "اختياري" : "اضغط للإضافة")}
        </SVText>
      </View>
      <SVIcon name="chevron-back" size={18} color={colors.textMuted} />
    </SVPressable>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    entry: {
      ...row,
      gap: space[3],
      minHeight: 60,
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceRaised,
    },
    texts: { flex: 1 },
    label: { fontWeight: "800" },
  }),
);
