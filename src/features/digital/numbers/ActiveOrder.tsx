/*
 * Draws the card of the order that is open above the order list. It keeps no state: the order, the
 * progress flags and both actions come from OrdersTab, which reads them from the studio. The
 * order's data decides which parts appear, while the flags decide which controls are busy or
 * blocked. A refresh or a cancellation therefore shows here only once the studio has passed down a
 * new order or flag.
 */
import { StyleSheet, View } from "react-native";
import { text } from "../../../lib/text";
import {
  makeStyles,
  ON_FILL,
  row,
  SVButton,
  SVCopyValue,
  SVIcon,
  SVIconButton,
  SVNotice,
  SVReadTogether,
  SVSpinner,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { StatusPill } from "../StatusPill";
import { canCancel, isTerminal, statusMeta, toneColor, type VirtualNumberOrder } from "./order";

interface ActiveOrderProps {
  /**
   * Its id also goes to the cancel button as `mustHaveSeen`, so that button is tied to this order
   * and not just to its place on the screen.
   */
  order: VirtualNumberOrder;
  /** The app no longer checks for the code automatically. */
  isWatchOver: boolean;
  onRefresh: () => void;
  onCancel: () => void;
  /**
   * Puts a spinner where the refresh button was, so a second refresh can't be started from this
   * card.
   */
  refreshing: boolean;
  /**
   * Disables the refresh button as well as marking the cancel button as loading.
   */
  cancelling: boolean;
}

/** The number that the customer is using, with its code once that has arrived. */
export function ActiveOrder(props: ActiveOrderProps) {
  const { order, isWatchOver, onRefresh, onCancel, refreshing, cancelling } = props;
  const styles = useStyles();
  const { colors } = useSVTheme();
  // HistoryRow takes its icon, label and colour from the same two functions, so the card and the
  // row describe a status alike.
  const meta = statusMeta(order.status);
  // A code comes first: with smsCode "654321" the card shows it whatever the status is. Without a
  // code, a terminal order gets no notice, and another order gets one that is busy only while the
  // app still checks.
  return (
    <SVSurface bordered style={styles.card}>
      <View style={styles.bothEnds}>
        <StatusPill icon={meta.icon} label={meta.label} color={toneColor(meta, colors)} />
        {refreshing ? (
          <SVSpinner label="جاري تحديث الطلب" size="small" color={colors.primary} style={styles.refreshing} />
        ) : (
          <SVIconButton icon="refresh" label="تحديث الطلب" disabled={cancelling} onPress={onRefresh} />
        )}
      </View>
      <SVReadTogether style={styles.heading}>
        <View style={styles.tile}>
          <SVIcon name="phone-portrait" size={22} color={ON_FILL} />
        </View>
        <View style={styles.texts}>
          <SVText type="section">{text(order.serviceTitle) || "رقم افتراضي"}</SVText>
          <SVText color="textMuted">{text(order.countryName) || "الطلب الحالي"}</SVText>
        </View>
      </SVReadTogether>
      <SVCopyValue prominent label="الرقم" value={order.phoneNumber} />
      {order.smsCode ? (
        <SVCopyValue prominent aria-live="polite" label="الكود" value={order.smsCode} />
      ) : isTerminal(order) ? null : (
        <SVNotice
          tone="warning"
          isBusy={!isWatchOver}
          icon="time"
          text={isWatchOver ? "لم يصل الكود بعد. اضغط زر التحديث لفحصه." : "بانتظار وصول الكود"}
        />
      )}
      {order.smsText ? (
        <SVText type="label" color="textMuted">
          {text(order.smsText)}
        </SVText>
      ) : null}
      {canCancel(order) ? (
        <SVButton
          tone="danger"
          title="إلغاء الطلب"
          icon="close-circle-outline"
          loading={cancelling}
          mustHaveSeen={order.id}
          onPress={onCancel}
        />
      ) : null}
    </SVSurface>
  );
}

/**
 * The spinner gets the box of an icon control because it stands in for one in the top row.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[4] },
    bothEnds: { ...row, justifyContent: "space-between", gap: space[3] },
    refreshing: { width: size.iconControl, height: size.iconControl },
    heading: { ...row, gap: space[3] },
    tile: {
      width: 46,
      height: 46,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primary,
    },
    texts: { flex: 1 },
  }),
);
