/*
 * Draws one order of the list as a card that opens the order when pressed, with quick actions laid
 * over its lower edge. The card keeps no state: the texts and figures are derived from the order
 * on each render, and the presses go to the caller's functions. The whole props object is handed
 * on to the quick actions, which find out from busy whether one of them is running.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { text } from "../../../lib/text";
import { makeStyles, row, SVNotice, SVPressable, SVText, useDarkMode, useSVTheme } from "../../../ui";
import { StatusPill } from "../StatusPill";
import { Action, Metric } from "./cardParts";
import { getSmmProgress, type SmmOrder } from "./order";
import { isActing } from "./ordering/sheetState";
import { OrderProgress } from "./OrderProgress";
import { orderFigures, pageText, statusLabel } from "./orderTexts";
import { FINAL_SMM_STATUSES, getSmmStatusMeta, getSmmToneColor } from "./status";
import { getSmmSvStyles } from "./styles";

interface OrderCardProps {
  item: SmmOrder;
  onOpen: (order: SmmOrder) => void;
  onRefresh: (order: SmmOrder) => Promise<unknown>;
  onCancel: (order: SmmOrder) => void;
  onRefill: (order: SmmOrder) => void;
  /** The running action of the screen. */
  busy: string;
}

export function OrderCard(props: OrderCardProps) {
  const { item, onOpen } = props;
  const shared = getSmmSvStyles(useDarkMode());
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Gives the pill's icon and tone by status alone, whereas the label is made from the whole
  // order.
  const meta = getSmmStatusMeta(item.status);
  // Without a page text the line is left out, so that no gap remains in the card.
  const page = pageText(item);
  return (
    <View style={shared.card}>
      <SVPressable onPress={() => onOpen(item)} style={shared.content}>
        <View style={shared.head}>
          <SVText numberOfLines={2} style={shared.name}>
            {text(item.serviceName)}
          </SVText>
          <StatusPill icon={meta.icon} label={statusLabel(item)} color={getSmmToneColor(meta, colors)} />
        </View>
        {page ? (
          <SVText ltr numberOfLines={1} ellipsizeMode="middle" color="textSecondary">
            {page}
          </SVText>
        ) : null}
        <OrderProgress percent={getSmmProgress(item).percent} />
        <View style={shared.metrics}>
          {orderFigures(item).map(({ label, value }) => (
            <Metric key={label} label={label} value={value} />
          ))}
        </View>
        {item.cancelMode === "stop_remaining" && item.canCancel === true ? (
          <SVNotice
            plain
            tone="warning"
            icon="shield-checkmark"
            text="يمكن إيقاف المتبقي فقط؛ المنفذ يبقى محسوبًا"
          />
        ) : null}
        {item.refillPending === true ? (
          <SVNotice plain icon="hourglass" text="إعادة التعبئة قيد التحقق لدى المزود" />
        ) : null}
        <View style={styles.footer}>
          <SVText type="section">{rialsText(item.amountYER, 3)}</SVText>
        </View>
      </SVPressable>
      <QuickActions {...props} />
    </View>
  );
}

/** Drawn over the card, not inside it: a press on a button inside a button would open the order as well. */
function QuickActions({ item, onRefresh, onCancel, onRefill, busy }: OrderCardProps) {
  // The text in busy names both action and order: with "refill:17" only the refill button of order
  // 17 shows that it is loading. The card of order 18 gets the same text, and isActing(busy)
  // disables refill and cancel there too. The refresh button is not disabled by it.
  const styles = useStyles();
  const { colors } = useSVTheme();
  // A final status takes away the refresh button only. Refill and cancel depend on the order's own
  // flags, which must be exactly true: a missing flag hides the button.
  return (
    <View style={styles.actions}>
      {FINAL_SMM_STATUSES.has(item.status) ? null : (
        <Action
          icon="refresh"
          label="تحديث الحالة"
          loading={busy === `refresh:${item.id}`}
          onPress={() => onRefresh(item)}
        />
      )}
      {item.canRefill === true ? (
        <Action
          icon="refresh-circle"
          label="إعادة تعبئة"
          color={colors.success}
          loading={busy === `refill:${item.id}`}
          disabled={isActing(busy)}
          onPress={() => onRefill(item)}
        />
      ) : null}
      {item.canCancel === true ? (
        <Action
          icon="stop-circle"
          label={text(item.cancelActionLabel) || "إلغاء الطلب"}
          color={colors.danger}
          loading={busy === `cancel:${item.id}`}
          disabled={isActing(busy)}
          onPress={() => onCancel(item)}
        />
      ) : null}
    </View>
  );
}

/**
 * The actions are positioned absolutely and take no room in the layout, so the footer has to
 * reserve it: its height holds a button and its left padding keeps the price from running under
 * them. A fourth action would need a larger factor than 3.
 */
const useStyles = makeStyles(({ colors, size, space }) =>
  StyleSheet.create({
    footer: {
      minHeight: size.touch + space[3],
      justifyContent: "center",
      paddingTop: space[3],
      // As wide as all three quick actions.
      paddingLeft: 3 * (size.touch + space[2]),
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.line,
    },
    actions: { ...row, position: "absolute", left: space[3], bottom: space[3], gap: space[2] },
  }),
);
