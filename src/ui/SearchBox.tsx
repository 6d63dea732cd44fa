/*
 * A search field built on `SVTextField`, with a button that clears it. The parent owns the text:
 * typing and clearing both go through `onChange`. The controls at the end appear once there is
 * text to clear or the caller supplies its own.
 */
import type { ReactNode } from "react";
import { StyleSheet, View, type TextInputProps } from "react-native";
import { useSVTheme } from "./darkMode";
import { row } from "./rtl";
import { SVIcon } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVTextField } from "./SVTextField";
import { SV_SPACE } from "./theme";

interface SearchBoxProps extends Pick<TextInputProps, "autoCapitalize" | "maxLength" | "onFocus"> {
  text: string;
  /**
   * Gets the whole text after each change, and an empty string when the clear button is pressed.
   */
  onChange: (text: string) => void;
  placeholder: string;
  /** For screen readers, if it differs from the placeholder. */
  label?: string;
  /** Small controls at its left end. */
  children?: ReactNode;
}

/**
 * The field has no visible label, so `label` goes in as `aria-label`. `SVTextField` spreads the
 * passed props after its own `aria-label`, which is why this one wins there.
 */
export function SearchBox({
  text,
  onChange,
  placeholder,
  label = placeholder,
  children,
  ...input
}: SearchBoxProps) {
  const { colors } = useSVTheme();
  return (
    <SVTextField
      icon="search-outline"
      value={text}
      onChangeText={onChange}
      {...input}
      placeholder={placeholder}
      aria-label={label}
      autoCorrect={false}
      returnKeyType="search"
      trailing={
        // The gap beside an empty view would still take width from the placeholder.
        text || children ? (
          <View style={styles.controls}>
            {text ? (
              <SVPressable aria-label="مسح البحث" hitSlop={12} onPress={() => onChange("")}>
                <SVIcon name="close-circle" size={20} color={colors.textMuted} />
              </SVPressable>
            ) : null}
            {children}
          </View>
        ) : null
      }
    />
  );
}

const styles = StyleSheet.create({ controls: { ...row, gap: SV_SPACE[4] } });
