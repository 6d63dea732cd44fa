/*
 * Shows an offered exchange for the user's approval: the rate, the fee, the amount to be received
 * and a confirm button. It sends nothing itself: receivedText picks the amount by direction, and
 * onConfirm leads back to confirm in useExchange. CryptoFxScreen mounts it only while a quote
 * exists, so quote is never null here.
 */
import { StyleSheet } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { makeStyles, SVButton, SVReadTogether, SVText } from "../../../ui";
import { walletNumber } from "../parts/figures";
import type { FxDirection } from "../wallet/orders";
import type { CryptoFxQuote } from "../wallet/records";
import { receivedText } from "./useExchange";

interface ExchangeReviewProps {
  /**
   * Must be the direction that the quote was asked for, because it decides whether target_yer or
   * target_usd is shown.
   */
  direction: FxDirection;
  quote: CryptoFxQuote;
  isBusy: boolean;
  onConfirm: () => void;
}

export function ExchangeReview({ direction, quote, isBusy, onConfirm }: ExchangeReviewProps) {
  const styles = useStyles();
  const { rate_yer_per_usd, fee_percent } = quote;
  return (
    <>
      <SVText type="section" role="heading">
        مراجعة المصارفة
      </SVText>
      <SVText color="textSecondary">{`السعر: ${withUnit(walletNumber(rate_yer_per_usd, 6))} / USD`}</SVText>
      <SVText color="textSecondary">{`العمولة: ${bidiLtr(`${walletNumber(fee_percent, 4)}%`)}`}</SVText>
      <SVReadTogether aria-live="polite" style={styles.received}>
        <SVText color="textSecondary" align="center">
          ستحصل على
        </SVText>
        <SVText type="amount" color="success" align="center" numberOfLines={1} adjustsFontSizeToFit>
          {receivedText(direction, quote)}
        </SVText>
      </SVReadTogether>
      <SVButton
        variant="success"
        title="تأكيد المصارفة"
        icon="checkmark-circle-outline"
        loading={isBusy}
        mustHaveSeen={text(quote.token)}
        onPress={onConfirm}
      />
    </>
  );
}

/**
 * The two digits added to the success colour are its opacity in hex: 18 is 24 of 255, about 9%.
 * This needs a theme colour written as # and six digits.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    received: {
      gap: space[1],
      padding: space[4],
      borderRadius: radius.md,
      backgroundColor: `${colors.success}18`,
    },
  }),
);
