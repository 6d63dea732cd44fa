import { StyleSheet } from "react-native";
import { SV_SPACE, SVButton, SVNotice, SVSurface } from "../../../../ui";
import { CardHead } from "./CardHead";

interface DigitalQuoteActionCardProps {
  isDarkMode: boolean;
  quoteError: string;
  quoteLoading: boolean;
  onPress: () => void;
}

/** Requests the price, and shows why there is none. */
export function DigitalQuoteActionCard({
  isDarkMode,
  quoteError,
  quoteLoading,
  onPress,
}: DigitalQuoteActionCardProps) {
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <CardHead
        isDarkMode={isDarkMode}
        icon="receipt-outline"
        title="تأكيد الطلب"
        description="اختر الفئة ثم تابع لعرض السعر النهائي قبل التنفيذ."
      />
      {quoteError ? <SVNotice isDarkMode={isDarkMode} tone="danger" text={quoteError} /> : null}
      <SVButton
        isDarkMode={isDarkMode}
        title="متابعة التأكيد"
        icon="shield-checkmark-outline"
        loading={quoteLoading}
        onPress={onPress}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({ card: { gap: SV_SPACE[3], padding: SV_SPACE[3] } });
