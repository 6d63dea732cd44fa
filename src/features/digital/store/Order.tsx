import { StyleSheet, View } from "react-native";
import { formatDateTime, serverTime } from "../../../lib/dates";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { asList } from "../../../lib/values";
import {
  getSVTheme,
  row,
  SV_SPACE,
  SVButton,
  SVCopyValue,
  SVIcon,
  SVLiveRegion,
  SVPressable,
  SVSurface,
  SVText,
  themedStyles,
} from "../../../ui";
import { statusColor } from "../statusMeta";
import { StatusPill } from "../StatusPill";
import type { OzmoStoreOrder } from "./ordering/order";
import { publicReference, refundText, statusMeta } from "./orderTexts";

interface OrderProps {
  isDarkMode: boolean;
  order: OzmoStoreOrder;
  /** The expanded order. */
  shownId: string | undefined;
  onToggle: (order: OzmoStoreOrder) => void;
  onInspect: (orderId: string) => void;
  /** Whether an action of the store is running. */
  isBusy: boolean;
}

export function Order({ isDarkMode, order, shownId, onToggle, onInspect, isBusy }: OrderProps) {
  const isExpanded = order.id === shownId;
  const { colors } = getSVTheme(isDarkMode);
  const meta = statusMeta(order);
  return (
    <SVSurface isDarkMode={isDarkMode} bordered radius="md">
      <SVPressable
        aria-expanded={isExpanded}
        answers={shownId}
        belowOutcomes={!isExpanded}
        onPress={() => onToggle(order)}
        style={styles.head}
      >
        <View style={styles.texts}>
          <SVText isDarkMode={isDarkMode} style={styles.strong}>
            {text(order.serviceName) || "منتج رقمي"}
          </SVText>
          <SVText isDarkMode={isDarkMode} color="textSecondary">
            {withUnit(text(order.saleAmountYER))}
          </SVText>
          {serverTime(order.createdAt) ? (
            <SVText isDarkMode={isDarkMode} type="label" color="textMuted" ltr>
              {formatDateTime(order.createdAt)}
            </SVText>
          ) : null}
        </View>
        <StatusPill
          isDarkMode={isDarkMode}
          icon={meta.icon}
          label={meta.label}
          color={statusColor(meta, colors)}
        />
        <SVIcon name={isExpanded ? "chevron-up" : "chevron-down"} size={17} color={colors.textMuted} />
      </SVPressable>
      {isExpanded ? (
        <SVLiveRegion style={stylesOf(isDarkMode).details}>
          <Reference isDarkMode={isDarkMode} order={order} />
          <Result isDarkMode={isDarkMode} order={order} />
          {order.status === "processing" ? (
            <SVButton
              isDarkMode={isDarkMode}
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
  isDarkMode: boolean;
  order: OzmoStoreOrder;
}

function Reference({ isDarkMode, order }: DetailProps) {
  const reference = publicReference(order);
  return reference ? (
    <SVCopyValue isDarkMode={isDarkMode} compact label="رقم العملية" value={reference} />
  ) : (
    <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
      رقم العملية غير متاح حاليًا.
    </SVText>
  );
}

/** The delivered items, or the reason why there are none. */
function Result({ isDarkMode, order }: DetailProps) {
  const delivered = asList(order.deliveredItems).map(text).filter(Boolean);
  if (order.status === "completed" && delivered.length) {
    return delivered.map((item, index) => (
      <SVCopyValue
        key={index}
        isDarkMode={isDarkMode}
        prominent
        label={`البيانات ${index + 1}`}
        value={item}
      />
    ));
  }
  return <SVText isDarkMode={isDarkMode}>{resultText(order)}</SVText>;
}

function resultText(order: OzmoStoreOrder): string {
  switch (order.status) {
    case "completed":
      return "اكتمل تنفيذ الدعوة لدى المزود. تحقق من بريدك الإلكتروني لاستلامها.";
    case "refunded":
      return refundText(order);
    default:
      return "الطلب قيد المتابعة. لا تعِد الشراء قبل التحقق.";
  }
}

const styles = StyleSheet.create({
  head: { ...row, gap: SV_SPACE[3], minHeight: 68, padding: SV_SPACE[3] },
  texts: { flex: 1, minWidth: 0, gap: SV_SPACE[1] },
  strong: { fontWeight: "800" },
});

const stylesOf = themedStyles(({ colors, space }) =>
  StyleSheet.create({
    details: {
      gap: space[3],
      padding: space[3],
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.line,
    },
  }),
);
