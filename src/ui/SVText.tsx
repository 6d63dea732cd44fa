import { StyleSheet, type TextProps } from "react-native";
import { Text } from "../platform/Text";
import { nameText, rtlText } from "./rtl";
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
  return (
    <Text
      {...props}
      style={[
        rtlText,
        SV_TYPE[type],
        { color: colors[color], textAlign: align },
        ltr && styles.ltr,
        style,
        isArabicName(style, props.children) && styles.rtl,
      ]}
    />
  );
}

/** A name goes by its first word, which would turn round an Arabic one that begins with a Latin word. */
function isArabicName(style: TextProps["style"], children: TextProps["children"]): boolean {
  const isName = StyleSheet.flatten(style)?.writingDirection === nameText.writingDirection;
  return isName && /[\u0621-\u064A]/.test(String(children));
}

const styles = StyleSheet.create({ ltr: { writingDirection: "ltr" }, rtl: { writingDirection: "rtl" } });
