/*
 * Lays out one settings section as a muted label above a bordered surface. Nothing is drawn
 * between the children, so rows that need a line between them bring their own divider.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVSurface, SVText } from "../../../ui";

interface SettingsGroupProps {
  title: string;
  children: ReactNode;
}

export function SettingsGroup({ title, children }: SettingsGroupProps) {
  return (
    <View style={styles.group}>
      <SVText type="label" color="textMuted" style={styles.title}>
        {title}
      </SVText>
      <SVSurface bordered>{children}</SVSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: SV_SPACE[2] },
  title: { fontWeight: "900" },
});
