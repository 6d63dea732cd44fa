import { useState } from "react";
import { StyleSheet } from "react-native";
import { SVIcon } from "../../../ui/SVIcon";
import { SVPressable } from "../../../ui/SVPressable";
import { SVTextField } from "../../../ui/SVTextField";
import { getSVTheme, SV_SIZE } from "../../../ui/theme";

interface PasswordFieldProps {
  label: string;
  value: string;
  onChangeText: (value: string) => void;
  disabled: boolean;
  isDarkMode: boolean;
  onFocus: () => void;
}

/** A field that hides its text until its eye is pressed. */
export function PasswordField(props: PasswordFieldProps) {
  const { label, value, onChangeText, disabled, isDarkMode, onFocus } = props;
  const [isHidden, setIsHidden] = useState(true);
  return (
    <SVTextField
      isDarkMode={isDarkMode}
      ltr
      label={label}
      value={value}
      onChangeText={onChangeText}
      onFocus={onFocus}
      editable={!disabled}
      secureTextEntry={isHidden}
      autoCapitalize="none"
      autoCorrect={false}
      maxLength={128}
      trailing={
        <SVPressable
          aria-label={`${isHidden ? "إظهار" : "إخفاء"} ${label}`}
          onPress={() => setIsHidden(!isHidden)}
          style={styles.eye}
        >
          <SVIcon
            name={isHidden ? "eye-outline" : "eye-off-outline"}
            size={20}
            color={getSVTheme(isDarkMode).colors.textMuted}
          />
        </SVPressable>
      }
    />
  );
}

const styles = StyleSheet.create({
  eye: { width: SV_SIZE.iconControl, height: SV_SIZE.touch, alignItems: "center", justifyContent: "center" },
});
