/*
 * Shows the dollar and the rial balance in one card for the exchange screen, which passes in the
 * loaded data and the loading flag.
 */
import { StyleSheet } from "react-native";
import { withUnit } from "../../../lib/money";
import { row, SV_SPACE, SVReadTogether, SVSpinner, SVSurface, SVText, useSVTheme } from "../../../ui";
import { dollarsText, UNKNOWN_FIGURE, walletNumber } from "../parts/figures";
import type { CryptoBalances } from "../wallet/records";

interface BothBalancesProps {
  /** Null until they are loaded. */
  balances: CryptoBalances | null;
  /**
   * While true, a spinner takes the place of both figures, even if balances already holds a value.
   */
  isLoading: boolean;
}

export function BothBalances({ balances, isLoading }: BothBalancesProps) {
  const { colors } = useSVTheme();
  // Null balances with isLoading false give UNKNOWN_FIGURE, so a balance that is not known is
  // never formatted as an amount.
  const figures = [
    { currency: "USD", figure: balances ? dollarsText(balances.usdAvailable) : UNKNOWN_FIGURE },
    { currency: "YER", figure: balances ? withUnit(walletNumber(balances.yer, 2)) : UNKNOWN_FIGURE },
  ];
  return (
    <SVSurface bordered style={styles.card}>
      {figures.map(({ currency, figure }) => (
        <SVReadTogether key={currency} style={styles.balance}>
          <SVText type="label" color="textMuted">
            {currency}
          </SVText>
          {isLoading ? (
            <SVSpinner label="جاري تحميل الرصيد" size="small" color={colors.primary} />
          ) : (
            <SVText type="title">{figure}</SVText>
          )}
        </SVReadTogether>
      ))}
    </SVSurface>
  );
}

/**
 * Both cells grow by the same factor to fill the card, and flexWrap moves the second to a new line
 * when the two do not fit.
 */
const styles = StyleSheet.create({
  card: { ...row, flexWrap: "wrap", gap: SV_SPACE[4], padding: SV_SPACE[4] },
  balance: { flexGrow: 1, alignItems: "flex-end", gap: SV_SPACE[1] },
});
