import { StyleSheet, type StyleProp, type TextStyle, type ViewStyle } from "react-native";
import { row } from "./rtl";
import { SVReadTogether } from "./SVReadTogether";
import { levelInRow, SVText, type SVTextProps } from "./SVText";
import { SV_SPACE } from "./theme";

interface SVLabelledValueProps extends Omit<SVTextProps, "children" | "style"> {
  label: string;
  value: string | number;
  /** The value at the other end of the label's line, if both fit, instead of under the label. */
  inRow?: boolean;
  labelType?: SVTextProps["type"];
  labelColor?: SVTextProps["color"];
  valueStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

/** A label and its value, which screen readers read as one item. The other properties are those of the value's text. */
export function SVLabelledValue({
  label,
  value,
  inRow = false,
  labelType = inRow ? "body" : "label",
  labelColor = "textMuted",
  valueStyle,
  style,
  "aria-live": live,
  ...valueProps
}: SVLabelledValueProps) {
  return (
    <SVReadTogether aria-live={live} style={[inRow && styles.row, style]}>
      <SVText type={labelType} color={labelColor}>
        {label}
      </SVText>
      <SVText {...valueProps} style={[inRow && levelInRow, valueStyle]}>
        {value}
      </SVText>
    </SVReadTogether>
  );
}

const styles = StyleSheet.create({
  row: {
    ...row,
    // With large letters, a price would be cut, and its first digits with it.
    flexWrap: "wrap",
    justifyContent: "space-between",
    alignContent: "center",
    columnGap: SV_SPACE[3],
  },
});
