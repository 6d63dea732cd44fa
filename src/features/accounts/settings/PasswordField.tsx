import { useState } from "react";
import { SVTextField } from "../../../ui";
import { PasswordEye } from "../PasswordEye";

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
        <PasswordEye
          isDarkMode={isDarkMode}
          label={label}
          isHidden={isHidden}
          onPress={() => setIsHidden(!isHidden)}
        />
      }
    />
  );
}
