import { StyleSheet } from "react-native";
import { withUnit } from "../../../lib/money";
import { row, SV_SPACE, SVReadTogether, SVText } from "../../../ui";
import { formatQuickRechargeMoney } from "./quickRechargeRules";

/** What the wallet pays. Draws nothing without a price. */
export function WalletPrice({ price }: { price: number }) {
  if (price <= 0) return null;
  return (
    <SVReadTogether style={styles.line}>
      <SVText color="textSecondary">الخصم من المحفظة</SVText>
      <SVText type="section">{withUnit(formatQuickRechargeMoney(price))}</SVText>
    </SVReadTogether>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "space-between", gap: SV_SPACE[3], minHeight: 32 },
});
