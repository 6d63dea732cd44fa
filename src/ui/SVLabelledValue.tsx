import type { StyleProp, TextStyle, ViewStyle } from "react-native";
import { SVReadTogether } from "./SVReadTogether";
import { SVText, type SVTextProps } from "./SVText";

interface SVLabelledValueProps extends Omit<SVTextProps, "children" | "style"> {
  label: string;
  value: string | number;
  labelType?: SVTextProps["type"];
  labelColor?: SVTextProps["color"];
  valueStyle?: StyleProp<TextStyle>;
  /** The label is above the value, unless this style makes a row. */
  style?: StyleProp<ViewStyle>;
}

/** A label and its value, which screen readers read as one item. The other properties are those of the value's text. */
export function SVLabelledValue({
  label,
  value,
  labelType = "label",
  labelColor = "textMuted",
  valueStyle,
  style,
  ...valueProps
}: SVLabelledValueProps) {
  return (
    <SVReadTogether style={style}>
      <SVText type={labelType} color={labelColor}>
        {label}
      </SVText>
      <SVText {...valueProps} style={valueStyle}>
        {value}
      </SVText>
    </SVReadTogether>
  );
}
