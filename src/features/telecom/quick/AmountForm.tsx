/*
 * Renders the form for a free amount: mode chips, the text field, quick amounts and the price. It
 * keeps no state of its own; everything is read from the recharge object and changed through it.
 * Each change of mode or amount also clears the last outcome, which belonged to the earlier input.
 */
import { StyleSheet, View } from "react-native";
import { dismissKeyboard } from "../../../platform/keyboard";
import { SV_SPACE, SVNotice, SVText, SVTextField } from "../../../ui";
import { QuickAmountChips } from "../recharge/QuickAmountChips";
import { RechargeModeChips } from "../recharge/RechargeModeChips";
import { parsePositiveNumber } from "./quickRechargeRules";
import type { QuickRecharge } from "./useQuickRecharge";
import { WalletPrice } from "./WalletPrice";

/** The amount, and the recharge mode if the operator has several. */
export function AmountForm({ recharge }: { recharge: QuickRecharge }) {
  const { amount, isBusy, clearResult } = recharge;
  // Without modes the amount can't be paid. This is only said once the number is complete; until
  // then nothing is shown.
  if (!amount.modes.length) {
    if (!recharge.isComplete) return null;
    return <SVNotice tone="danger" icon="ban" text="السداد غير متاح لهذه الشبكة." />;
  }

  // Shared by the text field and the quick amounts, so both clear the last outcome.
  const changeAmount = (typed: string) => {
    amount.changeAmount(typed);
    clearResult();
  };
  return (
    <View style={styles.form}>
      <RechargeModeChips
        modes={amount.modes}
        modeKey={amount.modeKey}
        disabled={isBusy}
        onSelect={(key) => {
          amount.chooseMode(key);
          clearResult();
        }}
      />
      <SVTextField
        icon="cash-outline"
        placeholder="0"
        aria-label="المبلغ"
        replaceTextOnEntry
        value={amount.amountText}
        onChangeText={changeAmount}
        onSubmitEditing={recharge.execute}
        editable={!isBusy}
        inputMode="decimal"
        returnKeyType="done"
        ltr
        inputStyle={styles.amount}
        trailing={<SVText color="textMuted">ر.ي</SVText>}
      />
      <QuickAmountChips
        amount={parsePositiveNumber(amount.amountText)}
        disabled={isBusy}
        onSelect={(chosen) => {
          // A quick amount needs no more typing, so the keyboard is closed first.
          dismissKeyboard();
          changeAmount(chosen);
        }}
      />
      <WalletPrice price={amount.differingPrice} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: SV_SPACE[3] },
  amount: { fontSize: 22, fontWeight: "900" },
});
