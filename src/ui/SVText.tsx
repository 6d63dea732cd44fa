import { StyleSheet, type TextProps } from "react-native";
import { Text } from "../platform/Text";
import { rtlText } from "./rtl";
import { SV_TYPE, getSVTheme, type SVColorRole } from "./theme";

export interface SVTextProps extends TextProps {
  isDarkMode: boolean;
  type?: keyof typeof SV_TYPE;
  color?: SVColorRole;
  align?: "right" | "center" | "left";
  /** The text is a number, reference, link or phone number. */
  ltr?: boolean;
}

export function SVText({
  isDarkMode,
  type = "body",
  color = "text",
  align = "right",
  ltr = false,
  style,
  ...props
}: SVTextProps) {
  const { colors } = getSVTheme(isDarkMode);
  const isLarge = SV_TYPE[type].fontSize >= SV_TYPE.title.fontSize;
  return (
    <Text
      {...props}
      style={[
        rtlText,
        SV_TYPE[type],
        isLarge && styles.roomBelow,
        { color: colors[color], textAlign: align },
        ltr && styles.ltr,
        style,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  ltr: { writingDirection: "ltr" },
  // Android draws no text outside its own box, and Arabic letters reach below large lines. 8 is a whole number of pixels
  // on every screen: with a part of one, Android would leave this room out again. The room overlaps the next text, and of
  // two that overlap, Android's screen reader begins with the one further left. So stacked texts must be equally wide.
  roomBelow: { paddingBottom: 8, marginBottom: -8 },
});
