import { StyleSheet, View } from "react-native";
import { row } from "../../../ui/rtl";
import { SVText } from "../../../ui/SVText";
import { SV_SPACE } from "../../../ui/theme";
import { formatQuickRechargeMoney } from "./quickRechargeRules";

/** What the wallet pays. Draws nothing without a price. */
export function WalletPrice({ isDarkMode, price }: { isDarkMode: boolean; price: number }) {
  if (price <= 0) return null;
  return (
    <View style={styles.line}>
      <SVText isDarkMode={isDarkMode} color="textSecondary">
        الخصم من المحفظة
      </SVText>
      <SVText isDarkMode={isDarkMode} type="section">
        {`${formatQuickRechargeMoney(price)} ر.ي`}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "space-between", gap: SV_SPACE[3], minHeight: 32 },
});
