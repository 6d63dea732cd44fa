import { StyleSheet, View } from "react-native";
import { toNumber } from "../../../../lib/numbers";
import { getSVTheme, row, SV_SPACE, SVIcon, SVText } from "../../../../ui";
import { formatSmmDate, formatSmmNumber } from "../formats";
import type { SmmOrder } from "../order";
import { Row, Summary } from "./sheetParts";

/** The terms under which lost followers, likes or views are delivered again. */
export function WarrantyCard({ isDarkMode, order }: { isDarkMode: boolean; order: SmmOrder }) {
  if (toNumber(order.refillWarrantyDays) <= 0) return null;
  const isWaiting = Boolean(order.nextRefillAt) && order.canRefill !== true;
  return (
    <Summary isDarkMode={isDarkMode}>
      <View style={styles.heading}>
        <SVIcon name="shield-checkmark" size={18} color={getSVTheme(isDarkMode).colors.success} />
        <SVText isDarkMode={isDarkMode} type="section">
          ضمان إعادة التعبئة
        </SVText>
      </View>
      <Row
        isDarkMode={isDarkMode}
        label="مدة الضمان"
        value={`${formatSmmNumber(order.refillWarrantyDays)} يوم`}
      />
      <Row isDarkMode={isDarkMode} label="ينتهي" value={formatSmmDate(order.refillEligibleUntil)} />
      <Row isDarkMode={isDarkMode} label="المحاولات" value={formatSmmNumber(order.refillAttempts)} />
      {isWaiting ? (
        <Row isDarkMode={isDarkMode} label="المحاولة التالية" value={formatSmmDate(order.nextRefillAt)} />
      ) : null}
      {order.refillPending === true ? (
        <SVText isDarkMode={isDarkMode} type="label" color="textSecondary" style={styles.note}>
          توجد محاولة تعبئة قيد التحقق. لن يرسل النظام محاولة أخرى حتى تحسم.
        </SVText>
      ) : null}
    </Summary>
  );
}

const styles = StyleSheet.create({
  heading: { ...row, gap: SV_SPACE[2], paddingVertical: SV_SPACE[2] },
  note: { paddingVertical: SV_SPACE[2] },
});
