/*
 * Lists label and value pairs in a bordered card, then the price and, if given, the account
 * balance.
 */
import { StyleSheet } from "react-native";
import { SV_SPACE, SVLabelledValue, SVSurface, SVText } from "../../../../ui";
import { wholeMoney } from "../../shared/wholeMoney";

interface SummaryCardProps {
  title: string;
  rows: readonly (readonly [label: string, value: string])[];
  /** In rials; 0 without a price. */
  price: number;
  /** Omit it to hide the balance. */
  balance?: number;
}

/** The order's details and price. */
export function SummaryCard({ title, rows, price, balance }: SummaryCardProps) {
  // Builds one row, used for the details, the price and the balance alike. The label is also the
  // React key, so two entries of rows must not share a label.
  const line = (label: string, value: string, color: "text" | "danger" = "text") => (
    <SVLabelledValue
      key={label}
      label={label}
      labelColor="textSecondary"
      value={value}
      inRow
      color={color}
      align="left"
      valueStyle={styles.value}
    />
  );
  const priceText = wholeMoney(price, "ريال");
  // An empty priceText selects the red "not available" row. The balance is compared with
  // undefined, so a balance of 0 still gets its row.
  return (
    <SVSurface bordered style={styles.card}>
      <SVText type="section">{title}</SVText>
      {rows.map(([label, value]) => line(label, value))}
      {priceText ? line("السعر", priceText) : line("السعر", "التسعير غير متاح", "danger")}
      {balance === undefined ? null : line("رصيد الحساب", wholeMoney(balance, "ريال"))}
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[2], padding: SV_SPACE[4] },
  value: { flex: 1, fontWeight: "800" },
});
