/*
 * Shows the available balance over two decorative rings, with an eye button to hide it and the
 * account number below. Whether the balance is visible is decided by the parent; the button only
 * reports the press, and the new value comes back through the props.
 */
import { View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import {
  SVCopyValue,
  SVIcon,
  SVPressable,
  SVReadTogether,
  SVText,
  useDarkMode,
  useSVTheme,
} from "../../../ui";
import { createStyles } from "./homeStyles";

interface HomeBalanceStageProps {
  /**
   * Also picks the eye button's icon and label, which name what a press will do and not the
   * present state.
   */
  showBalance: boolean;
  /** Formatted, without its currency. */
  balance: string;
  /**
   * An empty string leaves out the whole account row, copy button included.
   */
  accountId: string;
  onToggleBalance: () => void;
}

export function HomeBalanceStage(props: HomeBalanceStageProps) {
  const { showBalance, balance, accountId, onToggleBalance } = props;
  const styles = createStyles(useDarkMode());
  const { colors } = useSVTheme();
  // While hidden, the amount is six dots whatever its length, and the currency is left out, so
  // nothing hints at the size. A long balance shrinks to at most 72% of its font size to stay on
  // one line. The account number goes through bidiLtr only for display; the copy button gets the
  // plain value.
  return (
    <View style={styles.stage}>
      <View style={[styles.ring, styles.outerRing]} />
      <View style={[styles.ring, styles.innerRing]} />
      <View style={styles.stageHead}>
        <SVText color="textSecondary">الرصيد المتاح</SVText>
        <SVPressable
          aria-label={showBalance ? "إخفاء الرصيد" : "إظهار الرصيد"}
          onPress={onToggleBalance}
          style={styles.eye}
        >
          <SVIcon
            name={showBalance ? "eye-off-outline" : "eye-outline"}
            size={21}
            color={colors.textSecondary}
          />
        </SVPressable>
      </View>
      <SVReadTogether style={styles.amountRow}>
        <SVText
          ltr
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.72}
          maxFontSizeMultiplier={1.25}
          style={styles.amount}
        >
          {showBalance ? balance : "••••••"}
        </SVText>
        {showBalance ? (
          <SVText color="textMuted" style={styles.currency}>
            ر.ي
          </SVText>
        ) : null}
      </SVReadTogether>
      {accountId ? (
        <View style={styles.accountRow}>
          <SVText type="label" color="textMuted">
            رقم الحساب · {bidiLtr(accountId)}
          </SVText>
          <SVCopyValue iconOnly label="رقم الحساب" value={accountId} />
        </View>
      ) : null}
    </View>
  );
}
