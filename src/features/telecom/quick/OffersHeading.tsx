import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SV_SIZE, SV_SPACE, SVIcon, SVPressable, SVSpinner, SVText } from "../../../ui";

interface OffersHeadingProps {
  isDarkMode: boolean;
  caption: string;
  isLoading: boolean;
  disabled: boolean;
  onRefresh: () => void;
}

/** The heading of the offers, with a button to load them again. */
export function OffersHeading({ isDarkMode, caption, isLoading, disabled, onRefresh }: OffersHeadingProps) {
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View style={styles.heading}>
      <SVText isDarkMode={isDarkMode} type="section" style={styles.caption}>
        {caption}
      </SVText>
      <SVPressable disabled={disabled || isLoading} onPress={onRefresh} style={styles.refresh}>
        {isLoading ? (
          <SVSpinner size="small" color={colors.primary} />
        ) : (
          <SVIcon name="refresh" size={17} color={colors.primary} />
        )}
        <SVText isDarkMode={isDarkMode} color="primary">
          تحديث
        </SVText>
      </SVPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { ...row, gap: SV_SPACE[3] },
  caption: { flex: 1 },
  refresh: { ...row, gap: SV_SPACE[1], minHeight: SV_SIZE.touch, paddingHorizontal: SV_SPACE[1] },
});
