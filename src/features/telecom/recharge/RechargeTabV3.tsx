/*
 * Draws the form for recharging the line in the number field: mode, amount, preset amounts, wallet
 * charge and the button to continue. The amount lives in the parent, while useRechargeOrder
 * derives modes, quote and readiness from it and from the policy. Typing and preset chips both go
 * through setAmount, and the field and the button both lead to openConfirm. An effect tells the
 * parent which view to keep in sight while the order can go on.
 */
import { useEffect, useEffectEvent, useRef, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { amountFieldText } from "../../../lib/typedAmount";
import { dismissKeyboard } from "../../../platform/keyboard";
import { LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";
import type { TelecomPolicy } from "../../../services/telecom/policy";
import {
  noFocusRing,
  row,
  SVButton,
  SVLabelledValue,
  SVNotice,
  SVSurface,
  SVText,
  SVTextInput,
  themedStyles,
  useDarkMode,
  useSVTheme,
} from "../../../ui";
import { isUnsupportedPhone, UNSUPPORTED_PHONE } from "../numbers/enteredPhone";
import type { PhoneData } from "../numbers/phoneData";
import type { SetModalConfig } from "../orders/draft";
import { activeNorthRate } from "../orders/pricing";
import { QuickAmountChips } from "./QuickAmountChips";
import { RechargeModeChips } from "./RechargeModeChips";
import { isPriceDifferent, RECHARGE_AMOUNT_LIMITS } from "./rechargeOrder";
import { useRechargeOrder } from "./useRechargeOrder";

interface RechargeTabV3Props {
  phoneData: PhoneData;
  /**
   * Not used for drawing here; it is handed to useRechargeOrder.
   */
  setModalConfig: SetModalConfig;
  /** Part of the workspace's state, as a copied message may fill it in. */
  amount: string;
  setAmount: (amount: string) => void;
  telecomPolicy: TelecomPolicy;
  isNorthMode?: boolean;
  /**
   * Counts as 0 when left out, and a north order cannot be priced without a positive rate.
   */
  northExchangeRate?: number;
  northEnabled?: boolean;
  /** Shown beside the button, so that the button stays above the dock on a small phone. */
  northSwitch?: ReactNode;
  onFieldFocus?: () => void;
  /** Scrolls to the button once it can be pressed. */
  keepVisible?: (view: View | null) => void;
}

/** Recharges the balance of the line in the number field. */
export default function RechargeTabV3(props: RechargeTabV3Props) {
  const { phoneData, amount, setAmount, telecomPolicy: policy, setModalConfig } = props;
  // A caller that passes none of the north settings gets an ordinary regional recharge.
  const { isNorthMode = false, northEnabled = true, northExchangeRate = 0 } = props;
  const { colors } = useSVTheme();
  const styles = getRechargeSvStyles(useDarkMode());

  // Combines the switch, the permission and the rate into one number, so that the pricing code has
  // a single value to check.
  const northRate = activeNorthRate({ isNorthMode, northEnabled, northExchangeRate });
  const order = useRechargeOrder({ phoneData, policy, isNorthMode, northRate }, amount, setModalConfig);
  const { modes, quote } = order;
  // Governs the field, its dimming and the preset chips together. With a number one digit short,
  // all three are locked, yet an amount already entered stays visible.
  const isOpen = phoneData.phone.length === LOCAL_PHONE_LENGTH && modes.length > 0 && !order.isPreparing;

  // React fills this in when the view is mounted, so it is read in the effect and not during
  // render.
  const footer = useRef<View>(null);
  // Reads the latest keepVisible without making it a dependency. A parent that passes a new
  // function on each render therefore does not restart the effect.
  const showFooter = useEffectEvent((view: View | null) => props.keepVisible?.(view));
  // The amount is a dependency too, so going from 50 to 500 reports the button again although
  // canContinue stays true. Each rerun first passes null through the cleanup, and so does
  // unmounting, so the parent is not left with a view that is gone.
  useEffect(() => {
    showFooter(order.canContinue ? footer.current : null);
    return () => showFooter(null);
  }, [order.canContinue, amount]);

  // Presets skip amountFieldText, which is sound while they are whole numbers of at most six
  // digits.
  function chooseAmount(chosen: string): void {
    dismissKeyboard();
    setAmount(chosen);
  }

  // The notice about an unavailable network waits for the policy to load, as an empty mode list
  // proves nothing before that. The keyboard's done key calls openConfirm without looking at
  // canContinue, so openConfirm must cope with an order that is not ready.
  return (
    <View style={styles.tab}>
      {phoneData.network && policy.loaded && !modes.length ? (
        <SVNotice tone="danger" icon="ban-outline" text="السداد المباشر غير متاح لهذه الشبكة." />
      ) : null}
      {isUnsupportedPhone(phoneData.phone) ? <SVNotice tone="warning" text={UNSUPPORTED_PHONE} /> : null}
      <SVSurface bordered style={styles.card}>
        <RechargeModeChips modes={modes} modeKey={order.modeKey} onSelect={order.chooseMode} />
        <View style={[styles.amount, !isOpen && styles.locked]}>
          <SVTextInput
            aria-label="مبلغ السداد"
            placeholder="0"
            placeholderTextColor={colors.textMuted}
            selectionColor={colors.primary}
            keyboardType="number-pad"
            returnKeyType="done"
            editable={isOpen}
            replaceTextOnEntry
            value={amount}
            onChangeText={(entered) => setAmount(amountFieldText(entered, RECHARGE_AMOUNT_LIMITS))}
            onSubmitEditing={order.openConfirm}
            onFocus={props.onFieldFocus}
            style={styles.input}
          />
          <SVText type="section" color="textMuted">
            ر.ي
          </SVText>
        </View>
        <QuickAmountChips amount={order.nominalAmount} disabled={!isOpen} onSelect={chooseAmount} />
        {quote && isPriceDifferent(quote) ? (
          <SVLabelledValue
            label="الخصم من المحفظة"
            value={rialsText(quote.walletAmount, 3)}
            inRow
            type="section"
            testID="recharge-wallet-amount"
          />
        ) : null}
        <View ref={footer} style={styles.footer}>
          <SVButton
            title={order.isPreparing ? "جاري التجهيز" : "متابعة"}
            icon="arrow-back"
            disabled={!order.canContinue}
            onPress={order.openConfirm}
            style={styles.continue}
          />
          {props.northSwitch}
        </View>
      </SVSurface>
    </View>
  );
}

/**
 * The input's height of 56 fits inside the 60 of its frame, which loses 2 to the borders. Its
 * minWidth of 0 lets it shrink beside the currency label, and noFocusRing comes last so that its
 * values win.
 */
export const getRechargeSvStyles = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    tab: { gap: space[3] },
    card: { gap: space[3], padding: space[3] },
    amount: {
      ...row,
      gap: space[2],
      minHeight: 60,
      paddingHorizontal: space[4],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    locked: { opacity: 0.5 },
    input: {
      flex: 1,
      minWidth: 0,
      minHeight: 56,
      padding: 0,
      color: colors.text,
      fontSize: 28,
      fontWeight: "900",
      textAlign: "center",
      writingDirection: "ltr",
      ...noFocusRing,
    },
    footer: { ...row, gap: space[2] },
    continue: { flex: 1 },
  }),
);
