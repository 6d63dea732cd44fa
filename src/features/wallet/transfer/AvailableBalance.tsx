/*
 * Shows the available balance as one strip with an icon, a caption and the amount.
 */
import { StyleSheet } from "react-native";
import { rialsText } from "../../../lib/money";
import { row, SV_SPACE, SVIcon, SVReadTogether, SVText, useSVTheme } from "../../../ui";

/**
 * The balance is taken as it stands in the user's record, and `rialsText` makes the text. The
 * amount fills the rest of the row and shrinks to stay on one line.
 */
export function AvailableBalance({ balance }: { balance: unknown }) {
  const { colors } = useSVTheme();
  return (
    <SVReadTogether style={styles.strip}>
      <SVIcon name="wallet-outline" size={20} color={colors.primary} />
      <SVText color="textSecondary">الرصيد المتاح</SVText>
      <SVText type="title" align="left" numberOfLines={1} adjustsFontSizeToFit style={styles.amount}>
        {rialsText(balance, 3)}
      </SVText>
    </SVReadTogether>
  );
}

const styles = StyleSheet.create({
  strip: { ...row, gap: SV_SPACE[2] },
  amount: { flex: 1 },
});
