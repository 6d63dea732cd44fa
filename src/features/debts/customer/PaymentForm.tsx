/*
 * Records a payment of a typed amount, or settles the whole balance with a second button that
 * ignores the field. The typed text is the only state. The same parser feeds the amount displayed
 * under the field and the payment itself, so the two cannot differ. Limits, the confirmation of a
 * full payment and the writing are left to `changes`.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVSurface, SVText, SVTextField } from "../../../ui";
import type { DebtorSummary } from "../model/summaries";
import { RecordedAmount } from "../RecordedAmount";
import { moneyFieldText, parseMoneyInput } from "./moneyInput";
import type { CustomerChanges } from "./useCustomerChanges";

interface PaymentFormProps {
  /**
   * Its balance is the upper limit of a partial payment and the exact sum of a full one.
   */
  customer: DebtorSummary;
  changes: CustomerChanges;
}

/** Records a payment of the customer. */
export function PaymentForm({ customer, changes }: PaymentFormProps) {
  const [amount, setAmount] = useState("");
  const { isWriting, running } = changes;
  // Serves the button and the keyboard's submit key. The key does not pass the button's `disabled`
  // check, so an empty field can get here; it parses to 0 and the handler refuses it. The field is
  // emptied only after a successful write.
  const pay = () => changes.handlePartialPay(customer, parseMoneyInput(amount), () => setAmount(""));
  return (
    <SVSurface variant="raised" bordered style={styles.card}>
      <SVText type="section">تسجيل دفعة</SVText>
      <View style={styles.line}>
        <SVTextField
          placeholder="مبلغ الدفعة"
          aria-label="مبلغ الدفعة"
          replaceTextOnEntry
          value={amount}
          onChangeText={(entered) => setAmount(moneyFieldText(entered))}
          onSubmitEditing={pay}
          editable={!isWriting}
          inputMode="decimal"
          ltr
          style={styles.field}
        />
        <SVButton
          title="تسديد"
          // Saving empties the field. A slow second press must not show an error about the empty amount.
          disabled={!amount || (isWriting && running !== "payment")}
          loading={running === "payment"}
          isCancelledByText
          onPress={pay}
          style={styles.pay}
        />
      </View>
      <RecordedAmount amount={parseMoneyInput(amount)} />
      <SVButton
        tone="success"
        title="تسديد كامل المبلغ"
        icon="checkmark-done"
        disabled={isWriting && running !== "fullPayment"}
        loading={running === "fullPayment"}
        onPress={() => changes.handleFullPay(customer)}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[4] },
  line: { ...row, gap: SV_SPACE[2] },
  field: { flex: 1, minWidth: 0 },
  pay: { minWidth: 92 },
});
