import { StyleSheet } from "react-native";
import { Pulse } from "../numbers/Pulse";

interface SuggestionPackageMiniPulseProps {
  color?: string;
  /** Shown at the end of an item instead of its icon. */
  compact?: boolean;
}

/** Shows that the line of a suggested package is being queried. */
export function SuggestionPackageMiniPulse({
  color = "#2563EB",
  compact = false,
}: SuggestionPackageMiniPulseProps) {
  return (
    <Pulse
      cycleMs={780}
      markStyle={[styles.dot, { backgroundColor: color }]}
      grows="scale"
      restingScale={0.6}
      style={compact ? styles.compact : styles.underName}
    />
  );
}

const styles = StyleSheet.create({
  dot: { width: 6, height: 6, borderRadius: 3 },
  underName: { alignSelf: "flex-end", height: 15 },
  compact: { width: 24, justifyContent: "center" },
});
