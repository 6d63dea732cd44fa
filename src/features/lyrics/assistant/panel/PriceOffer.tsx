import { StyleSheet } from "react-native";
import { SV_SPACE, SVButton, SVSurface, SVText } from "../../../../ui";
import { type AssistantQuote, quotePriceText } from "../request/assistantQuote";

interface PriceOfferProps {
  isDarkMode: boolean;
  quote: AssistantQuote;
  onConfirm: () => void;
  onCancel: () => void;
}

export function PriceOffer({ isDarkMode, quote, onConfirm, onCancel }: PriceOfferProps) {
  return (
    <SVSurface isDarkMode={isDarkMode} variant="subtle" bordered radius="md" style={styles.offer}>
      <SVText isDarkMode={isDarkMode} color="textSecondary">
        {quote.qualityTier === "professional" ? "المساعد المحترف" : "المساعد الاقتصادي"}
      </SVText>
      <SVText isDarkMode={isDarkMode} type="title" aria-live="polite">
        {`${quote.isFinal ? "التكلفة النهائية: " : "حد الخصم: "}${quotePriceText(quote)}`}
      </SVText>
      <SVButton
        isDarkMode={isDarkMode}
        icon="checkmark-circle"
        title="تأكيد وبدء التحسين"
        answers={quote.quoteId}
        onPress={onConfirm}
      />
      <SVButton
        isDarkMode={isDarkMode}
        variant="secondary"
        compact
        title="إلغاء دون خصم"
        answers={quote.quoteId}
        onPress={onCancel}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({ offer: { gap: SV_SPACE[3], padding: SV_SPACE[4] } });
