import { StyleSheet, View } from "react-native";
import { row, SV_RADIUS, SV_SPACE, SVIcon, type SVIconName, SVText } from "../../ui";

interface StatusPillProps {
  icon: SVIconName;
  label: string;
  /** "#" and six hex digits, as the background's colour gets two more for its opacity. */
  color: string;
}

/** A short status or feature. */
export function StatusPill({ icon, label, color }: StatusPillProps) {
  return (
    <View style={[styles.pill, { backgroundColor: `${color}18` }]}>
      <SVIcon name={icon} size={14} color={color} />
      <SVText type="label" style={[styles.label, { color }]}>
        {label}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    ...row,
    gap: SV_SPACE[1],
    paddingHorizontal: SV_SPACE[2],
    paddingVertical: SV_SPACE[1],
    borderRadius: SV_RADIUS.pill,
  },
  label: { flexShrink: 1 },
});
