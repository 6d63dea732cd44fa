import { StyleSheet } from "react-native";
import { row, SVReadTogether, SVText } from "../../../ui";

interface ResultDetailProps {
  label: string;
  value: string;
}

/** A fact about an order that has been sent, such as its number or amount. */
export function ResultDetail({ label, value }: ResultDetailProps) {
  return (
    <SVReadTogether style={styles.line}>
      <SVText type="label" color="textMuted">
        {label}
      </SVText>
      <SVText style={styles.value}>{value}</SVText>
    </SVReadTogether>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "space-between", minHeight: 32 },
  value: { fontWeight: "900" },
});
