/*
 * Collects a debt as typed text and hands it to `handleIncreaseDebt` with the amount turned into a
 * number. The name comes from the caller or from the form's own field, and the other fields are
 * held together in one object so that they can be emptied together. The handler checks the name
 * and the amount; the form itself only requires some text in the amount field.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { SV_SPACE, SVButton, SVSurface, SVText, SVTextField } from "../../../ui";
import { normalizePhone } from "../model/customers";
import { RecordedAmount } from "../RecordedAmount";
import { moneyFieldText, parseMoneyInput } from "./moneyInput";
import type { CustomerChanges } from "./useCustomerChanges";

interface ManualDebtFormProps {
  /** If it is missing, the form also asks for the name. */
  customerName?: string;
  changes: CustomerChanges;
  /**
   * Gets the name as it was given or typed, after the fields have been emptied.
   */
  onSaved?: (customerName: string) => void;
}

/**
 * Both the empty state and the shape of the fields: whatever is added here is accepted by `change`
 * and sent along by `add`.
 */
const NOTHING = { amount: "", phone: "", description: "" };

/** Records a debt that doesn't come from an order in the app. */
export function ManualDebtForm({ customerName, changes, onSaved }: ManualDebtFormProps) {
  // Kept apart from `debt`, so emptying the fields after a save leaves the typed name in place.
  const [typedName, setTypedName] = useState("");
  const [debt, setDebt] = useState(NOTHING);
  const { isWriting, running } = changes;
  // Merges into the latest state through the updater, so that a change of one field cannot bring
  // back an older value of another.
  const change = (part: Partial<typeof NOTHING>) => setDebt((current) => ({ ...current, ...part }));

  function add(): void {
    // `??` agrees with the `undefined` check in the markup: the typed name counts exactly when its
    // field is shown.
    const name = customerName ?? typedName;
    // The parsed amount comes after the spread and so replaces the text. The callback runs only
    // after a successful write; a refused or failed debt stays in the form to be corrected.
    changes.handleIncreaseDebt(name, { ...debt, amount: parseMoneyInput(debt.amount) }, () => {
      setDebt(NOTHING);
      onSaved?.(name);
    });
  }
  // The button looks at the amount's text, not its value. A typed "0" leaves it enabled, and the
  // handler answers with the message about an invalid amount.
  return (
    <SVSurface variant="raised" bordered style={styles.card}>
      <SVText type="section">إضافة دين يدوي</SVText>
      {customerName === undefined ? (
        <SVTextField
          editable={!isWriting}
          placeholder="اسم العميل"
          aria-label="اسم العميل"
          value={typedName}
          onChangeText={setTypedName}
        />
      ) : null}
      <SVTextField
        editable={!isWriting}
        placeholder="مبلغ الدين"
        aria-label="مبلغ الدين"
        replaceTextOnEntry
        value={debt.amount}
        onChangeText={(entered) => change({ amount: moneyFieldText(entered) })}
        inputMode="decimal"
        ltr
      />
      <RecordedAmount amount={parseMoneyInput(debt.amount)} />
      <SVTextField
        editable={!isWriting}
        placeholder="رقم الخدمة اختياري"
        aria-label="رقم الخدمة اختياري"
        value={debt.phone}
        onChangeText={(entered) => change({ phone: normalizePhone(entered) })}
        inputMode="numeric"
        ltr
      />
      <SVTextField
        editable={!isWriting}
        placeholder="بيان الدين اختياري"
        aria-label="بيان الدين اختياري"
        value={debt.description}
        onChangeText={(description) => change({ description })}
      />
      <SVButton
        tone="primary"
        title="إضافة الدين"
        icon="add"
        disabled={!debt.amount || (isWriting && running !== "debt")}
        loading={running === "debt"}
        isCancelledByText
        onPress={add}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({ card: { gap: SV_SPACE[3], padding: SV_SPACE[4] } });
