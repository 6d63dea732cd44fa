import { StyleSheet } from "react-native";
import { rialsText } from "../../../lib/money";
import { getSVTheme, row, SV_SPACE, SVIcon, SVReadTogether, SVText } from "../../../ui";

export function AvailableBalance({ isDarkMode, balance }: { isDarkMode: boolean; balance: unknown }) {
  return (
    <SVReadTogether style={styles.strip}>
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
        {rialsText(balance, 3)}
      </SVText>
    </SVReadTogether>
  );
}

const styles = StyleSheet.create({
  strip: { ...row, gap: SV_SPACE[2] },
  amount: { flex: 1 },
});
