/*
 * Draws the two inputs of a sale on credit, the customer's name and the debt, from the state in
 * `credit`. It keeps no state itself: typing and the name chips go through that object's setters,
 * and come back as new values. The amount stays as typed in its field, while the line below shows
 * what `readDebtAmount` makes of it.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../../lib/money";
import { SV_SPACE, SVChoiceChips, SVNotice, SVTextField } from "../../../../ui";
import { RecordedAmount } from "../../../debts/RecordedAmount";
import { readDebtAmount } from "./creditSale";
import type { CreditSale } from "./useCreditSale";

interface CreditSaleFormProps {
  credit: CreditSale;
  /**
   * Makes both fields read-only and removes the name chips, so the sale can't be changed from
   * here.
   */
  isLocked: boolean;
}

/** Which customer owes the sale, and how much of it. */
export function CreditSaleForm({ credit, isLocked }: CreditSaleFormProps) {
  // A previous balance gets a warning only above 0, so a customer who owes nothing sees none. A
  // tapped name goes through the same setter as a typed one.
  const { previousBalance, suggestedNames } = credit;
  return (
    <View style={styles.form}>
      <SVTextField
        icon="person-outline"
        placeholder="اسم العميل"
        value={credit.customerName}
        onChangeText={credit.setCustomerName}
        // Somebody else may buy for this number: his name must not join the other one.
        selectTextOnFocus={credit.isNameFromBook}
        editable={!isLocked}
      />
      {previousBalance > 0 ? (
        <SVNotice plain tone="danger" icon="warning" text={`${rialsText(previousBalance, 2)} مستحق سابقًا`} />
      ) : null}
      {suggestedNames.length > 0 && !isLocked ? (
        <SVChoiceChips
          label="أسماء العملاء"
          choices={suggestedNames.map((name) => ({ value: name, label: name }))}
          selected={null}
          onSelect={credit.setCustomerName}
        />
      ) : null}
      <SVTextField
        icon="cash-outline"
        placeholder="مبلغ الدين"
        aria-label="مبلغ الدين"
        replaceTextOnEntry
        value={credit.debtAmount}
        onChangeText={credit.setDebtAmount}
        editable={!isLocked}
        inputMode="decimal"
        ltr
      />
      <RecordedAmount amount={readDebtAmount(credit.debtAmount)} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: SV_SPACE[2] } });
