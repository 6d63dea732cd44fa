/*
 * Shows a card that sends the customer to support for a top-up, with the account number ready to
 * copy, since the text asks for it in the message. It keeps no state and starts no payment.
 */
import { StyleSheet } from "react-native";
import { contactSupport } from "../../../frame/contactSupport";
import { SV_SPACE, SVButton, SVCopyValue, SVSurface, SVText } from "../../../ui";

/** For accounts that can't pay through the checkout. */
export function FundingBySupport({ accountId }: { accountId: string }) {
  return (
    <SVSurface bordered style={styles.card}>
      <SVText>
        الدفع من التطبيق متاح للحسابات الشمالية فقط. لشحن رصيدك تواصل مع الدعم، واذكر رقم حسابك والمبلغ.
      </SVText>
      <SVCopyValue label="رقم الحساب" value={accountId} />
      <SVButton title="تواصل معنا عبر واتساب" icon="logo-whatsapp" onPress={contactSupport} />
    </SVSurface>
  );
}

const styles = StyleSheet.create({ card: { gap: SV_SPACE[4], padding: SV_SPACE[4] } });
