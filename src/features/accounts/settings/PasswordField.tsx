/*
 * Wraps the shared text field for entering a password. The caller owns the text, while this
 * component owns only whether it is masked.
 */
import { useState } from "react";
import { SVTextField } from "../../../ui";
import { PasswordEye } from "../PasswordEye";

interface PasswordFieldProps {
  label: string;
  value: string;
  onChangeText: (value: string) => void;
  disabled: boolean;
  onFocus: () => void;
}

/** A field that hides its text until its eye is pressed. */
export function PasswordField({ label, value, onChangeText, disabled, onFocus }: PasswordFieldProps) {
  // Each field has its own flag, so revealing one password leaves the others masked. A field that
  // is mounted anew starts masked again.
  const [isHidden, setIsHidden] = useState(true);
  return (
    <SVTextField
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
      trailing={<PasswordEye label={label} isHidden={isHidden} onPress={() => setIsHidden(!isHidden)} />}
    />
  );
}
