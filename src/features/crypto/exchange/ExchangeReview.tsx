import { StyleSheet } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { SVButton, SVReadTogether, SVText, themedStyles } from "../../../ui";
import { walletNumber } from "../parts/figures";
import type { FxDirection } from "../wallet/orders";
import type { CryptoFxQuote } from "../wallet/records";
import { receivedText } from "./useExchange";

interface ExchangeReviewProps {
  isDarkMode: boolean;
  direction: FxDirection;
  quote: CryptoFxQuote;
  isBusy: boolean;
  onConfirm: () => void;
}

export function ExchangeReview({ isDarkMode, direction, quote, isBusy, onConfirm }: ExchangeReviewProps) {
  const styles = stylesOf(isDarkMode);
  const { rate_yer_per_usd, fee_percent } = quote;
  return (
    <>
      <SVText isDarkMode={isDarkMode} type="section" role="heading">
        مراجعة المصارفة
      </SVText>
      <SVText isDarkMode={isDarkMode} color="textSecondary">
        {`السعر: ${withUnit(walletNumber(rate_yer_per_usd, 6))} / USD`}
      </SVText>
      <SVText isDarkMode={isDarkMode} color="textSecondary">
        {`العمولة: ${bidiLtr(`${walletNumber(fee_percent, 4)}%`)}`}
      </SVText>
      <SVReadTogether aria-live="polite" style={styles.received}>
        <SVText isDarkMode={isDarkMode} color="textSecondary" align="center">
          ستحصل على
        </SVText>
        <SVText
          isDarkMode={isDarkMode}
          type="amount"
          color="success"
          align="center"
          numberOfLines={1}
          adjustsFontSizeToFit
        >
          {receivedText(direction, quote)}
        </SVText>
      </SVReadTogether>
      <SVButton
        isDarkMode={isDarkMode}
        variant="success"
        title="تأكيد المصارفة"
        icon="checkmark-circle-outline"
        loading={isBusy}
        answers={text(quote.token)}
        onPress={onConfirm}
      />
    </>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    received: {
      gap: space[1],
      padding: space[4],
      borderRadius: radius.md,
      backgroundColor: `${colors.success}18`,
    },
  }),
);
