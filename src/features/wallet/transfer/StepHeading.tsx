/*
 * Draws the heading of a transfer step, with its title and a counter such as "01 / 02" at opposite
 * ends of one row.
 */
import { StyleSheet, View } from "react-native";
import { row, SVText } from "../../../ui";

interface StepHeadingProps {
  step: string;
  title: string;
}

export function StepHeading({ step, title }: StepHeadingProps) {
  return (
    <View style={styles.heading}>
      <SVText type="title" role="heading" style={styles.title}>
        {title}
      </SVText>
      <SVText type="label" color="primary" ltr>
        {step}
      </SVText>
    </View>
  );
}

/**
 * The title may shrink, so a long one wraps instead of pushing the counter out.
 */
const styles = StyleSheet.create({
  heading: { ...row, justifyContent: "space-between" },
  title: { flexShrink: 1 },
});
