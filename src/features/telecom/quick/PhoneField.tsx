import type { Ref } from "react";
import { StyleSheet, type TextInput } from "react-native";
import { SVTextField } from "../../../ui";
import { isUnsupportedPhone, UNSUPPORTED_PHONE } from "../numbers/enteredPhone";
import { QUICK_RECHARGE_NETWORK_NAMES } from "./quickRechargeRules";
import type { QuickRecharge } from "./useQuickRecharge";

interface PhoneFieldProps {
  recharge: QuickRecharge;
  ref: Ref<TextInput>;
}

/** The number to recharge. Its operator is below, so that large fonts don't cut the number. */
export function PhoneField({ recharge, ref }: PhoneFieldProps) {
  const { phone, network, phoneInput } = recharge;
  return (
    <SVTextField
      key={phoneInput.fieldId}
      ref={ref}
      icon="call-outline"
      error={isUnsupportedPhone(phone) ? UNSUPPORTED_PHONE : undefined}
      // No length limit: it would cut a pasted number that has its country code.
      {...phoneInput.field}
      editable={!recharge.isBusy}
      inputMode="numeric"
      ltr
      inputStyle={phone ? styles.number : undefined}
      maxFontSizeMultiplier={1.8}
      hint={network ? QUICK_RECHARGE_NETWORK_NAMES[network] : undefined}
    />
  );
}

const styles = StyleSheet.create({ number: { fontSize: 20, fontWeight: "900", letterSpacing: 1 } });
