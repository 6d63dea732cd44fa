import { StyleSheet, Text, View } from "react-native";
import { rtlText } from "../../../ui/rtl";
import { SV_SPACE, SV_TYPE, type SVPalette } from "../../../ui/theme";

interface DetailProps {
  label: string;
  value?: string;
  theme: SVPalette;
}

/** One labelled line of the profile. */
export function Detail({ label, value, theme }: DetailProps) {
  return (
    <View style={[styles.line, { borderBottomColor: theme.line }]}>
      <Text style={[styles.label, { color: theme.textMuted }]}>{label}</Text>
      <Text style={[styles.value, { color: theme.text }]} selectable>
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
