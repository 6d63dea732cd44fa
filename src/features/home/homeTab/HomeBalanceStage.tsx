import { View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { getSVTheme, SVCopyValue, SVIcon, SVPressable, SVReadTogether, SVText } from "../../../ui";
import { createStyles } from "./homeStyles";

interface HomeBalanceStageProps {
  isDarkMode: boolean;
  showBalance: boolean;
  /** Formatted, without its currency. */
  balance: string;
  accountId: string;
  onToggleBalance: () => void;
}

export function HomeBalanceStage(props: HomeBalanceStageProps) {
  const { isDarkMode, showBalance, balance, accountId, onToggleBalance } = props;
  const styles = createStyles(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View style={styles.stage}>
      <View style={[styles.ring, styles.outerRing]} />
      <View style={[styles.ring, styles.innerRing]} />
      <View style={styles.stageHead}>
        <SVText isDarkMode={isDarkMode} color="textSecondary">
          الرصيد المتاح
        </SVText>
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
          isDarkMode={isDarkMode}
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
          <SVText isDarkMode={isDarkMode} color="textMuted" style={styles.currency}>
            ر.ي
          </SVText>
        ) : null}
      </SVReadTogether>
      {accountId ? (
        <View style={styles.accountRow}>
          <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
            رقم الحساب · {bidiLtr(accountId)}
          </SVText>
          <SVCopyValue isDarkMode={isDarkMode} iconOnly label="رقم الحساب" value={accountId} />
        </View>
      ) : null}
    </View>
  );
}
