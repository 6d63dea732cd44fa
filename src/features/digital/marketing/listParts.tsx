/*
 * Lays out what surrounds the cards of a list: the heading with its count, the message for an
 * empty list, and the space between two cards. The styles are fixed at load time, as they use
 * spacing but no theme colours.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVEmptyState, type SVIconName, SVText } from "../../../ui";

/** The heading of a list, with the number of its entries. */
export function Section({ title, meta }: { title: string; meta: string }) {
  return (
    <View style={styles.section}>
      <SVText type="section" role="heading" numberOfLines={1} style={styles.title}>
        {title}
      </SVText>
      <SVText type="label" color="textMuted">
        {meta}
      </SVText>
    </View>
  );
}

interface EmptyProps {
  icon: SVIconName;
  title: string;
  subtitle?: string;
  compact?: boolean;
}

/**
 * The compact form comes second in the style array, so its minimum height of 140 replaces the
 * usual 300.
 */
export function Empty({ icon, title, subtitle, compact = false }: EmptyProps) {
  return (
    <SVEmptyState
      icon={icon}
      title={title}
      description={subtitle}
      style={[styles.empty, compact && styles.compact]}
    />
  );
}

/**
 * A component without props, so it can be handed to a list as its separator.
 */
export const CardGap = () => <View style={styles.gap} />;

const styles = StyleSheet.create({
  gap: { height: SV_SPACE[2] },
  section: { ...row, justifyContent: "space-between", gap: SV_SPACE[3] },
  title: { flexShrink: 1 },
  empty: { minHeight: 300, justifyContent: "center" },
  compact: { minHeight: 140, paddingVertical: SV_SPACE[4] },
});
