/*
 * Draws the top row of the panel: tabs for the way of composing, followed by the icon buttons that
 * the parent passes in. It keeps no state; the parent supplies the current method and which
 * buttons count as open.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVIconButton, SVTabs, useSVTheme, type SVIconName, type SVTab } from "../../../../ui";
import type { CompositionMethod } from "../compositionForm";

interface PanelHeadProps {
  method: CompositionMethod;
  onMethod: (method: CompositionMethod) => void;
  /** The server can make a style of a description. */
  canDescribe: boolean;
  disabled: boolean;
  /**
   * Shown in this order. The labels must differ from each other, as they serve as React keys.
   */
  buttons: readonly HeadButton[];
}

export interface HeadButton {
  icon: SVIconName;
  label: string;
  /** What the button opens is open. */
  isOpen: boolean;
  onPress: () => void;
}

export function PanelHead({ method, onMethod, canDescribe, disabled, buttons }: PanelHeadProps) {
  const { colors } = useSVTheme();
  // Composing by hand is always offered and comes first. The array is built anew on each render,
  // so the second tab appears or goes as soon as `canDescribe` changes.
  const methods: SVTab<CompositionMethod>[] = [{ key: "manual", label: "تأليف" }];
  if (canDescribe) methods.push({ key: "text", label: "موجّه" });
  return (
    <View style={styles.head}>
      <SVTabs
        tabs={methods}
        selected={method}
        onSelect={onMethod}
        disabled={disabled}
        style={[styles.methods, { backgroundColor: colors.surfaceSubtle }]}
      />
      {buttons.map(({ icon, label, isOpen, onPress }) => (
        <SVIconButton
          key={label}
          icon={icon}
          label={label}
          color={isOpen ? colors.primary : undefined}
          disabled={disabled}
          onPress={onPress}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { ...row, gap: SV_SPACE[2] },
  methods: { flex: 1 },
});
