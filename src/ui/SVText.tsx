import { StyleSheet, type TextProps } from "react-native";
import { Text } from "../platform/Text";
import { useSVTheme } from "./darkMode";
import { rtlText } from "./rtl";
import { SV_TYPE, type SVColorRole } from "./theme";

export interface SVTextProps extends TextProps {
  type?: keyof typeof SV_TYPE;
  color?: SVColorRole;
  align?: "right" | "center" | "left";
  /** The text is a number, reference, link or phone number. */
  ltr?: boolean;
}

export function SVText({
  type = "body",
  color = "text",
  align = "right",
  ltr = false,
  style,
  ...props
}: SVTextProps) {
  const { colors } = useSVTheme();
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

/**
 * For a large text in a row that wraps. Such a row centres its texts without regard to their margins, so this one needs as
 * much room above as `roomBelow`, or it stands higher than the others.
 */
export const levelInRow = { paddingTop: 8, marginTop: -8, paddingBottom: 8, marginBottom: -8 } as const;

const styles = StyleSheet.create({
  ltr: { writingDirection: "ltr" },
  // Android cuts off text at the edge of its view, and large Arabic letters reach below their line. 8 points are a whole
  // number of pixels on every screen: with a fraction of a pixel, Android would cut off the letters again. The padding
  // overlaps the next text. Of two overlapping texts, Android's screen reader reads the left one first, so texts above
  // one another must be equally wide.
  roomBelow: { paddingBottom: 8, marginBottom: -8 },
});
