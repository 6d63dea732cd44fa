import { StyleSheet } from "react-native";
import { SVBadge } from "../../../ui/SVBadge";
import { SVTextField } from "../../../ui/SVTextField";
import { QUICK_RECHARGE_NETWORK_NAMES, validateQuickRechargePhone } from "./quickRechargeRules";
import type { QuickRecharge } from "./useQuickRecharge";

/** The number to recharge, with the operator that its first digits name. */
export function PhoneField({ isDarkMode, recharge }: { isDarkMode: boolean; recharge: QuickRecharge }) {
  const { phone, network, isComplete } = recharge;
  return (
    <SVTextField
      isDarkMode={isDarkMode}
      icon="call-outline"
      placeholder="رقم الهاتف"
      aria-label="رقم الهاتف"
      value={phone}
      // Nothing else would say why a complete number offers nothing to pay.
      error={isComplete && !network ? validateQuickRechargePhone(phone) : undefined}
      // The rule cuts the number: a length limit would cut a pasted one with its country code too early.
      onChangeText={recharge.changePhone}
      editable={!recharge.isBusy}
      inputMode="numeric"
      ltr
      inputStyle={phone ? styles.number : undefined}
      trailing={
        network ? (
          <SVBadge isDarkMode={isDarkMode} tone="primary" label={QUICK_RECHARGE_NETWORK_NAMES[network]} />
        ) : null
      }
    />
  );
}

const styles = StyleSheet.create({ number: { fontSize: 20, fontWeight: "900", letterSpacing: 1 } });
