/*
 * Draws the first step of a transfer: the recipient, the amount and the button that asks for the
 * review. It keeps no state. Each edit is first reduced by `recipientFieldText` or
 * `amountFieldText`, then reported through `onChange`, and comes back in `texts`.
 */
import { StyleSheet } from "react-native";
import { amountFieldText } from "../../../lib/typedAmount";
import { row, SV_TYPE, SVButton, SVReadTogether, SVText, SVTextField } from "../../../ui";
import { StepHeading } from "./StepHeading";
import { recipientFieldText, TRANSFER_AMOUNT_LIMITS } from "./transferInput";

/** As typed. */
export interface TransferTexts {
  recipient: string;
  /**
   * Text and not a number, so an empty field stays empty instead of turning into 0.
   */
  amount: string;
}

interface TransferFormProps {
  /**
   * The fields show exactly these texts, so an edit is visible only once the parent has stored it.
   */
  texts: TransferTexts;
  /** Called with the changed field. */
  onChange: (change: Partial<TransferTexts>) => void;
  onFieldFocus: () => void;
  /**
   * Locks both fields and shows the button as loading, so the texts can't change while a request
   * made from them runs.
   */
  busy: boolean;
  /**
   * Called by the button and also when the amount is submitted from the keyboard.
   */
  onReview: () => void;
}

export function TransferForm({ texts, onChange, onFieldFocus, busy, onReview }: TransferFormProps) {
  return (
    <>
      <StepHeading step="01 / 02" title="تحويل إلى حساب" />
      <SVTextField
        ltr
        label="رقم حساب المستلم"
        value={texts.recipient}
        onChangeText={(recipient) => onChange({ recipient: recipientFieldText(recipient) })}
        onFocus={onFieldFocus}
        editable={!busy}
        inputMode="numeric"
        placeholder="أدخل رقم حساب المستلم"
        hint="يجده المستلم في «الرئيسية» تحت رصيده."
      />
      <SVTextField
        ltr
        label="المبلغ"
        aria-label="مبلغ التحويل بالريال"
        replaceTextOnEntry
        value={texts.amount}
        onChangeText={(amount) => onChange({ amount: amountFieldText(amount, TRANSFER_AMOUNT_LIMITS) })}
        onFocus={onFieldFocus}
        onSubmitEditing={onReview}
        editable={!busy}
        inputMode="decimal"
        placeholder="0"
        inputStyle={styles.amount}
        trailing={
          <SVText type="section" color="textMuted">
            ريال
          </SVText>
        }
      />
      <SVReadTogether style={styles.terms}>
        <SVText type="label" color="textMuted">
          الحد الأدنى 100 ريال
        </SVText>
        <SVText type="label" color="success">
          دون رسوم
        </SVText>
      </SVReadTogether>
      <SVButton title="مراجعة التحويل" icon="arrow-back-outline" loading={busy} onPress={onReview} />
    </>
  );
}

const styles = StyleSheet.create({
  amount: { ...SV_TYPE.amount, minHeight: 64 },
  terms: { ...row, justifyContent: "space-between" },
});
