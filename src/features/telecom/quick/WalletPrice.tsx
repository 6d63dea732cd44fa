import { StyleSheet } from "react-native";
import { withUnit } from "../../../lib/money";
import { row, SV_SPACE, SVLabelledValue } from "../../../ui";
import { formatQuickRechargeMoney } from "./quickRechargeRules";

/** What the wallet pays. Draws nothing without a price. */
export function WalletPrice({ price }: { price: number }) {
  if (price <= 0) return null;
  return (
    <SVLabelledValue
      label="الخصم من المحفظة"
      labelType="body"
      labelColor="textSecondary"
      value={withUnit(formatQuickRechargeMoney(price))}
      type="section"
      style={styles.line}
    />
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "space-between", gap: SV_SPACE[3], minHeight: 32 },
});
