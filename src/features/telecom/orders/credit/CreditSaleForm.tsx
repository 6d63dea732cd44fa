import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../../lib/money";
import { SV_SPACE, SVChoiceChips, SVNotice, SVTextField } from "../../../../ui";
import { RecordedAmount } from "../../../debts/RecordedAmount";
import { readDebtAmount } from "./creditSale";
import type { CreditSale } from "./useCreditSale";

interface CreditSaleFormProps {
  isDarkMode: boolean;
  credit: CreditSale;
  isLocked: boolean;
}

/** Which customer owes the sale, and how much of it. */
export function CreditSaleForm({ isDarkMode, credit, isLocked }: CreditSaleFormProps) {
  const { previousBalance, suggestedNames } = credit;
  return (
    <View style={styles.form}>
      <SVTextField
        isDarkMode={isDarkMode}
        icon="person-outline"
        placeholder="اسم العميل"
        value={credit.customerName}
        onChangeText={credit.setCustomerName}
        editable={!isLocked}
      />
      {previousBalance > 0 ? (
        <SVNotice
          isDarkMode={isDarkMode}
          plain
          tone="danger"
          icon="warning"
          text={`${rialsText(previousBalance, 2)} مستحق سابقًا`}
        />
      ) : null}
      {suggestedNames.length > 0 && !isLocked ? (
        <SVChoiceChips
          isDarkMode={isDarkMode}
          label="أسماء العملاء"
          choices={suggestedNames.map((name) => ({ value: name, label: name }))}
          selected={null}
          onSelect={credit.setCustomerName}
        />
      ) : null}
      <SVTextField
        isDarkMode={isDarkMode}
        icon="cash-outline"
        placeholder="مبلغ الدين"
        value={credit.debtAmount}
        onChangeText={credit.setDebtAmount}
        editable={!isLocked}
        inputMode="decimal"
        ltr
      />
      <RecordedAmount isDarkMode={isDarkMode} amount={readDebtAmount(credit.debtAmount)} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: SV_SPACE[2] } });
