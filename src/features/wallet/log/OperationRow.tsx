/*
 * Draws one operation as a card with two separate press areas: the body opens the details, and a
 * pending operation also gets a button that checks its status again. Icon, amount, status and
 * target text come from the shared display helpers, so the row and the details agree. The parent
 * holds the key of the running check and passes it to the rows.
 */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import type { OperationRecord } from "../../../services/operations/ledger";
import { makeStyles, nameText, row, SVIcon, SVPressable, SVSpinner, SVText, useSVTheme } from "../../../ui";
import { formatDateTime } from "../formats";
import {
  categoryIcon,
  isPending,
  operationKey,
  signedMoney,
  statusDisplay,
  targetText,
} from "./operationDisplay";

interface OperationRowProps {
  operation: OperationRecord;
  /**
   * Gets the whole record, so the parent need not look it up by key.
   */
  onOpen: (operation: OperationRecord) => void;
  onReread: (operation: OperationRecord) => void;
  /** The key of the operation whose status is being checked; empty if there is none. */
  rereadKey: string;
}

/**
 * Memoised, so a row is drawn again only if a prop or the theme changes. This helps only while the
 * parent keeps the same record objects and callbacks. A change of rereadKey redraws the mounted
 * rows, since they all receive it. With rereadKey "A", the pending row A shows a spinner, while
 * pending row B keeps its icon but is dimmed and disabled, so a second check cannot be started
 * from the list.
 */
export const OperationRow = memo(function OperationRow({
  operation,
  onOpen,
  onReread,
  rereadKey,
}: OperationRowProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const status = statusDisplay(operation);
  // The "as const" keeps the literal types that SVText expects when this is spread into several
  // texts.
  const detail = { type: "label", color: "textMuted" } as const;
  return (
    <View style={styles.card}>
      <SVPressable onPress={() => onOpen(operation)} style={styles.operation}>
        <View style={styles.icon}>
          <SVIcon name={categoryIcon(operation)} size={19} color={colors.primary} />
        </View>
        <View style={styles.texts}>
          <SVText numberOfLines={1} style={styles.title}>
            {operation.title}
          </SVText>
          <View style={styles.details}>
            <SVText {...detail} numberOfLines={1} style={styles.target}>
              {targetText(operation)}
            </SVText>
            <SVText {...detail}>•</SVText>
            <SVText {...detail} ltr style={styles.moment}>
              {formatDateTime(operation.timestamp, true)}
            </SVText>
          </View>
        </View>
        <View>
          <SVText align="left" style={styles.amount}>
            {signedMoney(operation)}
          </SVText>
          <SVText type="label" color={status.color} align="left">
            {status.label}
          </SVText>
        </View>
      </SVPressable>
      {isPending(operation) ? (
        <SVPressable
          aria-label="تحديث حالة العملية المعلقة"
          disabled={rereadKey !== ""}
          onPress={() => onReread(operation)}
          style={[styles.reread, rereadKey !== "" && styles.waiting]}
        >
          {rereadKey === operationKey(operation) ? (
            <SVSpinner size="small" color={colors.primary} />
          ) : (
            <SVIcon name="refresh-outline" size={18} color={colors.primary} />
          )}
        </SVPressable>
      ) : null}
    </View>
  );
});

/**
 * The zero minWidth on the body and texts lets a long title shrink to one line and leaves room for
 * the amount. The target may shrink but the time may not, so the time stays readable.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    card: {
      ...row,
      marginHorizontal: space.page,
      marginBottom: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    operation: { ...row, flex: 1, minWidth: 0, gap: space[2], padding: space[3] },
    icon: {
      width: 38,
      height: 38,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1, minWidth: 0 },
    title: { ...nameText, fontWeight: "800" },
    details: { ...row, flexWrap: "wrap", columnGap: space[1] },
    target: { ...nameText, flexShrink: 1 },
    moment: { flexShrink: 0 },
    amount: { fontWeight: "800" },
    reread: {
      width: size.touch,
      height: size.touch,
      alignItems: "center",
      justifyContent: "center",
      marginLeft: space[2],
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    waiting: { opacity: 0.6 },
  }),
);
