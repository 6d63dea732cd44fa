import { StyleSheet } from "react-native";
import { contactSupport } from "../../../frame/contactSupport";
import { SV_SPACE, SVButton, SVCopyValue, SVSurface, SVText } from "../../../ui";

/** For accounts that can't pay through the checkout. */
export function FundingBySupport({ isDarkMode, accountId }: { isDarkMode: boolean; accountId: string }) {
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <SVText isDarkMode={isDarkMode}>
        الدفع من التطبيق متاح للحسابات الشمالية فقط. لشحن رصيدك تواصل مع الدعم، واذكر رقم حسابك والمبلغ.
      </SVText>
      <SVCopyValue isDarkMode={isDarkMode} label="رقم الحساب" value={accountId} />
      <SVButton
        isDarkMode={isDarkMode}
        title="تواصل معنا عبر واتساب"
        icon="logo-whatsapp"
        onPress={contactSupport}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({ card: { gap: SV_SPACE[4], padding: SV_SPACE[4] } });
