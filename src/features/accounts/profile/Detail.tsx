import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { nameText, row, SV_SPACE, SVText, useSVTheme } from "../../../ui";

interface DetailProps {
  label: string;
  value?: string;
  /** Set it for numbers, which are written from left to right. */
  ltr?: boolean;
  /** A small control beside the value. */
  children?: ReactNode;
}

/** One labelled line of the profile. */
export function Detail({ label, value, ltr, children }: DetailProps) {
  const { colors } = useSVTheme();
  return (
    <View style={[styles.line, { borderBottomColor: colors.line }]}>
      <View style={styles.texts}>
        <SVText type="label" color="textMuted">
          {label}
        </SVText>
        <SVText ltr={ltr} selectable style={[styles.value, !ltr && nameText]}>
          {value || "—"}
        </SVText>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { ...row, gap: SV_SPACE[2], paddingBottom: SV_SPACE[2], borderBottomWidth: StyleSheet.hairlineWidth },
  texts: { flex: 1, gap: 2 },
  value: { fontWeight: "800" },
});
