/*
 * Lists the wallet's top-up payments, with a refresh button above and a footer for loading more
 * below. The rows come from the parent and presses go back to it through callbacks, so nothing is
 * fetched or kept here. A row takes its title, icon and colour from `fundingOutcome`, the same
 * source that the receipt uses. An empty list needs `isLoaded` and `busy` to tell which message
 * fits.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import {
  makeStyles,
  row,
  SVButton,
  SVIcon,
  SVLoadMoreFooter,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { formatDateTime, formatMoney } from "../formats";
import { fundingOutcome, fundingReference } from "./outcome";
import type { FundingPayment } from "./serverRecords";

interface FundingHistoryProps {
  /**
   * Each `reference` must be unique, as it is the React key of its row.
   */
  rows: readonly FundingPayment[];
  /** If false, an empty `rows` doesn't mean that there are no payments. */
  isLoaded: boolean;
  /**
   * The screen passes one flag for all its payment work, so refreshing is also blocked while, say,
   * a payment is being checked.
   */
  busy: boolean;
  hasMore: boolean;
  onMore: () => void;
  onRefresh: () => void;
  onSelect: (payment: FundingPayment) => void;
}

export function FundingHistory({
  rows,
  isLoaded,
  busy,
  hasMore,
  onMore,
  onRefresh,
  onSelect,
}: FundingHistoryProps) {
  const styles = useStyles();
  return (
    <View style={styles.section}>
      <View style={styles.bothEnds}>
        <SVText type="section" role="heading">
          سجل الشحن
        </SVText>
        <SVButton
          compact
          variant="ghost"
          icon="refresh"
          title="تحديث السجل"
          disabled={busy}
          onPress={onRefresh}
        />
      </View>
      <SVSurface bordered>
        {rows.length === 0 ? (
          <SVText color="textMuted" align="center" style={styles.empty}>
            {emptyText(isLoaded, busy)}
          </SVText>
        ) : (
          rows.map((payment, index) => (
            <HistoryRow
              key={payment.reference}
              payment={payment}
              divider={index > 0}
              onPress={() => onSelect(payment)}
            />
          ))
        )}
      </SVSurface>
      <SVLoadMoreFooter hasMore={hasMore} loading={busy} onPress={onMore} />
    </View>
  );
}

function emptyText(isLoaded: boolean, busy: boolean): string {
  // Tested first, so a refresh of a list known to be empty keeps saying that there are no
  // payments. Only an unloaded list speaks of loading, or of a failure once nothing is running.
  if (isLoaded) return "لا توجد عمليات شحن بعد";
  return busy ? "جارٍ تحميل السجل" : "تعذّر تحميل السجل. اضغط «تحديث السجل».";
}

interface HistoryRowProps {
  payment: FundingPayment;
  /**
   * False for the first row, so that lines run only between rows.
   */
  divider: boolean;
  onPress: () => void;
}

function HistoryRow({ payment, divider, onPress }: HistoryRowProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { title, icon, tone } = fundingOutcome(payment);
  const reference = fundingReference(payment);
  const amount = formatMoney(payment.amount);
  // Written without the year. A missing time gives an empty text, which the filter below drops so
  // that no " · " is left hanging.
  const moment = payment.createdAt ? formatDateTime(payment.createdAt, true) : "";
  return (
    <SVPressable
      aria-label={[title, `${amount} ريال`, reference].filter(Boolean).join(" ")}
      onPress={onPress}
      style={[styles.row, divider && styles.divider]}
    >
      <SVIcon name={icon} size={22} color={colors[tone]} />
      <View style={styles.texts}>
        <View style={styles.bothEnds}>
          <SVText numberOfLines={1} style={[styles.strong, styles.title]}>
            {title}
          </SVText>
          <SVText style={styles.strong}>{rialsText(payment.amount, 3)}</SVText>
        </View>
        <SVText type="label" color="textMuted" numberOfLines={1}>
          {[reference, moment]
            .filter(Boolean)
            .map((part) => bidiLtr(part))
            .join(" · ")}
        </SVText>
      </View>
      <SVIcon name="chevron-back" size={16} color={colors.textMuted} />
    </SVPressable>
  );
}

/**
 * `minWidth: 0` and the title's `flexShrink` let a long title be cut to one line while the amount
 * beside it keeps its width.
 */
const useStyles = makeStyles(({ colors, space }) =>
  StyleSheet.create({
    section: { gap: space[2] },
    bothEnds: { ...row, justifyContent: "space-between", gap: space[2] },
    empty: { padding: space[5] },
    row: { ...row, gap: space[3], minHeight: 62, paddingHorizontal: space[4], paddingVertical: space[2] },
    divider: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.line },
    texts: { flex: 1, minWidth: 0 },
    title: { flexShrink: 1 },
    strong: { fontWeight: "800" },
  }),
);
