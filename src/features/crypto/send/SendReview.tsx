/*
 * Shows a priced send for a last check and collects the password that confirms it. It keeps no
 * state: the quote, address and memo come from the caller as one set, and the password is handed
 * back on each change. The amounts are formatted as the quote gives them, with nothing added up
 * here, so the user confirms the server's own figures.
 */
import { StyleSheet, View } from "react-native";
import { text } from "../../../lib/text";
import { row, SV_SPACE, SVButton, SVReadTogether, SVSurface, SVText, SVTextField } from "../../../ui";
import { coinText, dollarsText } from "../parts/figures";
import type { CryptoSendQuote } from "../wallet/records";

interface SendReviewProps {
  quote: CryptoSendQuote;
  /** The recipient's address. The price was calculated for it and `memo`. */
  address: string;
  /**
   * Empty if the user gave none; its row is then left out.
   */
  memo: string;
  /**
   * Held by the caller, which needs it when the order is executed.
   */
  password: string;
  onChangePassword: (password: string) => void;
  onFieldFocus: () => void;
  /**
   * Locks the password field and puts the confirm button in its loading state.
   */
  isBusy: boolean;
  onConfirm: () => void;
}

/** Shows what the send costs, and asks for the password to confirm it. */
export function SendReview({
  quote,
  address,
  memo,
  password,
  onChangePassword,
  onFieldFocus,
  isBusy,
  onConfirm,
}: SendReviewProps) {
  // Each label is also the React key of its row, so no two may be the same.
  const lines: readonly (readonly [label: string, value: string])[] = [
    ["القيمة التي تصل للمستلم:", dollarsText(quote.amount_usd)],
    ["رسوم الشبكة:", dollarsText(quote.network_fee_usd)],
    ["عمولة Sarvo:", dollarsText(quote.platform_fee_usd)],
    ["إجمالي العمولات:", dollarsText(quote.total_fee_usd)],
    ["إجمالي الخصم:", dollarsText(quote.total_debit_usd)],
    ["الوجهة:", coinText(quote)],
  ];
  // In full, because money that was sent to a wrong address can't be brought back.
  const recipient = [["عنوان المستلم:", address] as const, ["Memo / Tag:", memo] as const].filter(
    ([, value]) => value,
  );
  // The address and memo are kept out of the cost lines: they get a row of their own, run from
  // left to right and can be selected, which makes them easier to compare.
  return (
    <SVSurface bordered style={styles.card}>
      <SVText type="section" role="heading">
        مراجعة الإرسال
      </SVText>
      {lines.map(([label, value]) => (
        <SVReadTogether key={label} style={styles.line}>
          <SVText color="textMuted" style={styles.label}>
            {label}
          </SVText>
          <SVText style={styles.value}>{value}</SVText>
        </SVReadTogether>
      ))}
      {recipient.map(([label, value]) => (
        <View key={label}>
          <SVText color="textMuted">{label}</SVText>
          <SVText ltr selectable style={styles.value}>
            {value}
          </SVText>
        </View>
      ))}
      <SVText type="label" color="warning">
        رسوم الشبكة مأخوذة من التسعير الحالي عند إعداد العرض وتدخل ضمن إجمالي الخصم، لذلك يبقى مبلغ التحويل
        الموضح للمستلم كاملًا.
      </SVText>
      <SVTextField
        ltr
        aria-label="كلمة المرور الحالية"
        placeholder="كلمة المرور الحالية"
        value={password}
        onChangeText={onChangePassword}
        onFocus={onFieldFocus}
        editable={!isBusy}
        secureTextEntry
        autoCapitalize="none"
        autoCorrect={false}
      />
      <SVButton
        variant="success"
        title="تأكيد الإرسال"
        icon="send-outline"
        loading={isBusy}
        mustHaveSeen={text(quote.token)}
        onPress={onConfirm}
      />
    </SVSurface>
  );
}

/**
 * `label` may shrink, so a long label wraps instead of pushing the amount out of its line.
 */
const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[4] },
  line: { ...row, justifyContent: "space-between", gap: SV_SPACE[3] },
  label: { flexShrink: 1 },
  value: { fontWeight: "800" },
});
