/*
 * Ends the purchase steps with one of three results: a waiting card, nothing, or the price with
 * its buy button. The service and country names come from the current selection and not from the
 * quote, so the card relies on the studio to keep the two in step. The button passes the quote's
 * token as `mustHaveSeen`, the same value that CreateTab gives to the country grid.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import {
  row,
  SV_SPACE,
  SVButton,
  SVIcon,
  SVLabelledValue,
  SVReadTogether,
  SVSpinner,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { Flag } from "./Flag";
import type { VirtualNumberStudio } from "./studio/useVirtualNumberStudio";

/** The final price. Buying isn't confirmed again, as the price is right above the button. */
export function PriceCard({ studio }: { studio: VirtualNumberStudio }) {
  const { quote, quoting, selectedService, selectedCountry } = studio;
  const { colors } = useSVTheme();
  // Checked before the quote, so that an earlier price can't be shown or bought while another one
  // loads.
  if (quoting) {
    return (
      <SVSurface bordered style={[styles.card, styles.waiting]}>
        <SVSpinner color={colors.primary} />
        <SVText>جاري جلب السعر</SVText>
      </SVSurface>
    );
  }
  // No price has been asked for yet, or none came.
  if (!quote) return null;
  return (
    <SVSurface bordered style={styles.card}>
      <SVReadTogether style={styles.head}>
        <SVIcon name="shield-checkmark" size={26} color={colors.success} />
        <View style={styles.texts}>
          <SVText type="section">{selectedService?.title}</SVText>
          <View style={styles.country}>
            <Flag flag={selectedCountry?.flag ?? ""} />
            <SVText color="textSecondary">{selectedCountry?.name}</SVText>
          </View>
        </View>
      </SVReadTogether>
      <SVLabelledValue
        label="السعر النهائي"
        value={rialsText(quote.salePriceYER, 3)}
        inRow
        type="title"
        aria-live="polite"
      />
      <SVButton
        title="شراء الرقم"
        icon="flash"
        loading={studio.buying}
        mustHaveSeen={quote.quoteToken}
        onPress={studio.buy}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[4] },
  waiting: { ...row, justifyContent: "center" },
  head: { ...row, gap: SV_SPACE[3] },
  texts: { flex: 1 },
  country: { ...row, gap: SV_SPACE[2] },
});
