/*
 * Draws the card where a top-up amount is typed or picked and then paid. The parent owns the
 * amount as text: the field and the preset buttons report a new one through `onChangeAmount`, and
 * it comes back as `amount`. Typed text first passes through `amountFieldText` with the funding
 * limits, while a preset is handed over directly. Payment starts from the keyboard's submit key or
 * from the button, both governed by `canPay`.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { amountFieldText } from "../../../lib/typedAmount";
import { dismissKeyboard } from "../../../platform/keyboard";
import { row, SV_SPACE, SV_TYPE, SVButton, SVNotice, SVSurface, SVText, SVTextField } from "../../../ui";
import { formatMoney } from "../formats";
import { FUNDING_AMOUNT_LIMITS, fundingPresets } from "./amount";
import type { FundingCatalog } from "./serverRecords";
import { WalletMethodsBanner } from "./WalletMethodsBanner";

interface FundingAmountFormProps {
  amount: string;
  onChangeAmount: (amount: string) => void;
  onFieldFocus: () => void;
  /**
   * While null, the presets are whatever `fundingPresets` gives for null, and the line with the
   * limits is left out.
   */
  catalog: FundingCatalog | null;
  /**
   * Locks the field and the presets, so that the amount can't change under a running request.
   */
  busy: boolean;
  canPay: boolean;
  onPay: () => void;
  /** Why nothing can be paid now; empty when it can. */
  availability: string;
}

export function FundingAmountForm({
  amount,
  onChangeAmount,
  onFieldFocus,
  catalog,
  busy,
  canPay,
  onPay,
  availability,
}: FundingAmountFormProps) {
  return (
    <SVSurface bordered style={styles.card}>
      {availability ? <SVNotice isBusy={busy} text={availability} /> : null}
      <SVTextField
        ltr
        label="مبلغ الشحن"
        aria-label="مبلغ شحن الرصيد بالريال"
        replaceTextOnEntry
        value={amount}
        onChangeText={(entered) => onChangeAmount(amountFieldText(entered, FUNDING_AMOUNT_LIMITS))}
        onFocus={onFieldFocus}
        onSubmitEditing={canPay ? onPay : undefined}
        editable={!busy}
        inputMode="decimal"
        placeholder="0"
        inputStyle={styles.amount}
        trailing={
          <SVText type="section" color="textMuted">
            ر.ي
          </SVText>
        }
      />
      <View style={styles.presets}>
        {fundingPresets(catalog).map((preset) => (
          <SVButton
            key={preset}
            compact
            title={formatMoney(preset)}
            variant={amount === String(preset) ? "primary" : "secondary"}
            disabled={busy}
            onPress={() => {
              dismissKeyboard();
              // Hands over the plain digits, not the grouped title. A preset of 2000 is titled
              // "2,000" but must be stored as "2000", because the highlight compares the amount
              // with `String(preset)`. An amount of "2000.0" would not light it up.
              onChangeAmount(String(preset));
            }}
            style={styles.preset}
          />
        ))}
      </View>
      {catalog?.available ? (
        <SVText type="label" color="textMuted" align="center">
          {`${formatMoney(catalog.minAmount)} – ${rialsText(catalog.maxAmount, 3)}`}
        </SVText>
      ) : null}
      <WalletMethodsBanner />
      <SVButton
        title="المتابعة إلى الدفع"
        icon="arrow-back"
        loading={busy}
        disabled={!canPay}
        onPress={onPay}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[4], padding: SV_SPACE[4] },
  amount: { ...SV_TYPE.amount, minHeight: 64, textAlign: "center" },
  presets: { ...row, flexWrap: "wrap", gap: SV_SPACE[2] },
  preset: { flexGrow: 1 },
});
