import { ScrollView, StyleSheet } from "react-native";
import { text } from "../../../../lib/text";
import { faded, row, SVIcon, SVPressable, SVText, getSVTheme, themedStyles } from "../../../../ui";
import type { CompositionOrder } from "../service/understandingReplies";

interface EarlierBriefsProps {
  isDarkMode: boolean;
  briefs: readonly CompositionOrder[];
  disabled: boolean;
  onOpen: (order: CompositionOrder) => void;
}

/** Earlier descriptions and their results. */
export function EarlierBriefs({ isDarkMode, briefs, disabled, onOpen }: EarlierBriefsProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
      {briefs.length ? null : (
        <SVText isDarkMode={isDarkMode} color="textMuted" align="center" style={styles.empty}>
          لا توجد أوصاف سابقة
        </SVText>
      )}
      {briefs.map((order, index) => {
        const isDead = !order.compiled && order.status !== "pending" && !order.publicReference;
        return (
          <SVPressable
            key={order.orderId}
            disabled={disabled || isDead}
            onPress={() => onOpen(order)}
            style={[styles.brief, index > 0 && styles.divider, isDead && faded]}
          >
            <SVText isDarkMode={isDarkMode} numberOfLines={2} style={styles.summary}>
              {summaryOf(order)}
            </SVText>
            {isDead ? null : (
              <SVIcon name="chevron-back" size={16} color={getSVTheme(isDarkMode).colors.textMuted} />
            )}
          </SVPressable>
        );
      })}
    </ScrollView>
  );
}

function summaryOf({ compiled, status, manualReviewRequired }: CompositionOrder): string {
  const summary = text(compiled?.summaryAr);
  if (summary) return summary;
  if (compiled) return "نمط من وصف سابق";
  if (status !== "pending") return "تعذّرت المعالجة";
  return manualReviewRequired ? "وصف يحتاج مراجعة" : "وصف قيد المتابعة";
}

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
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
