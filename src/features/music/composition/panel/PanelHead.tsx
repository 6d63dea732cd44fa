import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SV_SPACE, SVIconButton, SVTabs, type SVIconName, type SVTab } from "../../../../ui";
import type { CompositionMethod } from "../compositionForm";

interface PanelHeadProps {
  isDarkMode: boolean;
  method: CompositionMethod;
  onMethod: (method: CompositionMethod) => void;
  /** The server can make a style of a description. */
  canDescribe: boolean;
  disabled: boolean;
  buttons: readonly HeadButton[];
}

export interface HeadButton {
  icon: SVIconName;
  label: string;
  /** What the button opens is open. */
  isOpen: boolean;
  onPress: () => void;
}

export function PanelHead({ isDarkMode, method, onMethod, canDescribe, disabled, buttons }: PanelHeadProps) {
  const { colors } = getSVTheme(isDarkMode);
  const methods: SVTab<CompositionMethod>[] = [{ key: "manual", label: "تأليف" }];
  if (canDescribe) methods.push({ key: "text", label: "موجّه" });
  return (
    <View style={styles.head}>
      <SVTabs
        isDarkMode={isDarkMode}
        tabs={methods}
        selected={method}
        onSelect={onMethod}
        disabled={disabled}
        style={[styles.methods, { backgroundColor: colors.surfaceSubtle }]}
      />
      {buttons.map(({ icon, label, isOpen, onPress }) => (
        <SVIconButton
          key={label}
          isDarkMode={isDarkMode}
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
