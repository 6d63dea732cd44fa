/*
 * Shows a button that asks for the price and, above it, the last error; the request itself is the
 * caller's.
 */
import { StyleSheet } from "react-native";
import { SV_SPACE, SVButton, SVNotice, SVSurface } from "../../../../ui";
import { CardHead } from "./CardHead";

interface DigitalQuoteActionCardProps {
  /**
   * An empty string means no error. It is shown regardless of quoteLoading, so an old message
   * stays during a new attempt until the caller clears it.
   */
  quoteError: string;
  quoteLoading: boolean;
  onPress: () => void;
}

/** Requests the price, and shows why there is none. */
export function DigitalQuoteActionCard({ quoteError, quoteLoading, onPress }: DigitalQuoteActionCardProps) {
  return (
    <SVSurface bordered style={styles.card}>
      <CardHead
        icon="receipt-outline"
        title="تأكيد الطلب"
        description="اختر الفئة ثم تابع لعرض السعر النهائي قبل التنفيذ."
      />
      {quoteError ? <SVNotice tone="danger" text={quoteError} /> : null}
      <SVButton
        title="متابعة التأكيد"
        icon="shield-checkmark-outline"
        loading={quoteLoading}
        onPress={onPress}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({ card: { gap: SV_SPACE[3], padding: SV_SPACE[3] } });
