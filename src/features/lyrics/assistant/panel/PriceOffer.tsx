/*
 * Shows a price together with the tier and the work that it covers, and asks the user to confirm
 * or cancel. It keeps no state: both decisions go back through the callbacks with no argument, so
 * the parent must hold the same quote.
 */
import { StyleSheet } from "react-native";
import { SV_SPACE, SVButton, SVSurface, SVText } from "../../../../ui";
import { OrderedWork } from "../../../ai/shared/controls/OrderedWork";
import { orderedWork } from "../../../ai/shared/orderedWork";
import { type AssistantQuote, quotePriceText } from "../request/assistantQuote";

interface PriceOfferProps {
  quote: AssistantQuote;
  onConfirm: () => void;
  onCancel: () => void;
}

/**
 * `isFinal` picks the wording: the exact cost, or else a limit on the charge. A quote of 1500 that
 * isn't final is therefore shown as a limit of 1,500. Both buttons pass `quoteId` as
 * `mustHaveSeen`, which ties them to this quote and not to an earlier one.
 */
export function PriceOffer({ quote, onConfirm, onCancel }: PriceOfferProps) {
  return (
    <SVSurface variant="subtle" bordered radius="md" style={styles.offer}>
      <SVText color="textSecondary">
        {quote.qualityTier === "professional" ? "المساعد المحترف" : "المساعد الاقتصادي"}
      </SVText>
      <OrderedWork {...orderedWork(quote.ordered)} />
      <SVText type="title" aria-live="polite">
        {`${quote.isFinal ? "التكلفة النهائية: " : "حد الخصم: "}${quotePriceText(quote)}`}
      </SVText>
      <SVButton
        icon="checkmark-circle"
        title="تأكيد وبدء التحسين"
        mustHaveSeen={quote.quoteId}
        onPress={onConfirm}
      />
      <SVButton
        variant="secondary"
        compact
        title="إلغاء دون خصم"
        mustHaveSeen={quote.quoteId}
        onPress={onCancel}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({ offer: { gap: SV_SPACE[3], padding: SV_SPACE[4] } });
