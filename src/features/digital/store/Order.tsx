/*
 * Draws one order of the store as a row that expands to its details. The parent owns which order
 * is expanded and passes its id to the row, which only reports presses through onToggle and
 * onInspect. The head shows name, amount, date and status; the details add the reference and
 * either the delivered items or a sentence that explains the status. Those sentences matter, as
 * they tell the agent whether buying again could be a mistake.
 */
import { StyleSheet, View } from "react-native";
import { formatDateTime, serverTime } from "../../../lib/dates";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { asList } from "../../../lib/values";
import {
  makeStyles,
  row,
  SVButton,
  SVCopyValue,
  SVIcon,
  SVLiveRegion,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { statusColor } from "../statusMeta";
import { StatusPill } from "../StatusPill";
import type { OzmoStoreOrder } from "./ordering/order";
import { publicReference, refundText, statusMeta } from "./orderTexts";

interface OrderProps {
  order: OzmoStoreOrder;
  /** The expanded order. */
  shownId: string | undefined;
  onToggle: (order: OzmoStoreOrder) => void;
  /**
   * Offered only in the expanded details of an order that is "processing", and disabled while
   * isBusy is true.
   */
  onInspect: (orderId: string) => void;
  /** Whether an action of the store is running. */
  isBusy: boolean;
}

export function Order({ order, shownId, onToggle, onInspect, isBusy }: OrderProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Derived from the one shown id, so opening another order collapses this one. Without a shown id
  // the row stays collapsed.
  const isExpanded = order.id === shownId;
  const meta = statusMeta(order);
  // The head reports a press in both states, so the parent decides whether it opens or closes.
  // Only a collapsed row is marked as lying below outcomes, since a new outcome above may move it
  // under the agent's finger. The date is left out if serverTime can't make anything of it.
  return (
    <SVSurface bordered radius="md">
      <SVPressable
        aria-expanded={isExpanded}
        mustHaveSeen={shownId}
        belowOutcomes={!isExpanded}
        onPress={() => onToggle(order)}
        style={styles.head}
      >
        <View style={styles.texts}>
          <SVText style={styles.strong}>{text(order.serviceName) || "منتج رقمي"}</SVText>
          <SVText color="textSecondary">{withUnit(text(order.saleAmountYER))}</SVText>
          {serverTime(order.createdAt) ? (
            <SVText type="label" color="textMuted" ltr>
              {formatDateTime(order.createdAt)}
            </SVText>
          ) : null}
        </View>
        <StatusPill icon={meta.icon} label={meta.label} color={statusColor(meta, colors)} />
        <SVIcon name={isExpanded ? "chevron-up" : "chevron-down"} size={17} color={colors.textMuted} />
      </SVPressable>
      {isExpanded ? (
        <SVLiveRegion style={styles.details}>
          <Reference order={order} />
          <Result order={order} />
          {order.status === "processing" ? (
            <SVButton
              compact
              variant="secondary"
              icon="refresh"
              title="فحص الطلب"
              disabled={isBusy}
              onPress={() => onInspect(order.id)}
            />
          ) : null}
        </SVLiveRegion>
      ) : null}
    </SVSurface>
  );
}

interface DetailProps {
  order: OzmoStoreOrder;
}

function Reference({ order }: DetailProps) {
  // Without a reference a sentence takes the place of the copy field, so there is no empty value
  // to copy.
  const reference = publicReference(order);
  return reference ? (
    <SVCopyValue compact label="رقم العملية" value={reference} />
  ) : (
    <SVText type="label" color="textMuted">
      رقم العملية غير متاح حاليًا.
    </SVText>
  );
}

/** The delivered items, or the reason why there are none. */
function Result({ order }: DetailProps) {
  // Empty items are dropped before they are numbered, so "A", "" and "B" are labelled 1 and 2
  // without a gap.
  const delivered = asList(order.deliveredItems).map(text).filter(Boolean);
  // Both conditions are needed: items of an order that isn't completed stay hidden, and a
  // completed order without items gets a sentence instead.
  if (order.status === "completed" && delivered.length) {
    // Two items may have the same text, so the index serves as the key.
    return delivered.map((item, index) => (
      <SVCopyValue key={index} prominent label={`البيانات ${index + 1}`} value={item} />
    ));
  }
  return <SVText>{resultText(order)}</SVText>;
}

function resultText(order: OzmoStoreOrder): string {
  switch (order.status) {
    // Reached only if a completed order has no items to show. The agent is then sent to the email
    // inbox for the invitation.
    case "completed":
      return "اكتمل تنفيذ الدعوة لدى المزود. تحقق من بريدك الإلكتروني لاستلامها.";
    case "refunded":
      return refundText(order);
    // Covers "processing" and "quoted" as well as any status not named above. An outcome that
    // isn't known must not read as a failure, or the agent might pay twice.
    default:
      return "الطلب قيد المتابعة. لا تعِد الشراء قبل التحقق.";
  }
}

const useStyles = makeStyles(({ colors, space }) =>
  StyleSheet.create({
    head: { ...row, gap: space[3], minHeight: 68, padding: space[3] },
    texts: { flex: 1, minWidth: 0, gap: space[1] },
    strong: { fontWeight: "800" },
    details: {
      gap: space[3],
      padding: space[3],
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.line,
    },
  }),
);
