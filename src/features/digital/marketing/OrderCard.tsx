import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { text } from "../../../lib/text";
import { getSVTheme, row, SVNotice, SVPressable, SVText, themedStyles } from "../../../ui";
import { StatusPill } from "../StatusPill";
import { Action, Metric } from "./cardParts";
import { getSmmProgress, type SmmOrder } from "./order";
import { isActing } from "./ordering/sheetState";
import { OrderProgress } from "./OrderProgress";
import { orderFigures, pageText, statusLabel } from "./orderTexts";
import { FINAL_SMM_STATUSES, getSmmStatusMeta, getSmmToneColor } from "./status";
import { getSmmSvStyles } from "./styles";

interface OrderCardProps {
  isDarkMode: boolean;
  item: SmmOrder;
  onOpen: (order: SmmOrder) => void;
  onRefresh: (order: SmmOrder) => Promise<unknown>;
  onCancel: (order: SmmOrder) => void;
  onRefill: (order: SmmOrder) => void;
  /** The running action of the screen. */
  busy: string;
}

export function OrderCard(props: OrderCardProps) {
  const { isDarkMode, item, onOpen } = props;
  const shared = getSmmSvStyles(isDarkMode);
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  const meta = getSmmStatusMeta(item.status);
  const page = pageText(item);
  return (
    <View style={shared.card}>
      <SVPressable onPress={() => onOpen(item)} style={shared.content}>
        <View style={shared.head}>
          <SVText isDarkMode={isDarkMode} numberOfLines={2} style={shared.name}>
            {text(item.serviceName)}
          </SVText>
          <StatusPill
            isDarkMode={isDarkMode}
            icon={meta.icon}
            label={statusLabel(item)}
            color={getSmmToneColor(meta, colors)}
          />
        </View>
        {page ? (
          <SVText isDarkMode={isDarkMode} ltr numberOfLines={1} ellipsizeMode="middle" color="textSecondary">
            {page}
          </SVText>
        ) : null}
        <OrderProgress isDarkMode={isDarkMode} percent={getSmmProgress(item).percent} />
        <View style={shared.metrics}>
          {orderFigures(item).map(({ label, value }) => (
            <Metric key={label} isDarkMode={isDarkMode} label={label} value={value} />
          ))}
        </View>
        {item.cancelMode === "stop_remaining" && item.canCancel === true ? (
          <SVNotice
            isDarkMode={isDarkMode}
            plain
            tone="warning"
            icon="shield-checkmark"
            text="يمكن إيقاف المتبقي فقط؛ المنفذ يبقى محسوبًا"
          />
        ) : null}
        {item.refillPending === true ? (
          <SVNotice
            isDarkMode={isDarkMode}
            plain
            icon="hourglass"
            text="إعادة التعبئة قيد التحقق لدى المزود"
          />
        ) : null}
        <View style={styles.footer}>
          <SVText isDarkMode={isDarkMode} type="section">
            {rialsText(item.amountYER, 3)}
          </SVText>
        </View>
      </SVPressable>
      <QuickActions {...props} />
    </View>
  );
}

/** Drawn over the card, not inside it: a press on a button inside a button would open the order as well. */
function QuickActions({ isDarkMode, item, onRefresh, onCancel, onRefill, busy }: OrderCardProps) {
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View style={stylesOf(isDarkMode).actions}>
      {FINAL_SMM_STATUSES.has(item.status) ? null : (
        <Action
          isDarkMode={isDarkMode}
          icon="refresh"
          label="تحديث الحالة"
          loading={busy === `refresh:${item.id}`}
          onPress={() => onRefresh(item)}
        />
      )}
      {item.canRefill === true ? (
        <Action
          isDarkMode={isDarkMode}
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
          isDarkMode={isDarkMode}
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

const stylesOf = themedStyles(({ colors, size, space }) =>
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
