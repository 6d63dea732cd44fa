import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVSurface, SVText } from "../../../ui";

interface SettingsGroupProps {
  isDarkMode: boolean;
  title: string;
  children: ReactNode;
}

export function SettingsGroup({ isDarkMode, title, children }: SettingsGroupProps) {
  return (
    <View style={styles.group}>
      <SVText isDarkMode={isDarkMode} type="label" color="textMuted" style={styles.title}>
        {title}
      </SVText>
      <SVSurface isDarkMode={isDarkMode} bordered>
        {children}
      </SVSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: SV_SPACE[2] },
  title: { fontWeight: "900" },
});
