/*
 * Shows the head of the debt book: the total still owed, a button for a new debt, and three cells
 * with the original debt, the amount paid and the number of customers. It calculates nothing
 * itself; the totals come in ready-made and are only formatted.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { row, SV_SPACE, SVButton, SVReadTogether, SVText } from "../../../ui";
import { StatCell } from "../StatCell";
import type { BookTotals } from "./bookList";

interface BookSummaryProps {
  totals: BookTotals;
  onAddDebt: () => void;
}

/** What all customers together owe the agent. */
export function BookSummary({ totals, onAddDebt }: BookSummaryProps) {
  // The first three are amounts and go through rialsText; debtors is a count and is shown as it
  // is.
  const { balance, totalDebt, totalPaid, debtors } = totals;
  return (
    <View style={styles.summary} testID="debts-summary">
      <SVReadTogether>
        <View style={styles.head}>
          <SVText color="textMuted" style={styles.caption}>
            إجمالي المستحق
          </SVText>
          <SVButton compact title="دين جديد" icon="add" onPress={onAddDebt} />
        </View>
        <SVText type="amount" numberOfLines={1} adjustsFontSizeToFit>
          {rialsText(balance, 2)}
        </SVText>
      </SVReadTogether>
      <View style={styles.cells}>
        <StatCell label="أصل الدين" value={rialsText(totalDebt, 2)} />
        <StatCell label="المدفوع" value={rialsText(totalPaid, 2)} success />
        <StatCell label="عملاء نشطون" value={debtors} />
      </View>
    </View>
  );
}

/**
 * The cells' own alignItems follows the spread so that it wins, and gives cells in one row the
 * same height.
 */
const styles = StyleSheet.create({
  summary: { gap: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[2] },
  caption: { flex: 1 },
  cells: { ...row, alignItems: "stretch", flexWrap: "wrap", gap: SV_SPACE[2] },
});
