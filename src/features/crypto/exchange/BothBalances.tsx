import { StyleSheet } from "react-native";
import { withUnit } from "../../../lib/money";
import { getSVTheme, row, SVReadTogether, SVSpinner, SVSurface, SVText, SV_SPACE } from "../../../ui";
import { dollarsText, UNKNOWN_FIGURE, walletNumber } from "../parts/figures";
import type { CryptoBalances } from "../wallet/records";

interface BothBalancesProps {
  isDarkMode: boolean;
  /** Null until they are loaded. */
  balances: CryptoBalances | null;
  isLoading: boolean;
}

export function BothBalances({ isDarkMode, balances, isLoading }: BothBalancesProps) {
  const figures = [
    { currency: "USD", figure: balances ? dollarsText(balances.usdAvailable) : UNKNOWN_FIGURE },
    { currency: "YER", figure: balances ? withUnit(walletNumber(balances.yer, 2)) : UNKNOWN_FIGURE },
  ];
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      {figures.map(({ currency, figure }) => (
        <SVReadTogether key={currency} style={styles.balance}>
          <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
            {currency}
          </SVText>
          {isLoading ? (
            <SVSpinner label="جاري تحميل الرصيد" size="small" color={getSVTheme(isDarkMode).colors.primary} />
          ) : (
            <SVText isDarkMode={isDarkMode} type="title">
              {figure}
            </SVText>
          )}
        </SVReadTogether>
      ))}
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { ...row, flexWrap: "wrap", gap: SV_SPACE[4], padding: SV_SPACE[4] },
  balance: { flexGrow: 1, alignItems: "flex-end", gap: SV_SPACE[1] },
});
