import { StyleSheet, type TextProps } from "react-native";

/** Invisible letters that set a paragraph's direction on Android, which only looks at the first letter. */
export const DIRECTION_MARKS = { rtl: "\u200F", ltr: "\u200E" } as const;

/** Marks only the lines that Android would show in the other direction. The others can be copied without marks. */
export function markDirection(text: string, direction: "rtl" | "ltr"): string {
  return direction === "rtl"
    ? text.replace(/^(?=.)(?![\u0621-\u064A])/gm, DIRECTION_MARKS.rtl)
    : text.replace(/^(?=.*[\u0590-\u08FF])/gm, DIRECTION_MARKS.ltr);
}

/** The style's direction. With "auto", any Arabic letter makes a name right-to-left, even if its first word is Latin. */
export function directionOf({ style, children }: TextProps) {
  const direction = StyleSheet.flatten(style)?.writingDirection;
  return direction === "auto" && /[\u0621-\u064A]/.test(String(children)) ? "rtl" : direction;
}
