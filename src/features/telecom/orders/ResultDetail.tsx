import { StyleSheet } from "react-native";
import { SVLabelledValue } from "../../../ui";

interface ResultDetailProps {
  label: string;
  value: string;
}

/** A fact about an order that has been sent, such as its number or amount. */
export function ResultDetail({ label, value }: ResultDetailProps) {
  return (
    <SVLabelledValue
      label={label}
      labelType="label"
      value={value}
      inRow
      style={styles.line}
      valueStyle={styles.value}
    />
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 32 },
  value: { fontWeight: "900" },
});
