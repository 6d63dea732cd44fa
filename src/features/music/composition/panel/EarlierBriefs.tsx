/*
 * Lists earlier orders in a low box that scrolls by itself and hands the pressed one to onOpen.
 * The order's result and status decide both the text of a row and whether it can be pressed. What
 * opening means is left to the parent, which has to handle orders with a result, pending ones and
 * failed ones with a public reference.
 */
import { ScrollView, StyleSheet } from "react-native";
import { text } from "../../../../lib/text";
import { faded, makeStyles, row, SVIcon, SVPressable, SVText, useSVTheme } from "../../../../ui";
import type { CompositionOrder } from "../service/understandingReplies";

interface EarlierBriefsProps {
  briefs: readonly CompositionOrder[];
  disabled: boolean;
  onOpen: (order: CompositionOrder) => void;
}

/** Earlier descriptions and their results. */
export function EarlierBriefs({ briefs, disabled, onOpen }: EarlierBriefsProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
      {briefs.length ? null : (
        <SVText color="textMuted" align="center" style={styles.empty}>
          لا توجد أوصاف سابقة
        </SVText>
      )}
      {briefs.map((order, index) => {
        // Nothing is left to open: no result, no processing to check, and no reference to show. A
        // failed order that has a publicReference can still be pressed.
        const isDead = !order.compiled && order.status !== "pending" && !order.publicReference;
        return (
          <SVPressable
            key={order.orderId}
            disabled={disabled || isDead}
            onPress={() => onOpen(order)}
            style={[styles.brief, index > 0 && styles.divider, isDead && faded]}
          >
            <SVText numberOfLines={2} style={styles.summary}>
              {summaryOf(order)}
            </SVText>
            {isDead ? null : <SVIcon name="chevron-back" size={16} color={colors.textMuted} />}
          </SVPressable>
        );
      })}
    </ScrollView>
  );
}

/**
 * The order of the checks matters: a result without a summary gets a general title whatever its
 * status, and only orders without a result are told apart by status. The review text is therefore
 * shown for pending orders only.
 */
function summaryOf({ compiled, status, manualReviewRequired }: CompositionOrder): string {
  const summary = text(compiled?.summaryAr);
  if (summary) return summary;
  if (compiled) return "نمط من وصف سابق";
  if (status !== "pending") return "تعذّرت المعالجة";
  return manualReviewRequired ? "وصف يحتاج مراجعة" : "وصف قيد المتابعة";
}

const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    list: {
      maxHeight: 140,
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceSubtle,
    },
    empty: { padding: space[3] },
    brief: {
      ...row,
      gap: space[2],
      minHeight: size.touch,
      paddingHorizontal: space[3],
      paddingVertical: space[2],
    },
    divider: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.line },
    summary: { flex: 1 },
  }),
);
