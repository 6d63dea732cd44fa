import type { TextInputProps } from "react-native";
import { SVIcon } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVTextField } from "./SVTextField";
import { getSVTheme } from "./theme";

interface SearchBoxProps extends Pick<TextInputProps, "autoCapitalize" | "onFocus"> {
  isDarkMode: boolean;
  text: string;
  onChange: (text: string) => void;
  placeholder: string;
}

export function SearchBox({ isDarkMode, text, onChange, placeholder, ...input }: SearchBoxProps) {
  return (
    <SVTextField
      isDarkMode={isDarkMode}
      icon="search-outline"
      value={text}
      onChangeText={onChange}
      {...input}
      placeholder={placeholder}
      aria-label={placeholder}
      autoCorrect={false}
      returnKeyType="search"
      trailing={
        text ? (
          <SVPressable aria-label="مسح البحث" hitSlop={12} onPress={() => onChange("")}>
            <SVIcon name="close-circle" size={20} color={getSVTheme(isDarkMode).colors.textMuted} />
          </SVPressable>
        ) : null
      }
    />
  );
}
