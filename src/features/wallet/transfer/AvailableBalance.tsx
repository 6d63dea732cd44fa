import { StyleSheet, View } from "react-native";
import { row } from "../../../ui/rtl";
import { SVIcon } from "../../../ui/SVIcon";
import { SVText } from "../../../ui/SVText";
import { getSVTheme, SV_SPACE } from "../../../ui/theme";
import { rialsText } from "../formats";

export function AvailableBalance({ isDarkMode, balance }: { isDarkMode: boolean; balance: unknown }) {
  return (
    <View style={styles.strip}>
      <SVIcon name="wallet-outline" size={20} color={getSVTheme(isDarkMode).colors.primary} />
      <SVText isDarkMode={isDarkMode} color="textSecondary">
        الرصيد المتاح
      </SVText>
      <SVText
        isDarkMode={isDarkMode}
        type="title"
        align="left"
        numberOfLines={1}
        adjustsFontSizeToFit
        style={styles.amount}
      >
        {rialsText(balance)}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { ...row, gap: SV_SPACE[2] },
  amount: { flex: 1 },
});
