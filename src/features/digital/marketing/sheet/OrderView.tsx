/*
 * Shows one order: its status, progress, figures, warranty and notes, then the actions it still
 * allows. Everything is derived from `order` at each render, so a newer copy put into the store
 * redraws the whole view. The buttons call the ordering actions with that same order, and the
 * shared `busy` text tells which button is loading and which are blocked.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../../lib/money";
import { toNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { publicOperationReference } from "../../../../services/operations/references";
import {
  row,
  SV_SPACE,
  SVButton,
  SVCopyValue,
  SVExternalLinkValue,
  SVText,
  useSVTheme,
} from "../../../../ui";
import { getSmmProgress, type SmmOrder } from "../order";
import { isActing } from "../ordering/sheetState";
import type { SmmOrdering } from "../ordering/useSmmOrdering";
import { OrderProgress } from "../OrderProgress";
import { orderFigures, orderNotes, statusLabel } from "../orderTexts";
import { FINAL_SMM_STATUSES, getSmmStatusMeta, getSmmToneColor } from "../status";
import { Info, Primary, Row, SheetHead, Summary } from "./sheetParts";
import { WarrantyCard } from "./WarrantyCard";

interface OrderViewProps {
  order: SmmOrder;
  ordering: SmmOrdering;
}

/** An order with its progress, price and actions. */
export function OrderView({ order, ordering }: OrderViewProps) {
  const { colors } = useSVTheme();
  // One text for all actions, with the order's id in it. For an order with the id 7, "cancel:7"
  // puts the spinner on the cancel button and disables the refill button as well, while
  // "refresh:7" leaves both usable, because `isActing` doesn't count a refresh.
  const { busy } = ordering;
  const meta = getSmmStatusMeta(order.status);
  // Only the public reference is passed on, not the order's id. If the result is empty, a line
  // saying that the number isn't available takes the place of the copyable value.
  const reference = publicOperationReference({ publicReference: order.publicReference });
  // Compared with `true` itself, so a missing value or a text such as "true" offers no action. The
  // row of buttons is left out when neither is allowed; otherwise its empty `View` would still
  // take up a gap in the sheet.
  const canAct = order.canRefill === true || order.canCancel === true;
  // The refund row appears only for an amount above zero. The refresh button is left out for a
  // final status, as such an order no longer changes. Refill and cancel are checked separately
  // from the status: they follow the order's own flags, so a completed order can still offer a
  // refill. The cancel button prefers the label that comes with the order and falls back to a
  // fixed one.
  return (
    <>
      <SheetHead
        icon={meta.icon}
        color={getSmmToneColor(meta, colors)}
        title={statusLabel(order)}
        subtitle={text(order.serviceName)}
      />
      <OrderProgress percent={getSmmProgress(order).percent} />
      <Summary>
        {orderFigures(order).map((figure) => (
          <Row key={figure.label} {...figure} />
        ))}
        <Row label="المبلغ المحتسب" value={rialsText(order.amountYER, 3)} strong />
        {toNumber(order.refundedAmountYER) > 0 ? (
          <Row label="المبلغ المسترجع" value={rialsText(order.refundedAmountYER, 3)} />
        ) : null}
        {reference ? (
          <SVCopyValue compact label="رقم العملية" value={reference} />
        ) : (
          <SVText color="primary" style={styles.noReference}>
            رقم العملية غير متاح حاليًا.
          </SVText>
        )}
      </Summary>
      <WarrantyCard order={order} />
      {orderNotes(order).map((note) => (
        <Info key={note.text} {...note} />
      ))}
      <SVExternalLinkValue label="رابط الطلب" value={order.link} />
      {FINAL_SMM_STATUSES.has(order.status) ? null : (
        <Primary
          title="تحديث الحالة"
          icon="refresh"
          loading={busy === `refresh:${order.id}`}
          onPress={() => ordering.refreshOrder(order)}
        />
      )}
      {canAct ? (
        <View style={styles.actions}>
          {order.canRefill === true ? (
            <SVButton
              variant="secondary"
              title="إعادة تعبئة"
              icon="refresh-circle"
              loading={busy === `refill:${order.id}`}
              mustHaveSeen={order.id}
              disabled={isActing(busy)}
              onPress={() => ordering.refill(order)}
              style={styles.action}
            />
          ) : null}
          {order.canCancel === true ? (
            <SVButton
              tone="danger"
              title={text(order.cancelActionLabel) || "إلغاء الطلب"}
              icon="stop-circle"
              loading={busy === `cancel:${order.id}`}
              mustHaveSeen={order.id}
              disabled={isActing(busy)}
              onPress={() => ordering.cancel(order)}
              style={styles.action}
            />
          ) : null}
        </View>
      ) : null}
      <SVButton variant="ghost" title="إغلاق" mustHaveSeen={order.id} onPress={ordering.close} />
    </>
  );
}

const styles = StyleSheet.create({
  noReference: { paddingVertical: SV_SPACE[2] },
  actions: { ...row, gap: SV_SPACE[2] },
  action: { flex: 1 },
});
