/*
 * A decimal input for an amount whose text is held by the parent.
 */
import { SV_TYPE, SVText, SVTextField } from "../../../ui";
import { walletFieldText } from "./figures";

interface AmountFieldProps {
  label: string;
  unit: string;
  value: string;
  /**
   * Receives the text after `walletFieldText`, not as it was typed: "1,250.5" arrives as "1250.5",
   * and "1.250.50" as an empty text.
   */
  onChange: (value: string) => void;
  onFocus: () => void;
  disabled: boolean;
}

export function AmountField({ label, unit, value, onChange, onFocus, disabled }: AmountFieldProps) {
  return (
    <SVTextField
      ltr
      label={label}
      replaceTextOnEntry
      value={value}
      onChangeText={(entered) => onChange(walletFieldText(entered))}
      onFocus={onFocus}
      editable={!disabled}
      inputMode="decimal"
      placeholder="0.00"
      inputStyle={{ ...SV_TYPE.amount, minHeight: 64 }}
      trailing={
        <SVText type="section" color="textMuted">
          {unit}
        </SVText>
      }
    />
  );
}
