import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import {
  getSVTheme,
  row,
  SV_SPACE,
  SVButton,
  SVIcon,
  SVReadTogether,
  SVSpinner,
  SVSurface,
  SVText,
} from "../../../ui";
import { Flag } from "./Flag";
import type { VirtualNumberStudio } from "./studio/useVirtualNumberStudio";

/** The final price. Buying isn't confirmed again, as the price is right above the button. */
export function PriceCard({ isDarkMode, studio }: { isDarkMode: boolean; studio: VirtualNumberStudio }) {
  const { quote, quoting, selectedService, selectedCountry } = studio;
  const { colors } = getSVTheme(isDarkMode);
  if (quoting) {
    return (
      <SVSurface isDarkMode={isDarkMode} bordered style={[styles.card, styles.waiting]}>
        <SVSpinner color={colors.primary} />
        <SVText isDarkMode={isDarkMode}>جاري جلب السعر</SVText>
      </SVSurface>
    );
  }
  if (!quote) return null;
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <SVReadTogether style={styles.head}>
        <SVIcon name="shield-checkmark" size={26} color={colors.success} />
        <View style={styles.texts}>
          <SVText isDarkMode={isDarkMode} type="section">
            {selectedService?.title}
          </SVText>
          <View style={styles.country}>
            <Flag isDarkMode={isDarkMode} flag={selectedCountry?.flag ?? ""} />
            <SVText isDarkMode={isDarkMode} color="textSecondary">
              {selectedCountry?.name}
            </SVText>
          </View>
        </View>
      </SVReadTogether>
      <SVReadTogether aria-live="polite" style={styles.price}>
        <SVText isDarkMode={isDarkMode} color="textMuted">
          السعر النهائي
        </SVText>
        <SVText isDarkMode={isDarkMode} type="title">
          {rialsText(quote.salePriceYER, 3)}
        </SVText>
      </SVReadTogether>
      <SVButton
        isDarkMode={isDarkMode}
        title="شراء الرقم"
        icon="flash"
        loading={studio.buying}
        answers={quote.quoteToken}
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
  price: { ...row, justifyContent: "space-between", gap: SV_SPACE[3] },
});
