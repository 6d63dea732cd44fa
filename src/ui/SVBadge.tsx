/*
 * Draws a label as a small pill in the two colours of one tone: the soft one fills it and the
 * strong one colours the text. The text stays on one line.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { Text } from "../platform/Text";
import { useSVTheme } from "./darkMode";
import { SV_RADIUS, SV_SPACE, SV_TYPE } from "./theme";
import { toneColors, type SVTone } from "./tones";

export interface SVBadgeProps {
  label: string | number;
  tone?: SVTone;
  /**
   * Comes last in the list of styles, so it can replace the fill of the tone.
   */
  style?: StyleProp<ViewStyle>;
}

/** A count or a state in one or two words. */
export function SVBadge({ label, tone = "neutral", style }: SVBadgeProps) {
  const { strong, soft } = toneColors(tone, useSVTheme().colors);
  return (
    <View style={[styles.badge, { backgroundColor: soft }, style]}>
      <Text numberOfLines={1} style={[styles.label, { color: strong }]}>
        {label}
      </Text>
    </View>
  );
}

/**
 * `flexShrink: 0` keeps the pill whole in a tight row, and `minWidth` keeps a single digit from
 * making it too narrow.
 */
const styles = StyleSheet.create({
  badge: {
    flexShrink: 0,
    minWidth: 24,
    alignItems: "center",
    paddingHorizontal: SV_SPACE[2],
    paddingVertical: SV_SPACE[1],
    borderRadius: SV_RADIUS.pill,
  },
  label: { ...SV_TYPE.label, textAlign: "center", writingDirection: "rtl" },
});
