import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { rtlText } from "../../../ui/rtl";
import { SVSurface } from "../../../ui/SVSurface";
import { SV_SPACE, SV_TYPE, type SVPalette } from "../../../ui/theme";

interface SettingsGroupProps {
  title: string;
  children: ReactNode;
  isDarkMode: boolean;
  theme: SVPalette;
}

export function SettingsGroup({ title, children, isDarkMode, theme }: SettingsGroupProps) {
  return (
    <View style={styles.group}>
      <Text style={[styles.title, { color: theme.textMuted }]}>{title}</Text>
      <SVSurface isDarkMode={isDarkMode} bordered>
        {children}
      </SVSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: SV_SPACE[2] },
  title: { ...SV_TYPE.label, ...rtlText, fontWeight: "900" },
});
