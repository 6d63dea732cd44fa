import { StyleSheet, View } from "react-native";
import { Text } from "../../../platform/Text";
import { getSVTheme, rtlText, SV_SPACE, SV_TYPE } from "../../../ui";

interface DetailProps {
  isDarkMode: boolean;
  label: string;
  value?: string;
}

/** One labelled line of the profile. */
export function Detail({ isDarkMode, label, value }: DetailProps) {
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View style={[styles.line, { borderBottomColor: colors.line }]}>
      <Text style={[styles.label, { color: colors.textMuted }]}>{label}</Text>
      <Text style={[styles.value, { color: colors.text }]} selectable>
        {value || "—"}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { gap: 2, paddingBottom: SV_SPACE[2], borderBottomWidth: StyleSheet.hairlineWidth },
  label: { ...SV_TYPE.label, ...rtlText },
  value: { ...SV_TYPE.body, ...rtlText, fontWeight: "800" },
});
