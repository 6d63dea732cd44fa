/*
 * Shows an order's refill warranty: its length, its end, the attempts so far and, where they
 * apply, the next attempt and a note on a pending one. It draws nothing for an order without
 * warranty days, so the caller can include it unconditionally.
 */
import { StyleSheet, View } from "react-native";
import { toNumber } from "../../../../lib/numbers";
import { row, SV_SPACE, SVIcon, SVText, useSVTheme } from "../../../../ui";
import { formatSmmDate, formatSmmNumber } from "../formats";
import type { SmmOrder } from "../order";
import { Row, Summary } from "./sheetParts";

/** The terms under which lost followers, likes or views are delivered again. */
export function WarrantyCard({ order }: { order: SmmOrder }) {
  const { colors } = useSVTheme();
  if (toNumber(order.refillWarrantyDays) <= 0) return null;
  // The date of the next attempt matters only while a refill isn't possible yet. Once `canRefill`
  // is true, the row disappears even if `nextRefillAt` is still set.
  const isWaiting = Boolean(order.nextRefillAt) && order.canRefill !== true;
  return (
    <Summary>
      <View style={styles.heading}>
        <SVIcon name="shield-checkmark" size={18} color={colors.success} />
        <SVText type="section">ضمان إعادة التعبئة</SVText>
      </View>
      <Row label="مدة الضمان" value={`${formatSmmNumber(order.refillWarrantyDays)} يوم`} />
      <Row label="ينتهي" value={formatSmmDate(order.refillEligibleUntil)} />
      <Row label="المحاولات" value={formatSmmNumber(order.refillAttempts)} />
      {isWaiting ? <Row label="المحاولة التالية" value={formatSmmDate(order.nextRefillAt)} /> : null}
      {order.refillPending === true ? (
        <SVText type="label" color="textSecondary" style={styles.note}>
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
