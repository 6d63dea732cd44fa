/*
 * Asks for consent to the price of a video and reports the answer through onDecision: true from
 * the confirming button, false from cancelling or closing. The dialog doesn't close itself; it
 * stays until its owner sets quote back to null. Visibility follows quote, while the content comes
 * from the last quote kept in shown.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { rialsText } from "../../../../lib/money";
import { SV_SPACE, SVButton, SVSafeModal, SVText } from "../../../../ui";
import { OrderedWork } from "../../shared/controls/OrderedWork";
import { orderedWork } from "../../shared/orderedWork";
import type { MediaQuote } from "./executeAiVideoGeneration";

interface MediaQuoteConsentProps {
  /** The dialog is open while this is set. */
  quote: MediaQuote | null;
  onDecision: (isAccepted: boolean) => void;
}

/** Nothing is paid before the agent has confirmed the server's price here. */
export function MediaQuoteConsent({ quote, onDecision }: MediaQuoteConsentProps) {
  // The dialog still shows the price while it fades out.
  const [shown, setShown] = useState(quote);
  // Set while rendering, so React renders again at once and a new quote never appears with the
  // previous price. The comparison ends the repetition after one round.
  if (quote && quote !== shown) setShown(quote);
  // 0 stands for a missing price: the failure text replaces the amount and confirming is disabled,
  // so such a quote can only be declined.
  const price = shown?.price ?? 0;
  return (
    <SVSafeModal
      label="تأكيد إنشاء الفيديو"
      visible={quote !== null}
      mustHaveSeen
      presentation="center"
      animationType="fade"
      keyboardDismissFirst
      onRequestClose={() => onDecision(false)}
      contentStyle={styles.card}
    >
      <SVText type="section" align="center" role="heading">
        تأكيد إنشاء الفيديو
      </SVText>
      {shown ? <OrderedWork {...orderedWork(shown.ordered)} /> : null}
      <SVText type={price ? "amount" : "body"} color={price ? "text" : "danger"} align="center">
        {price ? rialsText(price, 3) : "تعذر تأكيد السعر"}
      </SVText>
      <SVButton
        title="تأكيد الإنشاء"
        icon="sparkles"
        disabled={!price}
        mustHaveSeen={quote !== null}
        onPress={() => onDecision(true)}
      />
      <SVButton
        title="إلغاء"
        variant="ghost"
        mustHaveSeen={quote !== null}
        onPress={() => onDecision(false)}
      />
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({ card: { gap: SV_SPACE[3], padding: SV_SPACE[5] } });
