/*
 * Draws an order as a head that can be tapped and, if it is open, a body with its date, progress,
 * failure message and tracks. The parent decides whether it is open and reacts to the tap, so the
 * card itself just remembers whether the order was pending when it first appeared. The tracks come
 * in as children and are only mounted while the card is open.
 */
import { useState, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { serverTime } from "../../../lib/dates";
import {
  makeStyles,
  row,
  SVIcon,
  SVLiveRegion,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
  type SVColorRole,
  type SVIconName,
} from "../../../ui";
import { SVAiGenerationStatus } from "../../ai/shared/controls/SVAiGenerationStatus";
import { formatHistoryDate, sanitizeError } from "../replies/formats";
import type { MusicOrder } from "../replies/musicOrders";
import { orderSummary } from "./libraryOrders";

interface OrderCardProps {
  order: MusicOrder;
  isOpen: boolean;
  onToggle: () => void;
  /** When it was ordered on this screen, in epoch ms; 0 if it is only known from the server's list. */
  startedAt: number;
  /**
   * True while a check runs for any order, not necessarily this one.
   */
  checking: boolean;
  onCheck: () => void;
  /** The order's tracks. */
  children?: ReactNode;
}

/** An order of the studio. Opened, it also shows its tracks. */
export function OrderCard({
  order,
  isOpen,
  onToggle,
  startedAt,
  checking,
  onCheck,
  children,
}: OrderCardProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const isPending = order.status === "pending";
  const hasFailed = order.status === "failed";
  // When the song is ready, screen readers say so.
  const [wasPending] = useState(isPending);
  // Chosen from the first render and not from `isPending`, so the live region is still in place
  // when the summary changes from pending to finished. Switching the component at that moment
  // would replace the region together with the text it should announce. Orders that were already
  // finished get a plain view and stay silent.
  const Texts = wasPending ? SVLiveRegion : View;
  const completedAt = formatHistoryDate(order.completedAt);
  // A `startedAt` of 0 falls back to the server's creation time, so the progress of an order from
  // the list also has a start. The server's message is shown for failed orders only, and passes
  // through `sanitizeError` with a general text to fall back on.
  return (
    <SVSurface bordered>
      <SVPressable aria-expanded={isOpen} onPress={onToggle} style={styles.head}>
        <View style={styles.tile}>
          <SVIcon name={iconOf(order)} size={20} color={colors.primary} />
        </View>
        <Texts style={styles.texts}>
          <SVText numberOfLines={1} style={styles.title}>
            {order.title}
          </SVText>
          <SVText type="label" color={colorOf(order)} numberOfLines={1}>
            {orderSummary(order)}
          </SVText>
        </Texts>
        <SVIcon name={isOpen ? "chevron-up" : "chevron-down"} size={18} color={colors.textMuted} />
      </SVPressable>
      {isOpen ? (
        <View style={styles.body}>
          {completedAt ? (
            <SVText type="label" color="textMuted">
              {completedAt}
            </SVText>
          ) : null}
          {isPending ? (
            <SVAiGenerationStatus
              compact
              showLabel={false}
              startedAt={startedAt || serverTime(order.createdAt)}
              checking={checking}
              onCheck={onCheck}
            />
          ) : null}
          {hasFailed && order.message ? (
            <SVText color="danger">{sanitizeError(order.message, "تعذر تنفيذ العملية.")}</SVText>
          ) : null}
          {order.mediaExpired ? <SVText color="textMuted">لم يعد الملف الصوتي متاحًا للتحميل.</SVText> : null}
          {children}
        </View>
      ) : null}
    </SVSurface>
  );
}

function iconOf({ operation }: MusicOrder): SVIconName {
  if (operation === "wav") return "document-outline";
  // Covers and composed songs share the notes icon, as does any operation without an icon of its
  // own.
  return operation === "separation" ? "git-branch-outline" : "musical-notes-outline";
}

function colorOf({ status, mediaExpired }: MusicOrder): SVColorRole {
  // Failure is tested first, so a failed order stays red even if its media has expired. A
  // completed order with expired media is muted like a pending one, because green would suggest
  // that its files are still there.
  if (status === "failed") return "danger";
  return status === "completed" && !mediaExpired ? "success" : "textMuted";
}

/**
 * The body has no padding at the top because the head above it already ends with the same space.
 * `minWidth: 0` lets long titles shrink to one line instead of pushing the chevron out.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    head: { ...row, gap: space[3], padding: space[3] },
    tile: {
      width: 44,
      height: 44,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1, minWidth: 0 },
    title: { fontWeight: "800" },
    body: { gap: space[4], padding: space[3], paddingTop: 0 },
  }),
);
