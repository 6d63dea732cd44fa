import { StyleSheet } from "react-native";
import { row, SVLabelledValue } from "../../../ui";

interface ResultDetailProps {
  label: string;
  value: string;
}

/** A fact about an order that has been sent, such as its number or amount. */
export function ResultDetail({ label, value }: ResultDetailProps) {
  return <SVLabelledValue label={label} value={value} style={styles.line} valueStyle={styles.value} />;
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "space-between", minHeight: 32 },
  value: { fontWeight: "900" },
});
