import { ActivityIndicator, StyleSheet, View } from "react-native";
import { getSVTheme, row, SVSurface, SVText, themedStyles } from "../../../ui";
import { dollarsText, rialsText, UNKNOWN_FIGURE } from "../parts/figures";
import type { CryptoBalances } from "../wallet/records";

interface BothBalancesProps {
  isDarkMode: boolean;
  /** Null until the server has told them. */
  balances: CryptoBalances | null;
  isLoading: boolean;
}

export function BothBalances({ isDarkMode, balances, isLoading }: BothBalancesProps) {
  const styles = stylesOf(isDarkMode);
  const figures = [
    { currency: "USD", figure: balances ? dollarsText(balances.usdAvailable) : UNKNOWN_FIGURE },
    { currency: "YER", figure: balances ? rialsText(balances.yer, 2) : UNKNOWN_FIGURE },
  ];
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      {figures.map(({ currency, figure }, index) => (
        <View key={currency} style={[styles.balance, index > 0 && styles.divided]}>
          <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
            {currency}
          </SVText>
          {isLoading ? (
            <ActivityIndicator size="small" color={getSVTheme(isDarkMode).colors.primary} />
          ) : (
            <SVText isDarkMode={isDarkMode} type="title" numberOfLines={1} adjustsFontSizeToFit>
              {figure}
            </SVText>
          )}
        </View>
      ))}
    </SVSurface>
  );
}

const stylesOf = themedStyles(({ colors, space }) =>
  StyleSheet.create({
    card: { ...row, paddingVertical: space[4] },
    balance: { flex: 1, alignItems: "flex-end", gap: space[1], paddingHorizontal: space[4] },
    divided: { borderRightWidth: 1, borderRightColor: colors.line },
  }),
);
