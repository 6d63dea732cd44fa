/*
 * Shows a caption beside a refresh button, whose icon becomes a spinner during loading. It only
 * reports the press; the loading itself is up to the parent.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SIZE, SV_SPACE, SVIcon, SVPressable, SVSpinner, SVText, useSVTheme } from "../../../ui";

interface OffersHeadingProps {
  caption: string;
  /**
   * Also disables the button, so a second load can't be started by pressing again.
   */
  isLoading: boolean;
  /**
   * Blocks refreshing for other reasons, such as an order under way, without showing the spinner.
   */
  disabled: boolean;
  onRefresh: () => void;
}

/** The heading of the offers, with a button to load them again. */
export function OffersHeading({ caption, isLoading, disabled, onRefresh }: OffersHeadingProps) {
  const { colors } = useSVTheme();
  return (
    <View style={styles.heading}>
      <SVText type="section" style={styles.caption}>
        {caption}
      </SVText>
      <SVPressable disabled={disabled || isLoading} onPress={onRefresh} style={styles.refresh}>
        {isLoading ? (
          <SVSpinner size="small" color={colors.primary} />
        ) : (
          <SVIcon name="refresh" size={17} color={colors.primary} />
        )}
        <SVText color="primary">تحديث</SVText>
      </SVPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { ...row, gap: SV_SPACE[3] },
  caption: { flex: 1 },
  refresh: { ...row, gap: SV_SPACE[1], minHeight: SV_SIZE.touch, paddingHorizontal: SV_SPACE[1] },
});
