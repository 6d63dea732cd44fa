/*
 * Draws one labelled row with the sum taken from the wallet.
 */
import { StyleSheet } from "react-native";
import { withUnit } from "../../../lib/money";
import { SVLabelledValue } from "../../../ui";
import { formatQuickRechargeMoney } from "./quickRechargeRules";

/** What the wallet pays. Draws nothing without a price. */
export function WalletPrice({ price }: { price: number }) {
  // Zero stands for no price to show, as in differingPrice of useAmountSale, so the row then takes
  // up no space.
  if (price <= 0) return null;
  return (
    <SVLabelledValue
      label="الخصم من المحفظة"
      labelColor="textSecondary"
      value={withUnit(formatQuickRechargeMoney(price))}
      inRow
      type="section"
      style={styles.line}
    />
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 32 },
});
